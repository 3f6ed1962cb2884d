#pragma once
#include "features/rewards/ui/BaseUpgradeWindow.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class HintPopupService;
class ShopDoor;

enum class Purchase { Declined, Made, Failed };

// Sells, for crystals, the cards and the currency that an item of any inventory lacks for its next level, and upgrades
// the item in the same step.
class BuyResourcesWindow : public Window {
public:
    BuyResourcesWindow(Node& view, UpgradeWindowServices& services, ShopDoor& shop, HintPopupService& hints)
        : Window(view), services_(services), shop_(shop), hints_(hints) {}

    void SetData(ItemUpgradeWindowParams params) { key_ = params.item; }
    static ItemUpgradeWindowParams Sample();
    Purchase result = Purchase::Declined;

protected:
    // If there are too few crystals, opens the shop.
    virtual void OnItemUpgradeFailed(const Refusal& refusal);

private:
    void OnCreate() override;
    void OnFocus() override;
    void UpdateView(Inventory& feature, const InventoryItem& item);
    void OnBuyButtonClicked();

    UpgradeWindowServices& services_;
    ShopDoor& shop_;
    HintPopupService& hints_;
    ResourceId key_;
};

}  // namespace mapwright
