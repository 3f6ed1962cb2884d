#include "features/capture/goals/CtGoalKinds.h"
#include "features/capture/machine/ui/CtRoyalMachineWindow.h"
#include "features/goals/GoalHintTexts.h"
#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "features/goals/ui/GoalHintQueries.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/goals/ui/GoalWindowsTexts.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/ShopData.h"
#include "world/economy/TilePriceCalculationService.h"

namespace mapwright {
namespace {

using Goal = const GoalCounter;
using Hint = GoalHintContext;
using Queries = const GoalHintQueries;
using BuildingList = std::vector<Building*>;
namespace GoalHints = Constants::Localization::GoalHints;

// Leaves out homes, which nobody can capture.
BuildingList NotYetOwn(Queries& queries, const GoalHintQueries::Condition& condition) {
    return queries.Where([&](const Building& building) {
        return condition(building) && !queries.CountsAsPlayers(building) && !queries.TileOf(building).isHome;
    });
}

// Returns the nearest building that is still closed, or otherwise a rival's.
Building* NextToOpen(Queries& queries, const BuildingList& buildings) {
    const auto closed = From(buildings).Where([](auto* building) { return !building->open; }).ToVector();
    auto* nearest = queries.GetClosestBuildingToCamera(closed);
    return nearest ? nearest : From(buildings).FirstOrDefault();
}

Flow<> ShowBuildingOfType(Goal& goal, Hint& hint, Queries& queries) {
    return hint.PointAt(NextToOpen(queries, NotYetOwn(queries, IsOfType(goal.Info().BuildingNGuid()))));
}

// Avoids mountains, which count too but don't look like buildings.
Flow<> ShowAnyBuilding(Goal&, Hint& hint, Queries& queries) {
    const auto all = NotYetOwn(queries, [](const Building& building) {
        return building.Type() != BuildingTypes::Mountains && (!building.open || !building.generator);
    });
    const auto rivals = NotYetOwn(queries, &Building::open);
    auto* nearest = queries.GetClosestBuildingToCamera(all);
    if (auto* next = nearest ? nearest : From(rivals).FirstOrDefault()) co_await hint.MoveTo(next->hex);
}

Refusal CheckNextHex(Goal&, const Map& map) {
    return std::ranges::any_of(map.Tiles(), &HexTile::allowOpen) ? Refusal::None : GoalHints::NOTHING_TO_DO;
}

// Points at the cheapest hex, since a rival's land costs several times as much as free land beside it.
Flow<> ShowNextHex(Goal&, Hint& hint, const Map& map, ITilePriceCalculationService& prices) {
    if (auto* tile = FindCheapestHex(map, prices)) co_await hint.PointAt(tile->hex);
}

Flow<> OpenCity(Goal&, Hint& hint, Queries& queries) {
    const auto cities = queries.Where(IsA(BuildingTypes::City));
    auto* own = From(cities).FirstOrDefault([&](auto* city) { return city->open && queries.CountsAsPlayers(*city); });
    if (own) co_await hint.OpenPopup(*own);
}

Flow<> ShowWarehouse(Goal&, Hint& hint, Queries& queries) {
    const auto all = queries.Where(IsA(BuildingTypes::Warehouse));
    const auto own = From(all).Where([&](auto* building) { return queries.CountsAsPlayers(*building); }).ToVector();
    return hint.PointAt(queries.GetClosestBuildingToCamera(own.empty() ? all : own));
}

Refusal CheckBuildings(Goal&, Queries& queries) {
    const auto own = queries.Where([&](const Building& building) { return queries.CountsAsPlayers(building); });
    return own.empty() ? queries.WhatOpensMore() : Refusal::None;
}

// Shows the player's highest-level building of the type or, if they have none, one that they could open.
Flow<> ShowUpgradeOfType(Goal& goal, Hint& hint, Queries& queries) {
    const auto isWanted = IsOfType(goal.Info().BuildingNGuid());
    const auto own =
        queries.Where([&](auto& building) { return isWanted(building) && queries.CountsAsPlayers(building); });
    if (auto* highest = Least(own, [](const Building& building) { return -building.level; }))
        co_await hint.OpenPopupAndPoint(*highest);
    else
        co_await hint.PointAt(NextToOpen(queries, NotYetOwn(queries, isWanted)));
}

Flow<> ShowShop(Goal&, Hint& hint) { co_await hint.Open<IShopWindow>(ShopData{"CtGoalWindow"}); }

Flow<> ShowRoyalMachine(Goal&, Hint& hint) {
    co_await Hint::Pause();
    co_await hint.Open<CtRoyalMachineWindow>();
    co_await Hint::Pause();
    hint.TapHand("royal_machine_roll");
}

Flow<> ShowBoosters(Goal&, Hint& hint) {
    co_await Hint::Pause();
    hint.TapHand(HudAnchors::SPEED_BOOST, 100);
}

}  // namespace

void AddCtGoalViews(Container& scene) {
    using namespace GoalStrategy;
    namespace Texts = Constants::Localization::GoalDescriptions;
    constexpr std::string_view coin = "Assets/Pictures/Resources/ct_coin.svg";
    AddGoalLook(scene, ACCUMULATE_N_COINS, {Texts::ACCUMULATE_N_COINS, GoalWords::N, coin});
    AddGoalLook(scene, EARN_N_COIN, {Texts::EARN_N_COINS, GoalWords::N, coin});
    AddGoalLook(scene, SPEND_N_TOKENS,
                {"goal_spend_n_tokens", GoalWords::N, "Assets/Pictures/Resources/ct_sm_token.svg"});
    AddGoalLook(scene, UPGRADE_ANY_INVENTORY_ITEM_N_TIMES,
                {"goal_upgrade_any_advisor", GoalWords::N, "Assets/Pictures/Icons/advisor_random.svg"});

    AddGoalHint(scene, OPEN_BUILDING, {ShowBuildingOfType});
    AddGoalHint(scene, OPEN_N_BUILDINGS, {ShowAnyBuilding});
    AddGoalHint(scene, OPEN_N_HEXES, {ShowNextHex, CheckNextHex});
    AddGoalHint(scene, ACCUMULATE_N_COINS, {OpenCity});
    AddGoalHint(scene, SEND_TO_WAREHOUSE, {ShowWarehouse});
    AddGoalHint(scene, LEVEL_UP_BUILDING, {ShowUpgradeOfType, CheckBuildings});
    AddGoalHint(scene, UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, {ShowNeededItem});
    AddGoalHint(scene, SPEND_N_TOKENS, {ShowRoyalMachine});
    AddGoalHint(scene, MAKE_N_PURCHASE, {ShowShop});
    AddGoalHint(scene, WATCH_REWARD_N_TIMES, {ShowBoosters});
}

}  // namespace mapwright
