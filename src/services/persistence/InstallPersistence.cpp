#include "services/persistence/InstallPersistence.h"

#include <stdexcept>

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/AutomaticSaves.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/persistence/SaveService.h"
#include "services/persistence/SteadyTime.h"

namespace mapwright {

void InstallPersistence(Container& application) {
    application.Bind<DatabaseService>(application.Get<Files>().DataFolder());
    application.Bind<SaveService>();
    application.Bind<GameStateDataLayer>();
    application.Bind<AutomaticSaves>();
    application.Bind<SteadyTime>();
    AddStep(application, Phase::Initialize, "AutomaticSaves", Make<AutomaticSaves>);
    AddStep(application, Phase::Initialize, anywhere, Make<SteadyTime>);
}

// Today the whole save is in the store, but earlier releases kept all or some of it in the preferences.
void RequireSave(Container& scene) {
    auto& database = scene.Get<DatabaseService>();
    database.RequireSave();
    if (!database.TryReadRaw(Constants::Database::USER_DATA_VERSION) && !scene.Get<Preferences>().TryReach())
        throw std::runtime_error("The preferences can't be read, which may hold the save of an earlier release");
}

void InstallOfflineTime(Container& scene) {
    scene.Bind<AlarmOfflineClockManager>();
    scene.Bind<OfflineInfoService>();
    AddStep(scene, Phase::Initialize, "AlarmOfflineClockManager", Make<AlarmOfflineClockManager>);
    AddStep(scene, Phase::Initialize, "OfflineInfoService", Make<OfflineInfoService>);
    AddStep(scene, Phase::StartLogic, "OfflineInfoService", &OfflineInfoService::StartLogic);
    AddStep(scene, Phase::StartLogic, anywhere, &SteadyTime::StartLogic);
}

}  // namespace mapwright
