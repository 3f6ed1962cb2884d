#pragma once
#include <variant>

#include "features/offers/controller/Offer.h"
#include "features/offers/shop/ShopShelves.h"

namespace mapwright {

class GameStateDataLayer;
class OfferController;
class OfferSettingsProvider;
class RuntimeFeaturesComposer;
class SkipTicketFeature;

// What the button of a pack says instead of the price, if some of these packs are free each day.
struct DailyPackLabel {
    std::string text;
    std::optional<std::int64_t> freeAgain;  // the end of a countdown, if none is left
};
class IDailyPacks {
public:
    virtual ~IDailyPacks() = default;
    virtual std::optional<DailyPackLabel> TryGetLabel(std::string_view offerId) const = 0;  // nothing for other packs
};

// One pack in a row of currencies.
struct CurrencyCellData {
    SharedOffer offer;
    std::size_t element = 0;  // which of its rewards
    ShopSettings pictures;
    Amount extraCount = 0;  // the part of the amount that shows as a bonus
    bool canBuy = false;
    Amount freeCount = 0;
    std::optional<DailyPackLabel> daily = {};
};

// The kinds of cells.
struct FooterCellData {};
struct HeaderData {
    std::string_view labelKey;
    std::string headerSprite;
};
struct SkipTicketHeaderData {
    const SkipTicketFeature* tickets;
};
struct DescriptionCellData {
    std::string mainSprite, description;
};
struct CurrencyCellsData {
    std::vector<CurrencyCellData> datas;
};
struct ChestCellData {};
struct PackCellData {
    SharedOffer offer;
};
struct ClockCellData {
    std::vector<SharedOffer> offers;
};

struct ShopScrollData {
    std::optional<ShopCellGroup> group;  // none for cells above the groups
    std::variant<FooterCellData, HeaderData, SkipTicketHeaderData, DescriptionCellData, CurrencyCellsData,
                 ChestCellData, PackCellData, ClockCellData>
        cell;
};

struct ShopRows {
    std::vector<ShopScrollData> scrollData;    // from the top
    std::vector<std::string> productOfferIds;  // of the offers that count as seen
};

// Everything that differs between the shops of the two maps.
struct ShopRules {
    ShopShelves shelves;
    std::vector<ShopCellGroup> groups;  // in their order
    std::string_view coinsHeaderKey;
    bool showsPacks = true;
};

// The shop's contents for this player now: the live packs, then the groups. An item is left out if its offer isn't in
// the catalogue.
class ShopPage {
public:
    struct Services {
        const ShopRules& rules;
        OfferController& offers;
        const OfferSettingsProvider& catalogue;
        const InventoryRepository& inventory;
        const RuntimeFeaturesComposer& features;
        GameStateDataLayer& gameState;
        const KwoWrapperGameConfig& config;
        const IDailyPacks* dailyPacks;
    };
    explicit ShopPage(const Services& services) : services_(services) {}

    ShopRows Rows() const;
    const SkipTicketFeature* SkipTickets() const;  // nullptr while the player has no use for any

private:
    struct Ware {
        SharedOffer offer;
        const ShopSettings* pictures;
    };
    std::vector<SharedOffer> Packs() const;
    std::vector<Ware> WaresOf(const std::vector<ShopItemData>& items) const;
    CurrencyCellsData RowOf(std::span<const Ware> wares) const;
    static void CountAsSeen(ShopRows& rows, const std::vector<Ware>& wares);
    void AddGroup(ShopRows& rows, ShopCellGroup group) const;
    void AddWholeRows(ShopRows& rows, ShopCellGroup group, const std::vector<Ware>& wares) const;
    void AddCoins(ShopRows& rows) const;
    void AddCrystals(ShopRows& rows) const;
    void AddSkipTickets(ShopRows& rows) const;
    void AddClocks(ShopRows& rows) const;

    const Services services_;
};

}  // namespace mapwright
