#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MapComposer.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"
#include "world/levels/analytics/AnalyticsService.h"
#include "world/levels/analytics/ResourceAnalyticsService.h"

namespace mapwright {

// The analytics of the main map.
void InstallAnalytics(Container& scene) {
    scene.Bind<AnalyticsDataAggregator>();
    scene.Bind<AnalyticsService>().As<IAnalyticsService>();
    scene.Bind<ResourceAnalyticsService>();
    AddStep(scene, Phase::Initialize, "AnalyticsService",
            [](AnalyticsService& analytics, Signals& signals, TryUnlockSectorCommand& unlockSector,
               FinishLevelCommand& finishLevel) { analytics.Initialize(signals, unlockSector, finishLevel); });
    AddStep(scene, Phase::Initialize, "ResourceAnalyticsService", Make<ResourceAnalyticsService>);
    AddStep(scene, Phase::Initialize, "MapComposer.PostInitialize",
            [](AnalyticsService& analytics, MapComposer& map, WalletService& wallet) {
                analytics.InitializeResourceAnalytics(map.HasStartedAfresh(), wallet.Coin());
            });
    AddStep(scene, Phase::Tick, "AnalyticsService", &AnalyticsService::Tick);
}

}  // namespace mapwright
