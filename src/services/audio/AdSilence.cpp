#include "services/audio/AdSilence.h"

#include "engine/flow/Loop.h"
#include "services/audio/AudioService.h"
#include "services/wrapper/AdsManager.h"

namespace mapwright {

AdSilence::AdSilence(const AdsManager& ads, Sound& sound, Late<AudioService> audio) {
    scope_.Start(FollowAds(ads, sound, audio));
}

Flow<> AdSilence::FollowAds(const AdsManager& ads, Sound& sound, Late<AudioService> audio) {
    while (true) {
        co_await Until([&] { return !ads.ShownPlacement().empty(); });
        for (auto group : {Constants::Sound::MixerGroups::MUSIC, Constants::Sound::MixerGroups::SFX})
            sound.SetGroupLevel(group, Sound::lowestLevel);
        co_await Until([&] { return ads.ShownPlacement().empty(); });
        audio->SetMusicLevel(audio->CurrentMusicLevel(), Keep::ForNow);
        audio->SetSfxLevel(audio->CurrentSfxLevel(), Keep::ForNow);
    }
}

}  // namespace mapwright
