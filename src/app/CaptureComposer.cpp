#include "app/CaptureComposer.h"

#include "app/Places.h"
#include "services/core/InstallCore.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/session/IntervalTickService.h"
#include "services/persistence/InstallPersistence.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/overlays/InstallOverlays.h"
#include "shell/ui/InstallUi.h"
#include "shell/view/InstallView.h"
#include "world/connections/InstallConnections.h"
#include "world/economy/InstallEconomy.h"

namespace mapwright {
namespace {

// Until the event binds its own.
struct NoAnalytics final : IAnalyticsService {
    void TrackIapOffer(std::string_view, std::string_view, OfferOpenedBy) override {}
    void TrackRewardedOffer(std::string_view) override {}
    void TrackSoftIncome(std::string_view, Amount, Amount) override {}
    void TrackSoftOutcome(std::string_view, Amount, Amount) override {}
};

}  // namespace

Composer CaptureComposer() {
    const std::vector<Room> rooms = {
        [](Container& scene) { scene.Bind<NoAnalytics>().As<IAnalyticsService>(); },
        RequireCatalogues,
        InstallFeatures,
        InstallTicks,
        InstallOfflineTime,
        FEATURE(InstallCaptureMap),
        InstallMapInput,
        InstallAds,
        InstallUi,
        InstallView,
        InstallOverlays,
        // The features, one a line.
        FEATURE(InstallGuides),
        FEATURE(InstallCaptureGuides),
        FEATURE(InstallRewards),
        FEATURE(InstallOffers),
        FEATURE(InstallContestants),
        FEATURE(InstallCaptureInside),
        FEATURE(InstallCaptureEconomy),
        FEATURE(InstallSplash),
    };
    return {rooms, CtPlaces()};
}

}  // namespace mapwright
