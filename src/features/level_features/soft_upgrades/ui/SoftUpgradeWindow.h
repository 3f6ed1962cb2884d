#pragma once
#include "features/level_features/soft_upgrades/ui/UpgradeItem.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Anchors;
class Haptics;
class HintPopupService;
class IAudioService;
class ShopDoor;
class WalletService;

// For lessons and hints: the list, its first row and that row's button.
namespace SoftUpgradeAnchors {
inline constexpr std::string_view LIST = "soft_upgrades_list";
inline constexpr std::string_view FIRST_ITEM = "first_soft_upgrade";
inline constexpr std::string_view FIRST_BUY_BUTTON = "first_soft_upgrade_button";
}  // namespace SoftUpgradeAnchors

struct FirstItemData {
    Node& itemTransform;
    Button& itemButton;
};

// Lists the level's upgrades that are still to be bought.
class SoftUpgradeWindow : public Window {
public:
    SoftUpgradeWindow(Node& view, SoftUpgradesService& upgrades, WalletService& wallet, ShopDoor& shop,
                      Anchors& anchors, HintPopupService& hints, IAudioService& audio, Haptics& haptics);

    // There are rows only while it has the focus.
    const std::vector<UpgradeItem*>& UpgradeItems() const { return rows_; }
    UpgradeItem* FindRow(const SoftUpgradeItem* item) const;  // or nullptr
    std::optional<FirstItemData> TryGetFirstItemData() const;

    // Brings the item's row to the top, if it has one. The next scroll, or the loss of the focus, ends this one.
    Flow<> ScrollTo(const SoftUpgradeItem* item);
    Flow<> ScrollTask();  // waits for the scroll that came with the focus

private:
    void OnCreate() override;
    void OnFocus() override;
    void OnBlur() override;
    void Redraw();
    void OnRowsChanged();
    void OnBuyClick(UpgradeItem& row);
    Flow<> RemoveRow(UpgradeItem* row);

    SoftUpgradesService& upgrades_;
    WalletService& wallet_;
    ShopDoor& shop_;
    Anchors& anchors_;
    HintPopupService& hints_;
    IAudioService& audio_;
    Haptics& haptics_;
    std::vector<UpgradeItem*> rows_;
    std::optional<RunningFlow> scrollTask_;
    Scope firstRow_;
};

using ISoftUpgradeWindowController = SoftUpgradeWindow;

}  // namespace mapwright
