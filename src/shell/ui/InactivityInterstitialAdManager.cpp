#include "shell/ui/InactivityInterstitialAdManager.h"

#include "engine/device/Input.h"
#include "engine/flow/Loop.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/UiAnalyticsNames.h"
#include "world/economy/AdsService.h"

namespace mapwright {
namespace {
constexpr int secondsOfStep = 5;
}

InactivityInterstitialAdManager::InactivityInterstitialAdManager(AdsService& ads, const Navigator& navigator,
                                                                 GameStateDataLayer& gameState, Input& input,
                                                                 const KwoWrapperGameConfig& config)
    : ads_(ads), navigator_(navigator) {
    if (gameState->isNoAds || config.timeToStartInactiveInter <= 0) return;
    scope_.Add(input.FingerDown.Connect([this] {
        quietSteps_ = 0;
        wasTouched_ = true;
    }));
    scope_.Start(Watch(config.timeToStartInactiveInter / secondsOfStep));
}

Flow<> InactivityInterstitialAdManager::Watch(int steps) {
    while (true) {
        co_await Every(secondsOfStep);
        const bool isPlaying = std::exchange(wasTouched_, false);  // matters if a single quiet step is enough
        if (++quietSteps_ < steps || isPlaying || navigator_.IsAnyWindowOpened()) continue;
        quietSteps_ = 0;
        co_await ads_.ShowInterstitial(Constants::AdsPlacements::INACTIVE_INTERSTITIAL);
    }
}

}  // namespace mapwright
