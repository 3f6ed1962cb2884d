#include "features/enemies/EnemiesCommands.h"

#include "world/economy/Buildings.h"
#include "world/economy/ExpectDone.h"

namespace mapwright {
namespace {

struct RaidState {
    HexData village, target;
    std::size_t enemies = 0;  // that are still alive

    void Fields(auto& field) {
        field("village", village);
        field("target", target);
        field("enemies", enemies);
    }
};

struct DamageState {
    HexData hex;
    int points = 0, stage = 0;
    Amount repairPrice = 0;

    void Fields(auto& field) {
        field("hex", hex);
        field("points", points);
        field("stage", stage);
        field("repairPrice", repairPrice);
    }
};

struct EnemiesState {
    std::vector<HexData> villages;
    std::vector<RaidState> raids;
    std::size_t defenders = 0;  // outside their cities
    std::vector<DamageState> damaged;

    void Fields(auto& field) {
        field("villages", villages);
        field("raids", raids);
        field("defenders", defenders);
        field("damaged", damaged);
    }
};

EnemiesState Describe(const Buildings& buildings, const BuildingDestructionInfo& destruction, const Raids& raids,
                      const VillageDefenderController& defenders) {
    EnemiesState state;
    for (auto& building : buildings.All()) {
        if (building.Type() == BuildingTypes::Village && building.spawned) state.villages.push_back(building.hex);
        if (auto points = destruction.TryGetDestructionPoints(building))
            state.damaged.push_back({building.hex, *points, destruction.GetBuildingDestructionStage(building),
                                     destruction.CalculateRepairPriceForBuilding(building)});
    }
    for (auto& gang : raids.Gangs())
        if (!gang->IsDefeated())
            state.raids.push_back(
                {gang->enemyPath.front(), gang->enemyPath.back(), gang->members.size() - gang->fallen});
    for (auto& gang : defenders.Gangs()) state.defenders += gang.members.size();
    return state;
}

Building& ProducerAt(Buildings& buildings, Hex hex) {
    auto* building = buildings.TryGetBuilding(hex);
    if (!building || !building->open || !building->generator) throw Commands::Error("No open producer stands there");
    return *building;
}

}  // namespace

void AddEnemiesCommands(Commands& commands, Scope& scope, RuntimeFeaturesComposer& features, Buildings& buildings,
                        BuildingDestructionInfo& destruction, Raids& raids, VillageDefenderController& defenders) {
    if (!features.IsFeatureActive<MapEnemiesFeature>()) return;
    scope.Add(commands.AddState("enemies", [&] { return Describe(buildings, destruction, raids, defenders); }));
    scope.Add(commands.Add("damage", "Q R POINTS", [&](int q, int r, int points) {
        destruction.TryDamageBuilding(ProducerAt(buildings, {q, r}), points);
    }));
    scope.Add(commands.Add("repair", "Q R", [&](int q, int r) {
        ExpectDone(destruction.TryRepairBuilding(ProducerAt(buildings, {q, r})));
    }));
}

}  // namespace mapwright
