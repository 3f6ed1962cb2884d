#include "features/rewards/ui/ItemUpgradeWindow.h"

#include "features/rewards/inventory/Inventory.h"
#include "features/rewards/ui/BuyResourcesWindow.h"
#include "features/rewards/ui/ShopDoor.h"

namespace mapwright {

ItemUpgradeWindowParams ItemUpgradeWindow::Sample() { return {IdToGuidConverter::GetGuid("item_saw")}; }

void ItemUpgradeWindow::UpgradeItem() {
    if (IsButtonBlocked()) return OpenShop();
    auto& upgrades = Feature().Upgrades();
    if (upgrades.UpgradeInventoryItem(Item()) != Refusal::NotEnoughCurrency) return;
    // Legendary cards are found, never bought.
    if (Item().settings.itemRarity == Rarity::Legendary && !upgrades.HasEnoughCardsForUpgrade(Item()))
        OpenShop();
    else
        shown.Start(StartBuyResourceTask());
}

Flow<> ItemUpgradeWindow::StartBuyResourceTask() {
    const ItemUpgradeWindowParams params{Item().Key()};
    const auto purchase = co_await navigator_.Show<BuyResourcesWindow>(params);
    if (purchase == Purchase::Made) ShowUpgradeAnimation();
    if (purchase == Purchase::Failed) Close();
}

void ItemUpgradeWindow::OpenShop() {
    Close();
    shop_.Open({Row().id, ShopPosition::Chest});
}

}  // namespace mapwright
