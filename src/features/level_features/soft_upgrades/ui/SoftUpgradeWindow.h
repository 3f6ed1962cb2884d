#pragma once
#include "features/level_features/soft_upgrades/ui/BaseSoftUpgradeWindow.h"

namespace mapwright {

class Haptics;
class IAudioService;
class ShopDoor;

// The main map's window: it lists the upgrades that are still to be bought. When one is sold, its row closes.
class SoftUpgradeWindow : public BaseSoftUpgradeWindow {
public:
    SoftUpgradeWindow(Node& view, SoftUpgradeWindowServices& services, ShopDoor& shop, IAudioService& audio,
                      Haptics& haptics)
        : BaseSoftUpgradeWindow(view, services), shop_(shop), audio_(audio), haptics_(haptics) {}

private:
    bool IsListed(const SoftUpgradeItem& item) const override;
    void OnBuyClick(UpgradeItem& row) override;
    void OnBought(UpgradeItem& row) override;

    ShopDoor& shop_;
    IAudioService& audio_;
    Haptics& haptics_;
};

}  // namespace mapwright
