#include "features/offers/shop/ShopPage.h"

#include <set>

#include "engine/data/Localization.h"
#include "features/offers/OffersTexts.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferItemSorter.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/SkipTicketFeature.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization::Shop;

constexpr std::size_t rowLength = 3;

Amount ExtraCountOf(const OfferInfo& info, const OfferRewardData& reward) {
    for (auto& content : info.resources)
        if (content.resourcesId == reward.rewardGuid && Amount{content.count} + content.extraCount == reward.awardCount)
            return std::max(content.extraCount, 0);
    return 0;
}

}  // namespace

const SkipTicketFeature* ShopPage::SkipTickets() const {
    return services_.features.TryGetActiveFeature<SkipTicketFeature>();
}

ShopRows ShopPage::Rows() const {
    ShopRows rows{.scrollData = {{.cell = FooterCellData{}}}};
    for (auto& pack : Sorters::OfferItemSorter::Sort(Packs(), services_.inventory)) {
        rows.scrollData.push_back({.cell = PackCellData{pack}});
        rows.productOfferIds.push_back(pack->info.productOfferId);
    }
    for (auto group : services_.rules.groups) AddGroup(rows, group);
    return rows;
}

std::vector<SharedOffer> ShopPage::Packs() const {
    std::vector<SharedOffer> packs;
    if (!services_.rules.showsPacks) return packs;
    if (services_.config.show_all_offers == 1) {
        std::set<std::string_view> products;
        for (auto& info : services_.catalogue.Offers())
            if (products.insert(info.productOfferId).second)
                packs.push_back(services_.offers.GetOrCreateOffer(info.offerId));
    } else {
        for (auto& offer : services_.offers.SavedOffersBetweenSession())
            if (offer->ShopLook()) packs.push_back(offer);
    }
    return packs;
}

std::vector<ShopPage::Ware> ShopPage::WaresOf(const std::vector<ShopItemData>& items) const {
    std::vector<Ware> wares;
    for (auto& item : items)
        if (auto offer = services_.offers.GetOrCreateOffer(item.id)) wares.push_back({offer, &item.settings});
    return wares;
}

CurrencyCellsData ShopPage::RowOf(std::span<const Ware> wares) const {
    auto& offers = services_.offers;
    auto* dailyPacks = services_.dailyPacks;
    CurrencyCellsData row;
    for (auto& [offer, pictures] : wares)
        for (std::size_t element = 0; element < offer->Rewards().size(); ++element)
            if (auto& reward = offer->Rewards()[element].reward; reward.isResource)
                row.datas.push_back({.offer = offer,
                                     .element = element,
                                     .pictures = *pictures,
                                     .extraCount = ExtraCountOf(offer->info, reward),
                                     .canBuy = offers.CanBuyOffer(offer->Id()),
                                     .freeCount = offers.GetFreeOfferAmount(offer->Id()),
                                     .daily = dailyPacks ? dailyPacks->TryGetLabel(offer->Id()) : std::nullopt});
    return row;
}

void ShopPage::CountAsSeen(ShopRows& rows, const std::vector<Ware>& wares) {
    for (auto& ware : wares) rows.productOfferIds.push_back(ware.offer->info.productOfferId);
}

void ShopPage::AddGroup(ShopRows& rows, ShopCellGroup group) const {
    const auto add = [&](auto cell) { rows.scrollData.push_back({group, std::move(cell)}); };
    auto& rules = services_.rules;
    switch (group) {
        case ShopCellGroup::SkipTicket:
            return AddSkipTickets(rows);
        case ShopCellGroup::Coins:
            return AddCoins(rows);
        case ShopCellGroup::Chest:
            add(HeaderData{Texts::CHEST_HEADER, rules.shelves.goldHeaderSprite});
            return add(ChestCellData{});
        case ShopCellGroup::Crystals:
            return AddCrystals(rows);
        case ShopCellGroup::Clocks:
            return AddClocks(rows);
    }
}

// Packs that don't fill a whole row aren't shown.
void ShopPage::AddWholeRows(ShopRows& rows, ShopCellGroup group, const std::vector<Ware>& wares) const {
    for (std::size_t first = 0; first + rowLength <= wares.size(); first += rowLength)
        rows.scrollData.push_back({group, RowOf(std::span(wares).subspan(first, rowLength))});
}

void ShopPage::AddCoins(ShopRows& rows) const {
    constexpr auto group = ShopCellGroup::Coins;
    auto& rules = services_.rules;
    const auto wares = WaresOf(rules.shelves.shopCoinData);
    rows.scrollData.push_back({group, HeaderData{rules.coinsHeaderKey, rules.shelves.goldHeaderSprite}});
    const auto grows = [](const Ware& ware) { return !ware.offer->info.dynamicResourceOffers.empty(); };
    if (std::ranges::any_of(wares, grows))
        rows.scrollData.push_back(
            {group, DescriptionCellData{wares.front().pictures->headerSprite, Localized(Texts::COINS_DESCRIPTION)}});
    rows.scrollData.push_back({group, RowOf(wares)});
}

void ShopPage::AddCrystals(ShopRows& rows) const {
    constexpr auto group = ShopCellGroup::Crystals;
    auto& shelves = services_.rules.shelves;
    const auto wares = WaresOf(shelves.shopCristalIds);
    CountAsSeen(rows, wares);
    rows.scrollData.push_back({group, HeaderData{Texts::CRYSTALS_HEADER, shelves.cristalHeaderSprite}});
    // Crystals cost another currency, which the player may lack too, so this says where else they come from.
    const auto hasPrice = [](const Ware& ware) { return ware.offer->PriceData().price.amount > 0; };
    if (std::ranges::any_of(wares, hasPrice))
        rows.scrollData.push_back(
            {group, DescriptionCellData{wares.front().pictures->headerSprite, Localized(Texts::CRYSTALS_DESCRIPTION)}});
    AddWholeRows(rows, group, wares);
}

void ShopPage::AddSkipTickets(ShopRows& rows) const {
    constexpr auto group = ShopCellGroup::SkipTicket;
    auto& shelves = services_.rules.shelves;
    const auto wares = WaresOf(shelves.shopSkipTicketIds);
    CountAsSeen(rows, wares);
    auto* tickets = SkipTickets();
    if (!tickets) return;
    rows.scrollData.push_back({group, SkipTicketHeaderData{tickets}});
    rows.scrollData.push_back({group, DescriptionCellData{shelves.skipTicketDescriptionSprite,
                                                          tickets->SkipTicketFeatureDescriptionString()}});
    AddWholeRows(rows, group, wares);
}

void ShopPage::AddClocks(ShopRows& rows) const {
    if (!services_.gameState->isShopClocksOfferAvailable) return;
    const auto isAtTop = [this](auto& element) {
        return services_.inventory.IsMaxLevelItem(element.reward.rewardGuid);
    };
    auto& shelves = services_.rules.shelves;
    ClockCellData clocks;
    for (auto& [offer, pictures] : WaresOf(shelves.clocksData)) {
        if (offer->Rewards().empty() || std::ranges::any_of(offer->Rewards(), isAtTop)) continue;
        clocks.offers.push_back(offer);
        rows.productOfferIds.push_back(offer->info.productOfferId);
    }
    if (clocks.offers.empty()) return;
    rows.scrollData.push_back({ShopCellGroup::Clocks, HeaderData{Texts::CLOCKS_HEADER, shelves.clocksHeaderSprite}});
    rows.scrollData.push_back({ShopCellGroup::Clocks, std::move(clocks)});
}

}  // namespace mapwright
