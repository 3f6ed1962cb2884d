#include "features/level_features/map_chests/InstallMapChests.h"

#include "engine/flow/Commands.h"
#include "features/level_features/map_chests/MapChestFeature.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {
namespace {

// It has two chances in a scene: the start, and the first sector that is bought.
Flow<> Activate(RuntimeFeaturesComposer& features, MapChestFeature& chests, TryUnlockSectorCommand& sectors) {
    if (!chests.CanBeEnabled()) co_await sectors.OnSectorUnlocked.Next();
    if (chests.CanBeEnabled()) features.ActivateFeature(chests);
}

void AddCommands(MapChestFeature& chests, Map& map, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("mapChests", [&] { return chests.Chests(); }));
    scope.Add(commands.Add("map_chest", "Q R", [&](int q, int r) {
        auto* tile = map.Find({q, r});
        if (!tile || !tile->Free()) throw Commands::Error("That is no free hex");
        chests.CreateChest(tile->hex);
    }));
}

}  // namespace

void InstallMapChestRules(Container& scene) {
    scene.Bind<MapChestFeature>().As<IMapPickups>();
    AddStep(scene, Phase::Initialize, "MapChestFeature",
            [](RuntimeFeaturesComposer& features, MapChestFeature& chests, TryUnlockSectorCommand& sectors,
               Scope& scope) { scope.Start(Activate(features, chests, sectors)); });
    AddStep(scene, Phase::StartLogic, anywhere, AddCommands);
}

void InstallMapChests(Container& scene) { InstallMapChestRules(scene); }

}  // namespace mapwright
