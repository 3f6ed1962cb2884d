#pragma once
#include "services/core/ids/ResourceId.h"
#include "shell/ui/Window.h"

namespace mapwright {

class BuildingSettingProvider;
class IAudioService;
class Inventory;
class InventoryItem;
class InventoryNotificationService;
class InventoryRepository;
class ResourceSettingsProvider;
class Signals;
class WalletService;

struct ItemUpgradeWindowParams {
    ResourceId item;  // of an inventory that exists now
};

// The services that every upgrade window needs; the container provides them.
struct UpgradeWindowServices {
    InventoryRepository& inventory;
    InventoryNotificationService& markers;
    WalletService& wallet;
    const ResourceSettingsProvider& resources;
    const BuildingSettingProvider& buildings;
    Signals& signals;
    IAudioService& audio;
};

// Shows one item or advisor of any inventory: its bonus now and at the next level, and the price of that level in cards
// and in the inventory's currency. A derived window decides what the button does, and may extend the layout
// `BaseUpgradeWindow` and its contents. Lessons find the button as the anchor "item_upgrade_button", and the place for
// their hand as "item_upgrade_button_hand".
class BaseUpgradeWindow : public Window {
public:
    BaseUpgradeWindow(Node& view, UpgradeWindowServices& services) : Window(view), services_(services) {}

    void SetData(ItemUpgradeWindowParams params) { key_ = params.item; }
    InventoryItem& Item() const;

protected:
    virtual void UpgradeItem() = 0;
    // Redraws everything but the panels with bonuses, which count up by themselves during an upgrade's animation.
    virtual void RedrawScreenVisual();
    virtual void SetupPanels();
    // During an upgrade's animation, the numbers of `Counters` swell and count up, and the `Glows` sweep by.
    struct Counter {
        std::string_view text;
        float before, after;
        std::function<std::string(float)> words;
    };
    virtual std::vector<Counter> Counters() const;
    virtual std::vector<std::string_view> Glows() const { return {"PanelWithHouse/Glow", "BonusPanel/Glow"}; }

    void ShowUpgradeAnimation();
    // By default, true if the player doesn't own the item yet and has too few cards to get it.
    virtual bool IsButtonBlocked() const;
    Inventory& Feature() const;

    void OnCreate() override;
    void OnShow() override;
    void OnFocus() override;
    void OnBlur() override { EndAnimation(); }

private:
    void Redraw();
    void SetUpgradeButton();
    void SetBarPanel();
    void InitPanelWithHouse();
    void OfferTriggers();
    Tween AnimateTextCounters();
    void ResetAnimatedObjects();
    void EndAnimation();

    UpgradeWindowServices& services_;
    ResourceId key_;
    Tween animation_;
    bool isPriceStale_ = false;  // the window still shows the price that was just paid
};

// Each map binds the window that upgrades its items under this name.
using IItemUpgradeWindowController = BaseUpgradeWindow;

}  // namespace mapwright
