#include "app/CaptureComposer.h"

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

namespace mapwright {

Composer CaptureComposer() {
    const std::vector<Module> modules = {
        RequireCatalogues,
        RequireConfiguration,
        InstallFeatures,
        InstallTicks,
        InstallOfflineTime,
        FEATURE(InstallCaptureMap),
        InstallMapInput,
        InstallAds,
        InstallUi,
        InstallView,
        InstallOverlays,
        // The features, one per line.
        FEATURE(InstallGuides),
        FEATURE(InstallCaptureGuides),
        FEATURE(InstallRewards),
        FEATURE(InstallOffers),
        FEATURE(InstallContestants),
        FEATURE(InstallCaptureInside),
        FEATURE(InstallCaptureEconomy),
        FEATURE(InstallCaptureInfo),
        FEATURE(InstallCaptureShop),
        FEATURE(InstallRoyalMachine),
        FEATURE(InstallCaptureGoals),
        FEATURE(InstallCaptureUpgrades),
        // This has to come before the village. Both bind a controller for currency bars, and the last one bound that
        // can handle a window is used: the village's windows need the village's bars.
        FEATURE(InstallCaptureUi),
        FEATURE(InstallHub),
        FEATURE(InstallAdvisors),
        FEATURE(InstallCaptureAdvisors),
        FEATURE(InstallCaptureTutorials),
        FEATURE(InstallSettings),
        FEATURE(InstallSplash),
    };
    return {modules, CtPlaces()};
}

}  // namespace mapwright
