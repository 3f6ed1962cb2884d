#pragma once
#include "features/rewards/ui/BaseUpgradeWindow.h"
#include "features/rewards/ui/BuyResourcesWindow.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// Upgrades items that need nothing but cards and their inventory's currency. Whatever is missing can be bought for
// crystals; for cards that can't be bought, each window derived from this opens another source.
class CardUpgradeWindow : public BaseUpgradeWindow {
protected:
    CardUpgradeWindow(Node& view, UpgradeWindowServices& services, Navigator& navigator)
        : BaseUpgradeWindow(view, services), navigator(navigator) {}

    virtual void OpenSourceOfCards() = 0;
    // Opens the window that sells what is missing.
    virtual Flow<Purchase> BuyResources(ItemUpgradeWindowParams params) {
        return navigator.Show<BuyResourcesWindow>(params);
    }

    Navigator& navigator;

private:
    void UpgradeItem() override;
    Flow<> StartBuyResourceTask();
};

// Upgrades an item of the map. Leads to the shop's chests for cards that can't be bought.
//
//     navigator.Show<ItemUpgradeWindow>(ItemUpgradeWindowParams{item.Key()})
class ItemUpgradeWindow : public CardUpgradeWindow {
public:
    ItemUpgradeWindow(Node& view, UpgradeWindowServices& services, Navigator& navigator, ShopDoor& shop)
        : CardUpgradeWindow(view, services, navigator), shop_(shop) {}

    static ItemUpgradeWindowParams Sample();

private:
    void OpenSourceOfCards() override;

    ShopDoor& shop_;
};

}  // namespace mapwright
