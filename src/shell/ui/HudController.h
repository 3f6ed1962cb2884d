#pragma once
#include "services/core/lifecycle/Features.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

// Decides whether the player has come far enough to see the goals.
class IGoalFunctionality {
public:
    virtual ~IGoalFunctionality() = default;
    virtual bool IsGoalFunctionalityVisible() const = 0;
};

// Decides which parts of the HUD are available while the player learns the game. Their rows ask this class:
//
//     .shown = [](HudController& rules) { return rules.IsShopAndInventoryShown(); }
class HudController {
public:
    HudController(const GuideStatus& guides, const CoreFeaturesComposer& features, const KwoWrapperGameConfig& config,
                  std::vector<IGoalFunctionality*> goals)
        : guides_(guides), features_(features), config_(config), goals_(std::move(goals)) {}

    bool IsBarShown() const;  // with the buttons of upgrades and goals
    bool IsUpgradesUsable() const;
    bool IsGoalFunctionalityVisible() const;  // the button of the goals can be used, and their bar shows
    bool IsShopAndInventoryShown() const;
    bool IsShopAndInventoryUsable() const;
    bool MayShowDailyRewards() const;  // if their feature is on, which the caller checks

private:
    const GuideStatus& guides_;
    const CoreFeaturesComposer& features_;
    const KwoWrapperGameConfig& config_;
    std::vector<IGoalFunctionality*> goals_;
};

}  // namespace mapwright
