#include "features/capture/ui/CtOfflineEarningWindow.h"
#include "features/capture/ui/CtSoftUpgradeWindow.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/WindowTable.h"

namespace mapwright {

// Installs the windows for upgrades on the event's map, and for what the map has earned while the player was away.
void InstallCaptureUpgrades(Container& scene) {
    using enum ResourceKind;
    FEATURE(InstallSoftUpgradeViews)(scene);
    BindWindow<CtSoftUpgradeWindow, BaseSoftUpgradeWindow>(scene, "CtSoftUpgradeWindow", {.bars = {EventBook}});
    scene.Bind<OfflineIncomeInfoProvider>();
    BindWindow<CtOfflineEarningWindow, BaseOfflineEarningWindow>(
        scene, "CtOfflineEarningWindow", {.bars = {EventCoin, Crystal, EventStar}, .locksCurrencyBars = true});
}

}  // namespace mapwright
