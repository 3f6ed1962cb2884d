#include "features/rewards/ui/InventoryWindow.h"

#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "features/rewards/ui/ItemUpgradeWindow.h"
#include "shell/ui/TabButton.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/Buildings.h"

namespace mapwright {

InventoryWindow::InventoryWindow(Node& view, InventoryFeature& items, const Buildings& buildings,
                                 InventoryNotificationService& markers, Navigator& navigator,
                                 CurrencyContainerManager& bars, IAdvisorsTab* advisors)
    : Window(view),
      items_(items),
      buildings_(buildings),
      markers_(markers),
      navigator_(navigator),
      bars_(bars),
      advisorsTab_(advisors),
      itemsPanel_(view.Find<InventoryWindowItemsPanel>("ItemsPanel")),
      advisorsPanel_(view.Find<InventoryWindowItemsPanel>("AdvisorsPanel")) {
    if (advisors) advisorsPanel_.windowCard = advisors->CardLayout();
}

void InventoryWindow::OnShow() {
    isAdvisorsActive_ = false;
    node.Find("Tabs").SetActive(Advisors() != nullptr);
    itemsPanel_.node.SetActive(true);
    scrollTween_ = itemsPanel_.node.Get<ScrollView>().ScrollTo(1.f, 0.5f);
    shown.Add(markers_.OnNotificationVisibilityChanged.Connect([this](Inventory&) { UpdateButtonMarkers(); }));
}

void InventoryWindow::OnFocus() {
    focused.Add(node.Find<Button>("ItemsButton").Clicked.Connect([this] { OpenTab(false); }));
    focused.Add(node.Find<Button>("AdvisorButton").Clicked.Connect([this] { OpenTab(true); }));
    OpenTab(isAdvisorsActive_);
}

void InventoryWindow::OpenTab(bool isAdvisors) {
    isAdvisorsActive_ = isAdvisors && Advisors();
    SetTabActive(node.Find("ItemsButton"), !isAdvisorsActive_);
    SetTabActive(node.Find("AdvisorButton"), isAdvisorsActive_);
    itemsPanel_.node.SetActive(!isAdvisorsActive_);
    advisorsPanel_.node.SetActive(isAdvisorsActive_);
    if (isAdvisorsActive_)
        advisorsPanel_.Redraw(*Advisors(),
                              [this](auto& advisor) { return advisorsTab_->CreateCardWindowData(advisor); });
    else
        itemsPanel_.Redraw(
            items_, [this](auto& item) { return CreateCardWindowData(item); },
            [this](auto& item) { return RankOf(item); });
    UpdateButtonMarkers();
    bars_.ShowBars();
}

void InventoryWindow::UpdateButtonMarkers() {
    node.Find<Badge>("ItemsButton/Badge").SetCount(markers_.CountUpgradeMarkers(items_));
    node.Find<Badge>("AdvisorButton/Badge").SetCount(Advisors() ? markers_.CountUpgradeMarkers(*Advisors()) : 0);
}

// Tools for what the island makes now come before tools for what it will make later.
int InventoryWindow::RankOf(const InventoryItem& item) const {
    constexpr int now = 0, later = 1, never = 2;
    int rank = never;
    for (auto& building : buildings_.All())
        if (IsProducer(building.Type()) && items_.TryGetItemByResource(building.data->producedResource) == &item)
            rank = std::min(rank, building.open ? now : later);
    return rank;
}

InventoryWindowCard::Data InventoryWindow::CreateCardWindowData(InventoryItem& item) {
    return {.item = &item,
            .backgroundIcon = items_.Rules().settings.BackOf(item.settings.itemRarity),
            // An item that the player doesn't own yet shows the bonus of its first level.
            .bonus = item.CalculateBonusForLevel(std::max(item.Level(), 1)),
            .isArrowVisible = items_.Upgrades().IsItemCanBeUpgraded(item),
            .isNew = markers_.IsNewMarkerVisible(item),
            .clickAction = [this, key = item.Key()] { shown.Start(OnCardClicked(key)); }};
}

Flow<> InventoryWindow::OnCardClicked(ResourceId item) {
    const ItemUpgradeWindowParams params{item};
    co_await navigator_.ShowWindow<ItemUpgradeWindow>(params);
}

std::vector<ResourceKind> InventorySubPanelCurrencyContainerController::Bars(const Window* top) const {
    auto bars = top->Row().bars;
    bars.push_back(static_cast<const InventoryWindow*>(top)->IsAdvisorsActive() ? ResourceKind::Potion
                                                                                : ResourceKind::Star);
    return bars;
}

ICurrencyContainerController& InventorySubPanelCurrencyContainerController::InChargeOf(
    const ResourceStorage& storage) const {
    const auto kind = KindOf(storage.Resource());
    if (advisors_ && (kind == ResourceKind::Potion || kind == ResourceKind::Hammer)) return advisors_->HubBars();
    return usual_;
}

}  // namespace mapwright
