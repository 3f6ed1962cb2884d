#include "engine/flow/Commands.h"
#include "features/level_features/map_chests/MapChestFeature.h"
#include "features/level_features/map_chests/ui/MapChestDialogs.h"
#include "features/level_features/map_chests/ui/MapChestView.h"
#include "features/level_features/map_chests/ui/MapChestWindow.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/WindowTable.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {
namespace {

// The feature can start at two moments in a scene: at the beginning, and when the player next buys a sector.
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

void InstallMapChestUi(Container& scene) {
    scene.Bind<MapChestView>().As<IMapLayer>();
    scene.Bind<MapChestDialogs>();
    BindWindow<MapChestWindow>(scene, "MapChestWindow", {.lazy = true});
    AddStep(scene, Phase::StartLogic, anywhere, Make<MapChestDialogs>);
}

}  // namespace mapwright
