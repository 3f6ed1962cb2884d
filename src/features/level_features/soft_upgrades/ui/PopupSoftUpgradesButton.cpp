#include "features/level_features/soft_upgrades/ui/PopupSoftUpgradesButton.h"

#include "features/level_features/soft_upgrades/ui/BaseSoftUpgradeWindow.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/query/Query.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/Building.h"

namespace mapwright {

bool PopupSoftUpgradesButton::IsShownFor(const Building& building) const {
    const auto concernsIt = [&](auto& item) { return item.resourceId == building.data->producedResource; };
    return IsProducer(building.Type()) && guides_.IsGuideComplete(SOFT_UPGRADES_GUIDE) &&
           std::ranges::any_of(upgrades_.AllUpgrades(), concernsIt);
}

// The popup may close when the window opens, so the flow belongs to the scene.
void PopupSoftUpgradesButton::Show(Node& view, Building& building, Scope& shown) {
    shown.Add(view.Get<Button>().Clicked.Connect(
        [this, goods = building.data->producedResource] { scene_.Start(OpenWindow(goods)); }));
}

void PopupSoftUpgradesButton::Update(Node& view, const Building& building) {
    int total = 0, bought = 0;
    bool canPurchase = false;
    for (auto& item : upgrades_.AllUpgrades()) {
        if (item.resourceId != building.data->producedResource) continue;
        ++total;
        bought += item.IsBought();
        canPurchase |= upgrades_.CanPurchase(item);
    }
    view.Find("Marker").SetActive(canPurchase);
    view.Find<Text>("Count").Set(bought < total ? fmt::format("{}/{}", bought, total)
                                                : Localized(Constants::Localization::Global::MAX_KEY));
}

// Prefers an upgrade that the player can pay for, and then one that costs no crystals.
Flow<> PopupSoftUpgradesButton::OpenWindow(ResourceId goods) {
    const auto* next =
        From(upgrades_.AllUpgrades())
            .Where([&](auto& item) { return item.resourceId == goods && !item.IsBought(); })
            .OrderBy([&](auto& item) { return std::pair(!upgrades_.CanPurchase(item), item.CostsCrystals()); })
            .FirstOrDefault();
    const auto [opened, window] = co_await navigator_.ShowWindowIfNotOpen<BaseSoftUpgradeWindow>();
    if (opened) co_await window->ScrollTo(next);
}

}  // namespace mapwright
