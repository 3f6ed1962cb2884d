#include "features/level_features/soft_upgrades/ui/BaseSoftUpgradeWindow.h"

#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/query/Query.h"
#include "shell/ui/StateView.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void BaseSoftUpgradeWindow::OnCreate() { CloseOnBackground(*this); }

void BaseSoftUpgradeWindow::OnFocus() {
    Redraw();
    focused.Add(services.upgrades.Buy.Connect([this](const SoftUpgradeItem& item) {
        if (auto* row = FindRow(&item)) OnBought(*row);
        OnRowsChanged();
        focused.Start(IgnoreHastyTaps(node.Find("Upgrades")));  // the next row may move under the finger
    }));
    focused.Add(Loop::Current().On(StepPhase::EndOfFrame, [this] {
        for (auto* row : rows_) row->UpdateView();
    }));
    const auto available = AvailableUpgradeItems();
    const auto& first = available.empty() ? rows_ : available;
    focused.Start(ScrollTo(first.empty() ? nullptr : &first.front()->Item()));
}

// The rows stay visible until the next focus makes new ones.
void BaseSoftUpgradeWindow::OnBlur() {
    rows_.clear();
    firstRow_ = Scope();
    node.Find<ScrollView>("Upgrades").Stop();
}

void BaseSoftUpgradeWindow::Redraw() {
    FillList(node.Find("Upgrade"), ItemsOfRows(), [this](Node& view, const SoftUpgradeItem* item) {
        auto& row = *rows_.emplace_back(&view.Get<UpgradeItem>());
        row.Setup(*item);
        focused.Add(row.GetBuyButton().Clicked.Connect([this, &row] { OnBuyClick(row); }));
    });
    OnRowsChanged();
}

// The button that opens this window has a badge while an upgrade can be bought. If that upgrade costs crystals, its row
// would be far down, so it comes second, where the player sees it at once.
std::vector<const SoftUpgradeItem*> BaseSoftUpgradeWindow::ItemsOfRows() const {
    std::vector<const SoftUpgradeItem*> items;
    for (auto& item : services.upgrades.AllUpgrades())
        if (IsListed(item) && services.wallet.TryGetStorage(item.currencyId)) items.push_back(&item);
    const auto payable =
        std::ranges::find_if(items, [this](auto* item) { return services.upgrades.CanPurchase(*item); });
    if (payable != items.end() && payable != items.begin() && (*payable)->CostsCrystals())
        std::rotate(items.begin() + 1, payable, payable + 1);
    return items;
}

void BaseSoftUpgradeWindow::OnRowsChanged() {
    node.Find<StateView>("Panel/Content").SetCurrent(rows_.empty() ? "Empty" : "InProgress");
    firstRow_ = Scope();
    if (auto first = TryGetFirstItemData()) {
        firstRow_.Add(services.anchors.Add(std::string(SoftUpgradeAnchors::FIRST_ITEM), first->itemTransform));
        firstRow_.Add(services.anchors.Add(std::string(SoftUpgradeAnchors::FIRST_BUY_BUTTON), first->itemButton.node));
    }
}

void BaseSoftUpgradeWindow::RemoveRow(UpgradeItem& row) { std::erase(rows_, &row); }

std::vector<UpgradeItem*> BaseSoftUpgradeWindow::AvailableUpgradeItems() const {
    return From(rows_).Where([](auto* row) { return !row->Item().IsBought(); }).ToVector();
}

UpgradeItem* BaseSoftUpgradeWindow::FindRow(const SoftUpgradeItem* item) const {
    const auto found = std::ranges::find_if(rows_, [&](auto* row) { return &row->Item() == item; });
    return found == rows_.end() ? nullptr : *found;
}

std::optional<FirstItemData> BaseSoftUpgradeWindow::TryGetFirstItemData() const {
    const auto available = AvailableUpgradeItems();
    if (available.empty()) return std::nullopt;
    auto& first = **std::ranges::min_element(available, {}, [](auto* row) { return row->Item().CostsCrystals(); });
    return FirstItemData{first.node, first.GetBuyButton()};
}

Flow<> BaseSoftUpgradeWindow::ScrollTo(const SoftUpgradeItem* item) {
    constexpr float averageSpeed = 4000;
    if (auto* row = FindRow(item))
        co_await node.Find<ScrollView>("Upgrades")
            .ScrollToSpeedBased(row->node, node.Find("Placeholder"), averageSpeed);
}

}  // namespace mapwright
