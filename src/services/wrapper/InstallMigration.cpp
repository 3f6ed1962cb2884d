#include "services/core/ids/AnalyticsNames.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/migrations/UserDataMigrationService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/PublisherSettings.h"

namespace mapwright {
namespace {

PresentGame DescribeGame(Container& scene) {
    auto& config = scene.Get<const KwoWrapperGameConfig>();
    return {.version = scene.Get<PublisherSettings>().applicationVersion,
            .levelChain = config.levelChain,
            .gameEventJson = config.gameEventJson,
            .levelGoalsJson = config.levelGoalsJson,
            .levelUpgradesJson = config.levelUpgradesJson,
            .lostTreasuresGoalsInfo = config.lostTreasuresGoalsInfo,
            .files = scene.Get<Files>(),
            .settings = scene.Get<GameSettings>()};
}

void MigrateOldSave(UserDataMigrationService& migration, AnalyticsManager& analytics, DatabaseService& database) {
    const auto started = migration.Started.Connect([&] {
        analytics.TrackEvent("migration_start", 0, 0, "", "");
        analytics.TrackEvent(Constants::Analytics::BD, database.GetState());
    });
    const auto finished = migration.Finished.Connect([&] { analytics.TrackEvent("migration_finish", 0, 0, "", ""); });
    migration.TryMigrateUserData();
}

}  // namespace

// Migrates the saves of earlier releases. This is here, not in persistence/, because it needs the publisher's
// documents.
void InstallMigration(Container& scene) {
    scene.BindResultOf(DescribeGame);
    scene.Bind<UserDataMigrationService>();
    AddStep(scene, Phase::Initialize, "UserDataMigrationService", MigrateOldSave);
}

}  // namespace mapwright
