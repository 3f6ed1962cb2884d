#pragma once
#include "features/rewards/ui/BaseUpgradeWindow.h"

namespace mapwright {

class Navigator;
class ShopDoor;

// Upgrades an item of the map. What is missing for it can be bought for crystals, or leads to the shop's chests.
//
//     navigator.Show<ItemUpgradeWindow>(ItemUpgradeWindowParams{item.Key()})
class ItemUpgradeWindow : public BaseUpgradeWindow {
public:
    ItemUpgradeWindow(Node& view, UpgradeWindowServices& services, Navigator& navigator, ShopDoor& shop)
        : BaseUpgradeWindow(view, services), navigator_(navigator), shop_(shop) {}

    static ItemUpgradeWindowParams Sample();

private:
    void UpgradeItem() override;
    Flow<> StartBuyResourceTask();
    void OpenShop();

    Navigator& navigator_;
    ShopDoor& shop_;
};

}  // namespace mapwright
