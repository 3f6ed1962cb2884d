#pragma once
#include "features/rewards/ui/InventoryWindowItemsPanel.h"
#include "shell/ui/CurrencyContainerManager.h"
#include "shell/ui/IDisableBuildingSound.h"

namespace mapwright {

class Buildings;
class InventoryFeature;
class InventoryNotificationService;

// The hub binds one of these to fill the inventory's second tab.
class IAdvisorsTab {
public:
    virtual ~IAdvisorsTab() = default;
    virtual Inventory* Advisors() = 0;  // nullptr until the hub is open: the window has no tabs then
    virtual std::string CardLayout() const = 0;
    virtual InventoryWindowCard::Data CreateCardWindowData(InventoryItem& advisor) = 0;
    virtual ICurrencyContainerController& HubBars() = 0;  // handles taps on the bars of elixir and hammers
};

// What lessons need to know about a window that lists an inventory.
class IInventoryWindowController {
public:
    virtual ~IInventoryWindowController() = default;
    virtual Tween ScrollTween() const = 0;  // to the top, when it opens
    virtual InventoryWindowCard* GetFirstAvailableToUpgradeCell() const = 0;
};

// Shows the player's collection: items and, once the hub is open, advisors. Lessons find its list as the anchor
// "inventory_list".
class InventoryWindow : public Window, public IInventoryWindowController, public IDisableBuildingSound {
public:
    InventoryWindow(Node& view, InventoryFeature& items, const Buildings& buildings,
                    InventoryNotificationService& markers, Navigator& navigator, CurrencyContainerManager& bars,
                    IAdvisorsTab* advisors);

    bool IsAdvisorsActive() const { return isAdvisorsActive_; }
    Tween ScrollTween() const override { return scrollTween_; }
    InventoryWindowCard* GetFirstAvailableToUpgradeCell() const override {
        return itemsPanel_.GetFirstAvailableToUpgradeCell();
    }

private:
    void OnShow() override;
    void OnFocus() override;

    Inventory* Advisors() const { return advisorsTab_ ? advisorsTab_->Advisors() : nullptr; }
    void OpenTab(bool isAdvisors);
    void UpdateButtonMarkers();
    int RankOf(const InventoryItem& item) const;
    InventoryWindowCard::Data CreateCardWindowData(InventoryItem& item);
    Flow<> OnCardClicked(ResourceId item);

    InventoryFeature& items_;
    const Buildings& buildings_;
    InventoryNotificationService& markers_;
    Navigator& navigator_;
    CurrencyContainerManager& bars_;
    IAdvisorsTab* advisorsTab_;
    InventoryWindowItemsPanel &itemsPanel_, &advisorsPanel_;
    bool isAdvisorsActive_ = false;
    Tween scrollTween_;
};

// Adds the bar of the currency that the open tab spends to the bars above the inventory.
class InventorySubPanelCurrencyContainerController : public ICurrencyContainerController {
public:
    InventorySubPanelCurrencyContainerController(CurrencyContainerController& usual, IAdvisorsTab* advisors)
        : usual_(usual), advisors_(advisors) {}

    bool CanHandle(const Window* top) const override { return dynamic_cast<const InventoryWindow*>(top) != nullptr; }
    std::vector<ResourceKind> Bars(const Window* top) const override;
    bool CanGetMore(const ResourceStorage& storage) const override { return InChargeOf(storage).CanGetMore(storage); }
    void HandleBarClick(ResourceStorage& storage) override { InChargeOf(storage).HandleBarClick(storage); }

private:
    ICurrencyContainerController& InChargeOf(const ResourceStorage& storage) const;

    CurrencyContainerController& usual_;
    IAdvisorsTab* advisors_;
};

}  // namespace mapwright
