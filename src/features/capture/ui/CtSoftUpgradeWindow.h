#pragma once
#include "features/level_features/soft_upgrades/ui/BaseSoftUpgradeWindow.h"

namespace mapwright {

// The window with all upgrades on the event's map, each with its stages and what the next one adds. A purchase updates
// its row in place.
class CtSoftUpgradeWindow : public BaseSoftUpgradeWindow {
public:
    using BaseSoftUpgradeWindow::BaseSoftUpgradeWindow;

private:
    bool IsListed(const SoftUpgradeItem&) const override { return true; }
    void OnBuyClick(UpgradeItem& row) override;
    void OnBought(UpgradeItem& row) override { row.UpdateView(); }
};

}  // namespace mapwright
