#include "features/rewards/ui/PopupItemSections.h"

#include <algorithm>

#include "engine/device/Haptics.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/ui/BaseUpgradeWindow.h"
#include "services/core/catalogues/ColorSettings.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/UiTexts.h"
#include "world/map/MapRules.h"

namespace mapwright {

InventoryItem* PopupItemLinks::GetItemForThisResource(const Building& building) const {
    return IsProducer(building.Type()) ? services_.inventory.TryGetItemByResource(building.data->producedResource)
                                       : nullptr;
}

void PopupItemLinks::OpenItem(const Building& building) {
    if (!services_.inventory.AreItemsOffered()) return;
    const ItemUpgradeWindowParams params{GetItemForThisResource(building)->Key()};
    services_.scene.Start(services_.navigator.Show<IItemUpgradeWindowController>(params));
}

void PopupItemLinks::OpenWayPastBlock(const Building& building) {
    services_.popups.CloseAll();
    const auto placement = Constants::Analytics::WindowsName::BUILDING_POPUP;
    auto& item = *GetItemForThisResource(building);
    const bool hasCards = !item.IsMaxLevel() && item.cards.Count() >= item.CardLevelUpPrice();
    if (hasCards || !services_.offers || !services_.offers->TryShowOfferOfItem(item.Key(), placement))
        OpenItem(building);
    services_.audio.Play(Constants::Sound::UI::CLICK_ACTION);
    services_.haptics.Play(HapticPreset::SoftImpact);
}

bool PopupItemSection::IsShownFor(const Building& building) const {
    return links.GetItemForThisResource(building) != nullptr;
}

void PopupItemSection::Show(Node& view, Building& building, Scope& shown) {
    view.Find<Image>("Icon").Set(links.GetItemForThisResource(building)->settings.icon);
    shown.Add(view.Get<Button>().Clicked.Connect([this, &building] { links.OpenItem(building); }));
}

void PopupItemCard::Show(Node& view, Building& building, Scope& shown) {
    PopupItemSection::Show(view, building, shown);
    shown.Add(view.Get<Button>().Clicked.Connect([this, &view] {
        if (!inventory.AreItemsOffered()) hints_.Show(Constants::Localization::HUD_OPENS_LATER, view);
    }));
}

void PopupItemCard::Update(Node& view, const Building& building) {
    view.Find<Image>("Icon").muted = !inventory.AreItemsOffered();
    auto& item = *links.GetItemForThisResource(building);
    const bool isLeftToLesson =
        upgrades_.CheckItem(building).IsRefused() && std::ranges::none_of(inventory.Items(), &InventoryItem::Exists);
    view.Get<Shape>().style.border = ColorSettings::GetRarityHeaderColor(item.settings.itemRarity);
    view.Find("Marker").SetActive(!isLeftToLesson && inventory.Upgrades().IsItemCanBeUpgraded(item));
}

bool PopupItemButton::IsShownFor(const Building& building) const {
    return guides_.IsGuideComplete(SOFT_UPGRADES_GUIDE) && PopupItemSection::IsShownFor(building);
}

void PopupItemButton::Update(Node& view, const Building& building) {
    namespace Texts = Constants::Localization;
    auto& item = *links.GetItemForThisResource(building);
    view.Find<Image>("Icon").muted = !item.Exists();
    for (auto* name : {"Bonus", "Level", "Check"}) view.Find(name).SetActive(item.Exists());
    view.Find("NotFound").SetActive(!item.Exists());
    if (item.IsReceived())
        view.Find<Text>("NotFound").Set(fmt::format("{}/{}", item.cards.Count(), item.CardLevelUpPrice()));
    view.Find("Marker").SetActive(inventory.Upgrades().IsItemCanBeUpgraded(item));
    view.Find<Text>("Bonus").Set(
        fmt::format("{}{}", item.GetBonusText(item.CurrentMultiplierBonus()), FindKnownResource(map_.coin)->icon));
    view.Find<Text>("Level").SetKey(item.IsMaxLevel() ? Texts::Global::MAX_KEY : Texts::Inventory::UPGRADE_LVL_INFINITE,
                                    {std::to_string(item.Level())});
}

}  // namespace mapwright
