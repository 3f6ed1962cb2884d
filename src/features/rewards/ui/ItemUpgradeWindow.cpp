#include "features/rewards/ui/ItemUpgradeWindow.h"

#include "features/rewards/inventory/Inventory.h"
#include "features/rewards/ui/ShopDoor.h"

namespace mapwright {

ItemUpgradeWindowParams ItemUpgradeWindow::Sample() { return {IdToGuidConverter::GetGuid("item_saw")}; }

void CardUpgradeWindow::UpgradeItem() {
    if (IsButtonBlocked()) return OpenSourceOfCards();
    auto& upgrades = Feature().Upgrades();
    if (upgrades.UpgradeInventoryItem(Item()) != Refusal::NotEnoughCurrency) return;
    // `BuyResources` sells no legendary cards.
    if (Item().settings.itemRarity == Rarity::Legendary && !upgrades.HasEnoughCardsForUpgrade(Item()))
        OpenSourceOfCards();
    else
        shown.Start(StartBuyResourceTask());
}

Flow<> CardUpgradeWindow::StartBuyResourceTask() {
    const auto purchase = co_await BuyResources({Item().Key()});
    if (purchase == Purchase::Made) ShowUpgradeAnimation();
    if (purchase == Purchase::Failed) Close();
}

void ItemUpgradeWindow::OpenSourceOfCards() {
    Close();
    shop_.Open({Row().id, ShopPosition::Chest});
}

}  // namespace mapwright
