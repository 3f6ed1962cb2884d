#include "engine/widgets/Buttons.h"
#include "features/goals/GoalHintTexts.h"
#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/level_features/goals/LevelFeatureGoalsTexts.h"
#include "features/level_features/investor/ui/InvestorWindow.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/level_features/soft_upgrades/ui/BaseSoftUpgradeWindow.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/HudNames.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

using Goal = const GoalCounter;
using Hint = GoalHintContext;
namespace GoalHints = Constants::Localization::GoalHints;

Refusal CheckUpgrades(Goal&, const GuideStatus& guides) { return CheckGuide(guides, SOFT_UPGRADES_GUIDE); }

Flow<> ShowFirstUpgrade(Goal&, Hint& hint) {
    co_await Hint::Pause();
    const auto window = co_await hint.Open<BaseSoftUpgradeWindow>();
    const auto first = window->TryGetFirstItemData();
    if (!first) co_return;
    const auto* item = &first->itemTransform.Get<UpgradeItem>().Item();
    co_await window->ScrollTo(item);
    if (auto* row = window->FindRow(item)) hint.TapHand(row->GetBuyButton().node);
}

Flow<> ShowBoosters(Goal&, Hint& hint) {
    co_await Hint::Pause();
    co_await Hint::Pause();
    hint.TapHand(HudAnchors::SPEED_BOOST);
}

Flow<> ShowOldestCoin(Goal&, Hint& hint, MapCoinsFeature& coins) {
    if (!coins.MapCoins().empty()) co_await hint.PointAt(coins.MapCoins().front().hex);
}
Refusal CheckCoins(Goal&, MapCoinsFeature& coins) {
    return coins.MapCoins().empty() ? GoalHints::COINS_COME : Refusal::None;
}
void WatchCoins(GoalCounter& goal, Signals& signals) {
    goal.On(signals.Get<CoinRegisterUISignal>(), [&] { goal.MarkChanged(); });
}

Flow<> ShowCommonChest(Goal& goal, Hint& hint) { return ShowChests(goal, hint, "common_chest_cell", 0.65f); }

Flow<> CallInvestor(Goal&, Hint& hint, InvestorFeature& investor) {
    investor.ForceActivate();
    co_await Hint::Pause();
    if (const auto offer = investor.CurrentInvestorRewardData()) co_await hint.Open<InvestorWindow>(*offer);
}
bool DoesInvestorAskForAnAd(InvestorFeature& investor, RuntimeFeaturesComposer& features) {
    if (!features.IsFeatureActive(investor)) return false;
    if (investor.IsActive()) return investor.CurrentInvestorRewardData()->RewardInfo.isForAds;
    return investor.NextInvestorRewardInfo() && investor.NextInvestorRewardInfo()->isForAds;
}
Refusal CheckInvestor(Goal&, InvestorFeature& investor, RuntimeFeaturesComposer& features) {
    return DoesInvestorAskForAnAd(investor, features) ? Refusal::None : GoalHints::NOTHING_TO_DO;
}
void WatchInvestor(GoalCounter& goal, InvestorFeature& investor, RuntimeFeaturesComposer& features) {
    goal.On(investor.ActiveChanged, [&] { goal.MarkChanged(); });
    goal.On(features.FeatureEnable, [&] { goal.MarkChanged(); });
}

}  // namespace

void InstallLevelFeatureGoalUi(Container& scene) {
    using namespace GoalStrategy;
    namespace Texts = Constants::Localization::GoalDescriptions;
    constexpr std::string_view upgrades = "Assets/Pictures/Goals/soft_upgrades.svg";
    AddGoalLook(scene, BUY_ALL_SOFT_UPGRADES, {Texts::BUY_ALL_SOFT_UPGRADES, GoalWords::None, upgrades});
    AddGoalLook(scene, BUY_SOFT_UPGRADE_N_TIMES, {Texts::BUY_SOFT_UPGRADE_N_TIMES, GoalWords::N, upgrades});
    AddGoalLook(scene, ACTIVATE_N_BOOSTER,
                {Texts::ACTIVATE_N_BOOSTERS, GoalWords::N, "Assets/Pictures/Goals/boosters.svg"});
    AddGoalLook(scene, COLLECT_N_MAP_COINS,
                {Texts::COLLECT_N_MAP_COINS, GoalWords::N, "Assets/Pictures/Resources/coin_pile.svg"});
    AddGoalLook(scene, OPEN_N_CHESTS, {Texts::OPEN_N_CHESTS, GoalWords::N, "Assets/Pictures/Chests/chest_wood.svg"});

    AddGoalHint(scene, BUY_ALL_SOFT_UPGRADES, {ShowFirstUpgrade});
    AddGoalHint(scene, BUY_SOFT_UPGRADE_N_TIMES, {ShowFirstUpgrade, CheckUpgrades});
    AddGoalHint(scene, ACTIVATE_N_BOOSTER, {ShowBoosters});
    AddGoalHint(scene, COLLECT_N_MAP_COINS, {ShowOldestCoin, CheckCoins, WatchCoins});
    AddGoalHint(scene, OPEN_N_CHESTS, {ShowCommonChest, CheckInventory});
    AddGoalHint(scene, WATCH_REWARD_N_TIMES, {CallInvestor, CheckInvestor, WatchInvestor});
}

}  // namespace mapwright
