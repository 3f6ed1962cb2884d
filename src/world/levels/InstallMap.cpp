#include "world/levels/InstallMap.h"

#include "engine/data/Files.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "world/connections/InstallConnections.h"
#include "world/economy/InstallEconomy.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/levels/MapCommands.h"
#include "world/levels/MapComposer.h"

namespace mapwright {
namespace {

PlayedLevel OpenLevel(Container& scene) {
    auto& rules = scene.Get<MapRules>();
    return {scene.Get<LevelData>().name, rules.openPlayState(scene.Get<SaveService>()), rules.isIsland ? "" : "CT"};
}

}  // namespace

void InstallMap(Container& scene) {
    scene.BindResultOf([](Container& services) { return services.Get<LevelData>().sectors; });
    scene.Keep(MapColorSettings::Load(scene.Get<Files>()));
    scene.Bind<Map>();
    scene.Bind<MapColorPainter>();
    scene.Bind<MapSectors>();
    InstallEconomy(scene);
    InstallConnections(scene);
    scene.BindResultOf(OpenLevel);
    scene.Bind<MapServices>();
    scene.Bind<MapComposer>();
    AddStep(scene, Phase::Initialize, "RestoredRecords", &SaveService::ReadRestoredRecords);
    AddStep(scene, Phase::Initialize, "GameStateDataLayer", Make<GameStateDataLayer>);
    AddStep(scene, Phase::Initialize, "MapComposer", &MapComposer::LoadLevel);
    AddStep(scene, Phase::StartLogic, anywhere, AddMapCommands);
}

void InstallMainMap(Container& scene) {
    scene.Keep(MainMapRules());
    InstallMainIncome(scene);
    scene.Bind<GoalInfoProvider>();
    InstallMap(scene);
    AddStep(scene, Phase::Initialize, "GoalInfoProvider", Make<GoalInfoProvider>);
}

}  // namespace mapwright
