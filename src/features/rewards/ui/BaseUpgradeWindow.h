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
    ResourceId item;  // of an inventory that lives now
};

// What every upgrade window needs; the container has it.
struct UpgradeWindowServices {
    InventoryRepository& inventory;
    InventoryNotificationService& markers;
    WalletService& wallet;
    const ResourceSettingsProvider& resources;
    const BuildingSettingProvider& buildings;
    Signals& signals;
    IAudioService& audio;
};

// One item or advisor of any inventory: what it does now and at its next level, and what that costs in cards and in
// its inventory's currency. A window derived from this says what its button does, and may add to the layout
// `BaseUpgradeWindow` and to the drawing. Lessons find its button as the anchor "item_upgrade_button", and the place
// for their hand as "item_upgrade_button_hand".
class BaseUpgradeWindow : public Window {
public:
    BaseUpgradeWindow(Node& view, UpgradeWindowServices& services) : Window(view), services_(services) {}

    void SetData(ItemUpgradeWindowParams params) { key_ = params.item; }
    InventoryItem& Item() const;

protected:
    virtual void UpgradeItem() = 0;
    // Everything but the panels of bonuses, which count up by themselves while an upgrade plays.
    virtual void RedrawScreenVisual();
    virtual void SetupPanels();
    // While an upgrade plays, these numbers swell and count, and a glow sweeps over each of these panels.
    struct Counter {
        std::string_view text;
        float before, after;
        std::function<std::string(float)> words;
    };
    virtual std::vector<Counter> Counters() const;
    virtual std::vector<std::string_view> Glows() const { return {"PanelWithHouse/Glow", "BonusPanel/Glow"}; }

    void ShowUpgradeAnimation();
    // Not owned, and too few cards to change that.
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
    bool isPriceStale_ = false;  // the window still shows what was just paid
};

// As lessons and hints call any of them.
using IItemUpgradeWindowController = BaseUpgradeWindow;

}  // namespace mapwright
