#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class AdsService;
class GameStateDataLayer;
class Input;
class Navigator;
struct KwoWrapperGameConfig;

// Shows an ad to a player who hasn't touched the screen for long, unless a window is open or they have paid to remove
// ads.
class InactivityInterstitialAdManager {
public:
    InactivityInterstitialAdManager(AdsService& ads, const Navigator& navigator, GameStateDataLayer& gameState,
                                    Input& input, const KwoWrapperGameConfig& config);

private:
    Flow<> Watch(int steps);

    AdsService& ads_;
    const Navigator& navigator_;
    int quietSteps_ = 0;
    bool wasTouched_ = false;  // since the last step
    Scope scope_;
};

}  // namespace mapwright
