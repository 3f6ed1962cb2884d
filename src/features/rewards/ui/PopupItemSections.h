#pragma once
#include <optional>

#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"
#include "shell/overlays/IPopupSection.h"

namespace mapwright {

class GuideStatus;
class Haptics;
class HintPopupService;
class IAudioService;
class InventoryFeature;
class InventoryItem;
class Navigator;
class PopupsController;
class UpgradeBuildingCommand;
struct MapRules;

// The feature that sells cards binds this.
class IItemOffers {
public:
    virtual ~IItemOffers() = default;
    // Opens the offer with cards of the item, reported as opened by the player. Returns false if there is none.
    virtual bool TryShowOfferOfItem(ResourceId item, std::string_view placement) = 0;
    // Returns how many cards of the item that offer contains, or nothing if there is no offer.
    virtual std::optional<Amount> CardsInOfferOf(ResourceId item) = 0;
    // Whether the window with that offer may open by itself.
    virtual bool MayOpenByItself(ResourceId item) = 0;
};

// Leads from the popup of a mine or a factory to the item that boosts its product.
class PopupItemLinks {
public:
    struct Services {
        InventoryFeature& inventory;
        PopupsController& popups;
        Navigator& navigator;
        IAudioService& audio;
        Haptics& haptics;
        IItemOffers* offers;
        Scope& scene;
    };
    explicit PopupItemLinks(const Services& services) : services_(services) {}

    InventoryItem* GetItemForThisResource(const Building& building) const;  // or nullptr
    void OpenItem(const Building& building);                                // if the player has an inventory
    // Responds to a tap on an upgrade that the item's level blocks. Opens the offer with the item's cards or, if the
    // player has enough cards for its next level or there is no offer, the item itself.
    void OpenWayPastBlock(const Building& building);

private:
    const Services services_;
};

// A button with the item's picture, and an arrow if the item can be upgraded.
class PopupItemSection : public IPopupSection {
public:
    bool IsShownFor(const Building& building) const override;
    void Show(Node& view, Building& building, Scope& shown) override;

protected:
    PopupItemSection(PopupItemLinks& links, InventoryFeature& inventory) : links(links), inventory(inventory) {}

    PopupItemLinks& links;
    InventoryFeature& inventory;
};

// Shows, beside the upgrade, the item that limits the building's level. Until the player has an inventory, the item is
// grey and a tap explains why.
class PopupItemCard : public PopupItemSection {
public:
    PopupItemCard(PopupItemLinks& links, InventoryFeature& inventory, const UpgradeBuildingCommand& upgrades,
                  HintPopupService& hints)
        : PopupItemSection(links, inventory), upgrades_(upgrades), hints_(hints) {}

    PopupSectionLayout Layout() const override { return {"PopupItemCard", PopupPlace::BesideUpgrade}; }
    void Show(Node& view, Building& building, Scope& shown) override;
    void Update(Node& view, const Building& building) override;

private:
    const UpgradeBuildingCommand& upgrades_;
    HintPopupService& hints_;
};

// Shows, as the first of the shortcuts, what the item adds to the building's sales.
class PopupItemButton : public PopupItemSection {
public:
    PopupItemButton(PopupItemLinks& links, InventoryFeature& inventory, const GuideStatus& guides, const MapRules& map)
        : PopupItemSection(links, inventory), guides_(guides), map_(map) {}

    PopupSectionLayout Layout() const override { return {"PopupItemButton", PopupPlace::Shortcuts}; }
    bool IsShownFor(const Building& building) const override;
    void Update(Node& view, const Building& building) override;

private:
    const GuideStatus& guides_;
    const MapRules& map_;
};

}  // namespace mapwright
