#include "features/capture/ui/CtSoftUpgradeWindow.h"

#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "shell/ui/HintPopupService.h"

namespace mapwright {

void CtSoftUpgradeWindow::OnBuyClick(UpgradeItem& row) {
    const auto refusal = services.upgrades.TryBuyItem(row.Item());
    if (refusal == Refusal::NotEnoughCurrency) services.hints.Show(refusal.reason, row.node);
}

}  // namespace mapwright
