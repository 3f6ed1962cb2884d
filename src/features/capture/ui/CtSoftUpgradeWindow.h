#pragma once
#include "features/level_features/soft_upgrades/ui/BaseSoftUpgradeWindow.h"

namespace mapwright {

// On the event's map: all upgrades, each with the stages that it has and what the next one adds. A purchase changes
// the row where it stands.
class CtSoftUpgradeWindow : public BaseSoftUpgradeWindow {
public:
    using BaseSoftUpgradeWindow::BaseSoftUpgradeWindow;

private:
    bool IsListed(const SoftUpgradeItem&) const override { return true; }
    void OnBuyClick(UpgradeItem& row) override;
    void OnBought(UpgradeItem& row) override { row.UpdateView(); }
};

}  // namespace mapwright
