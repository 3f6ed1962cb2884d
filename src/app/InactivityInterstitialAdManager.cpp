#include "app/InactivityInterstitialAdManager.h"

#include "core/AnalyticsNames.h"
#include "economy/AdsService.h"
#include "engine/Input.h"
#include "engine/Loop.h"
#include "persistence/GameStateDataLayer.h"
#include "ui/Navigator.h"
#include "wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {
constexpr int secondsOfStep = 5;
}

InactivityInterstitialAdManager::InactivityInterstitialAdManager(AdsService& ads, const Navigator& navigator,
                                                                 GameStateDataLayer& gameState, Input& input,
                                                                 const KwoWrapperGameConfig& config)
    : ads_(ads), navigator_(navigator) {
    if (gameState->isNoAds || config.timeToStartInactiveInter <= 0) return;
    scope_.Add(input.fingerDown.Connect([this] { quietSteps_ = 0; }));
    scope_.Start(Watch(config.timeToStartInactiveInter / secondsOfStep));
}

Flow<> InactivityInterstitialAdManager::Watch(int steps) {
    while (true) {
        co_await Every(secondsOfStep);
        if (++quietSteps_ < steps || navigator_.IsAnyWindowOpened()) continue;
        quietSteps_ = 0;
        co_await ads_.ShowInterstitial(Constants::AdsPlacements::INACTIVE_INTERSTITIAL);
    }
}

}  // namespace mapwright
