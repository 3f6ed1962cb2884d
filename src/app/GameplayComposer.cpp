#include "app/GameplayComposer.h"

#include "app/Places.h"
#include "services/core/InstallCore.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/session/IntervalTickService.h"
#include "services/persistence/InstallPersistence.h"
#include "services/wrapper/KwoWrapper.h"
#include "shell/overlays/InstallOverlays.h"
#include "shell/ui/InstallUi.h"
#include "shell/view/InstallView.h"
#include "world/connections/InstallConnections.h"
#include "world/economy/InstallEconomy.h"
#include "world/levels/InstallLevels.h"
#include "world/levels/InstallMap.h"

namespace mapwright {

Composer GameplayComposer() {
    const std::vector<Module> modules = {
        RequireCatalogues,
        RequireConfiguration,
        RequireSave,
        FEATURE(InstallMigration),
        InstallFeatures,
        InstallTicks,
        InstallOfflineTime,
        InstallLevels,
        InstallMainMap,
        InstallMapInput,
        InstallAds,
        FEATURE(InstallAnalytics),
        InstallUi,
        InstallView,
        InstallOverlays,
        // The features, one per line.
        FEATURE(InstallTransport),
        FEATURE(InstallTransportUi),
        FEATURE(InstallGuides),
        FEATURE(InstallRewards),
        FEATURE(InstallCollection),
        FEATURE(InstallGoals),
        FEATURE(InstallOffers),
        FEATURE(InstallShop),
        FEATURE(InstallLevelFeatures),
        FEATURE(InstallEnemies),
        FEATURE(InstallEvents),
        FEATURE(InstallLeaderboard),
        FEATURE(InstallBattlePass),
        FEATURE(InstallCapture),
        FEATURE(InstallLostTreasures),
        FEATURE(InstallDailyRewards),
        FEATURE(InstallLostTreasuresGoals),
        FEATURE(InstallSecretsOfTheSea),
        FEATURE(InstallHub),
        FEATURE(InstallHubButton),
        FEATURE(InstallAdvisors),
        FEATURE(InstallMapAdvisors),
        FEATURE(InstallWindows),
        FEATURE(InstallSettings),
        FEATURE(InstallTutorials),
        FEATURE(InstallSplash),
    };
    return {modules, GameplayPlaces()};
}

}  // namespace mapwright
