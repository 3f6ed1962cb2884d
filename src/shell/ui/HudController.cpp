#include "shell/ui/HudController.h"

#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/IShopOpeningFeature.h"

namespace mapwright {

bool HudController::IsBarShown() const { return guides_.IsGuideComplete(MAP_UPGRADE_GUIDE); }

bool HudController::IsUpgradesUsable() const { return guides_.IsGuideComplete(SOFT_UPGRADES_GUIDE); }

bool HudController::IsGoalFunctionalityVisible() const {
    return std::ranges::any_of(goals_, &IGoalFunctionality::IsGoalFunctionalityVisible);
}

bool HudController::IsShopAndInventoryShown() const { return config_.show_all_offers == 1 || IsBarShown(); }

bool HudController::IsShopAndInventoryUsable() const {
    return config_.show_all_offers == 1 || features_.IsFeatureActive<IShopOpeningFeature>();
}

bool HudController::MayShowDailyRewards() const {
    return IsGoalFunctionalityVisible() && guides_.IsGuideComplete(GOALS_GUIDE);
}

}  // namespace mapwright
