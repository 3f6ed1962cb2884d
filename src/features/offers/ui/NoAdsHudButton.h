#pragma once
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

// Decides whether the HUD shows the button that leads to the NoAdsWindow.
class NoAdsHudButton {
public:
    NoAdsHudButton(GameStateDataLayer& game, const KwoWrapperGameConfig& config)
        : game_(game), config_(config), wasOwned_(game->isNoAds) {}

    // After a purchase the button disappears; for a tester, who sees all offers, only until the next scene.
    bool IsShown() const {
        const bool showsAll = config_.show_all_offers == 1;
        return game_->isNoAds ? showsAll && wasOwned_ : showsAll || game_->isNoAdsButtonAvailable;
    }

private:
    GameStateDataLayer& game_;
    const KwoWrapperGameConfig& config_;
    const bool wasOwned_;  // when the scene began
};

}  // namespace mapwright
