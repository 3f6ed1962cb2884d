#include "services/persistence/InstallPersistence.h"

#include "engine/data/Files.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/AutomaticSaves.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

void InstallPersistence(Container& application) {
    application.Bind<DatabaseService>(application.Get<Files>().DataFolder());
    application.Bind<SaveService>();
    application.Bind<GameStateDataLayer>();
    application.Bind<AutomaticSaves>();
    AddStep(application, Phase::Initialize, "AutomaticSaves", Make<AutomaticSaves>);
}

void RequireSave(Container& scene) { scene.Get<DatabaseService>().RequireSave(); }

void InstallOfflineTime(Container& scene) {
    scene.Bind<AlarmOfflineClockManager>();
    scene.Bind<OfflineInfoService>();
    AddStep(scene, Phase::Initialize, "AlarmOfflineClockManager", Make<AlarmOfflineClockManager>);
    AddStep(scene, Phase::Initialize, "OfflineInfoService", Make<OfflineInfoService>);
    AddStep(scene, Phase::StartLogic, "OfflineInfoService", &OfflineInfoService::StartLogic);
}

}  // namespace mapwright
