#pragma once
#include "features/level_features/soft_upgrades/ui/UpgradeItem.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Anchors;
class HintPopupService;
class WalletService;

// For lessons and hints: the list, the first row that sells something, and that row's button. Rows that cost crystals
// count only once all others are sold.
namespace SoftUpgradeAnchors {
inline constexpr std::string_view LIST = "soft_upgrades_list";
inline constexpr std::string_view FIRST_ITEM = "first_soft_upgrade";
inline constexpr std::string_view FIRST_BUY_BUTTON = "first_soft_upgrade_button";
}  // namespace SoftUpgradeAnchors

struct FirstItemData {
    Node& itemTransform;
    Button& itemButton;
};

// The services that the window of either map needs; the container provides them.
struct SoftUpgradeWindowServices {
    SoftUpgradesService& upgrades;
    WalletService& wallet;
    Anchors& anchors;
    HintPopupService& hints;
};

// Lists the upgrades of the level. Each map decides which of them are listed, and what a purchase does to a row.
class BaseSoftUpgradeWindow : public Window {
public:
    BaseSoftUpgradeWindow(Node& view, SoftUpgradeWindowServices& services) : Window(view), services(services) {}

    // There are rows only while the window has the focus.
    std::vector<UpgradeItem*> AvailableUpgradeItems() const;  // that sell something
    UpgradeItem* FindRow(const SoftUpgradeItem* item) const;  // or nullptr
    std::optional<FirstItemData> TryGetFirstItemData() const;

    // Scrolls the item's row to the top, if it has one. The next scroll ends this one, and so does losing the focus.
    Flow<> ScrollTo(const SoftUpgradeItem* item);

protected:
    virtual bool IsListed(const SoftUpgradeItem& item) const = 0;
    virtual void OnBuyClick(UpgradeItem& row) = 0;
    virtual void OnBought(UpgradeItem& row) = 0;  // here or elsewhere

    void RemoveRow(UpgradeItem& row);
    void OnCreate() override;
    void OnFocus() override;
    void OnBlur() override;

    SoftUpgradeWindowServices& services;

private:
    void Redraw();
    std::vector<const SoftUpgradeItem*> ItemsOfRows() const;
    void OnRowsChanged();

    std::vector<UpgradeItem*> rows_;
    Scope firstRow_;
};

}  // namespace mapwright
