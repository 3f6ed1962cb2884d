#pragma once
#include <string>
#include <vector>

#include "services/audio/IAudioService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/IAdsManager.h"

namespace mapwright {

// Stand-ins for services, which remember what they were asked for.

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

// Listens to the real analytics. Each call is a line with its operation and values: "trackHardIncome 50 20 quest gem".
class ToldAnalytics {
public:
    void Listen(AnalyticsManager& analytics) {
        sent_ = analytics.Sent.Connect([this](const AnalyticsCall& call) {
            auto& line = told_.emplace_back(call.operation);
            for (auto& [name, value] : call.arguments)
                if (value != Json("")) line += " " + value.AsText().value_or(value.Write());
        });
    }
    std::vector<std::string> Take() { return std::exchange(told_, {}); }

private:
    std::vector<std::string> told_;
    Connection sent_;
};

}  // namespace mapwright
