#pragma once
#include <string>
#include <vector>

#include "services/audio/IAudioService.h"
#include "services/wrapper/IAdsManager.h"

namespace mapwright {

// Stand in for services and remember what they were asked for.

struct PlayedSounds final : IAudioService {
    void Play(std::string_view sound) override { played.emplace_back(sound); }
    void Stop(std::string_view) override {}

    std::vector<std::string> played;
};

// Ads play until the test raises their end.
struct ShownAds final : IAdsManager {
    bool IsInterstitialAvailable(std::string_view) override { return isAvailable; }
    bool ShowInterstitial(std::string_view placement) override {
        return isAvailable && Show(placement) && IsInterstitialEnable;
    }
    bool IsRewardedAvailable(std::string_view) override { return isAvailable; }
    void ShowRewardedVideo(std::string_view placement) override { Show(placement); }
    void ShowBanner() override {}
    void HideBanner() override {}

    bool isAvailable = true;
    std::vector<std::string> shown;

private:
    bool Show(std::string_view placement) { return shown.emplace_back(placement), true; }
};

}  // namespace mapwright
