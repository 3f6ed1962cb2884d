#include "features/level_features/soft_upgrades/ui/SoftUpgradeWindow.h"

#include "engine/device/Haptics.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/ui/ShopDoor.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/SoundIds.h"
#include "shell/ui/StateView.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {

SoftUpgradeWindow::SoftUpgradeWindow(Node& view, SoftUpgradesService& upgrades, WalletService& wallet, ShopDoor& shop,
                                     Anchors& anchors, HintPopupService& hints, IAudioService& audio, Haptics& haptics)
    : Window(view),
      upgrades_(upgrades),
      wallet_(wallet),
      shop_(shop),
      anchors_(anchors),
      hints_(hints),
      audio_(audio),
      haptics_(haptics) {}

void SoftUpgradeWindow::OnCreate() { CloseOnBackground(*this); }

void SoftUpgradeWindow::OnFocus() {
    Redraw();
    focused.Add(upgrades_.Buy.Connect([this](const SoftUpgradeItem& item) {
        if (auto* row = FindRow(&item)) focused.Start(RemoveRow(row));
    }));
    focused.Add(Loop::Current().On(StepPhase::EndOfFrame, [this] {
        for (auto* row : rows_) row->UpdateView();
    }));
    scrollTask_ = focused.Start(ScrollTo(rows_.empty() ? nullptr : &rows_.front()->Item()));
}

// The rows stay to be seen until the next focus makes new ones.
void SoftUpgradeWindow::OnBlur() {
    rows_.clear();
    firstRow_ = Scope();
    node.Find<ScrollView>("Upgrades").Stop();
}

void SoftUpgradeWindow::Redraw() {
    auto canBePaidFor = [this](auto& item) { return wallet_.TryGetStorage(item.currencyId) != nullptr; };
    FillList(node.Find("Upgrade"), upgrades_.GetNotBoughtUpgrades() | std::views::filter(canBePaidFor),
             [this](Node& view, const SoftUpgradeItem& item) {
                 auto& row = *rows_.emplace_back(&view.Get<UpgradeItem>());
                 row.Setup(item);
                 focused.Add(row.GetBuyButton().Clicked.Connect([this, &row] { OnBuyClick(row); }));
             });
    OnRowsChanged();
}

void SoftUpgradeWindow::OnRowsChanged() {
    node.Find<StateView>("Panel/Content").SetCurrent(rows_.empty() ? "Empty" : "InProgress");
    firstRow_ = Scope();
    if (auto first = TryGetFirstItemData()) {
        firstRow_.Add(anchors_.Add(std::string(SoftUpgradeAnchors::FIRST_ITEM), first->itemTransform));
        firstRow_.Add(anchors_.Add(std::string(SoftUpgradeAnchors::FIRST_BUY_BUTTON), first->itemButton.node));
    }
}

void SoftUpgradeWindow::OnBuyClick(UpgradeItem& row) {
    const auto refusal = upgrades_.TryBuyItem(row.Item());
    if (refusal == Refusal::NotAvailable) return;
    audio_.Play(refusal ? Constants::Sound::UI::CLICK : Constants::Sound::UI::SOFT_UPGRADE);
    haptics_.Play(refusal ? HapticPreset::SoftImpact : HapticPreset::LightImpact);
    if (!refusal) return;
    if (!row.Item().CostsCrystals()) return hints_.Show(refusal.reason, row.GetBuyButton().node);
    Close();
    shop_.Open({std::string(Constants::Analytics::WindowsName::SOFT_UPGRADES_WINDOW), ShopPosition::Crystal});
}

Flow<> SoftUpgradeWindow::RemoveRow(UpgradeItem* row) {
    std::erase(rows_, row);
    OnRowsChanged();
    co_await row->StartHideAnimation(row->node.Parent()->Get<Column>().spacing);
    row->node.SetActive(false);
}

UpgradeItem* SoftUpgradeWindow::FindRow(const SoftUpgradeItem* item) const {
    const auto found = std::ranges::find_if(rows_, [&](auto* row) { return &row->Item() == item; });
    return found == rows_.end() ? nullptr : *found;
}

std::optional<FirstItemData> SoftUpgradeWindow::TryGetFirstItemData() const {
    if (rows_.empty()) return std::nullopt;
    return FirstItemData{rows_.front()->node, rows_.front()->GetBuyButton()};
}

Flow<> SoftUpgradeWindow::ScrollTo(const SoftUpgradeItem* item) {
    constexpr float averageSpeed = 4000;
    if (auto* row = FindRow(item))
        co_await node.Find<ScrollView>("Upgrades")
            .ScrollToSpeedBased(row->node, node.Find("Placeholder"), averageSpeed);
}

Flow<> SoftUpgradeWindow::ScrollTask() {
    if (const auto scroll = scrollTask_) co_await *scroll;
}

}  // namespace mapwright
