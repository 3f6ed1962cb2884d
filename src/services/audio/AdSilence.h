#pragma once
#include "engine/flow/Container.h"

namespace mapwright {

class AdsManager;
class AudioService;
class Sound;

// Mutes the game while an ad is shown.
class AdSilence {
public:
    AdSilence(const AdsManager& ads, Sound& sound, Late<AudioService> audio);

private:
    static Flow<> FollowAds(const AdsManager& ads, Sound& sound, Late<AudioService> audio);

    Scope scope_;
};

}  // namespace mapwright
