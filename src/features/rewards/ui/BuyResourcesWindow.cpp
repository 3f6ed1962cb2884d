#include "features/rewards/ui/BuyResourcesWindow.h"

#include "features/rewards/inventory/InventoryRepository.h"
#include "features/rewards/ui/ItemPictures.h"
#include "features/rewards/ui/ShopDoor.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/catalogues/ColorSettings.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {

ItemUpgradeWindowParams BuyResourcesWindow::Sample() { return {IdToGuidConverter::GetGuid("item_chisel")}; }

void BuyResourcesWindow::OnCreate() { CloseOnBackground(*this); }

void BuyResourcesWindow::OnFocus() {
    auto* feature = services_.inventory.TryGetFeature(key_);
    if (!feature) return Close();
    UpdateView(*feature, *feature->TryGetItemByKey(key_));
    focused.Start(IgnoreHastyTaps(node.Find("Buy")));
    focused.Add(node.Find<Button>("Buy").Clicked.Connect([this] { OnBuyButtonClicked(); }));
}

void BuyResourcesWindow::UpdateView(Inventory& feature, const InventoryItem& item) {
    const auto& upgrades = feature.Upgrades();
    const auto showMissing = [](Node& panel, Amount count) {
        panel.SetActive(count > 0);
        panel.Find<Text>("Count").Set(ToKFormat(count));
    };
    showMissing(node.Find("ItemPanel"), upgrades.GetNeededCards(item));
    showMissing(node.Find("StarPanel"), upgrades.GetNeededResources(item));
    ShowPricePictures(node, feature, item, services_.resources);

    const auto [crystal, needed] = upgrades.GetPriceOfNeeded(item);
    const Amount held = services_.wallet.GetAmount(crystal);
    auto& available = node.Find<Text>("CrystalsAvailable");
    available.Set(ToKFormat(held));
    available.style.color =
        held < needed ? ColorSettings::insufficientResourcesColor : ColorSettings::enoughResourcesColor;
    node.Find<Text>("CrystalsNeed").Set(fmt::format("/ {}", ToKFormat(needed)));
    ShowCheck(node.Find("Buy"), upgrades.Check(item, ItemPayment::CrystalsForTheRest));
}

void BuyResourcesWindow::OnBuyButtonClicked() {
    auto* feature = services_.inventory.TryGetFeature(key_);
    if (!feature) return Close();
    auto& item = *feature->TryGetItemByKey(key_);
    if (auto refusal = feature->Upgrades().UpgradeInventoryItem(item, ItemPayment::CrystalsForTheRest);
        refusal.IsRefused())
        return OnItemUpgradeFailed(refusal);
    result = Purchase::Made;
    Close();
}

void BuyResourcesWindow::OnItemUpgradeFailed(const Refusal& refusal) {
    if (refusal != Refusal::NotEnoughCurrency) return hints_.Show(refusal.reason, node.Find("Buy"));
    result = Purchase::Failed;
    Close();
    shop_.Open({std::string(Constants::Analytics::WindowsName::BUY_RESOURCES_POPUP), ShopPosition::Crystal});
}

}  // namespace mapwright
