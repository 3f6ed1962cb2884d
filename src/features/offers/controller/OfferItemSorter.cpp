#include "features/offers/controller/OfferItemSorter.h"

#include "features/rewards/inventory/InventoryRepository.h"

namespace mapwright::Sorters::OfferItemSorter {

std::vector<SharedOffer> Sort(std::vector<SharedOffer> packs, const InventoryRepository& inventory) {
    std::ranges::stable_sort(packs, std::greater(), [&](const SharedOffer& pack) {
        auto is = [&](OfferType type) { return pack->info.offerType == type; };
        auto holds = [&](std::string_view itemType) {
            return From(pack->Rewards()).Any([&](const OfferRewardElement& element) {
                auto* item = inventory.TryGetItemByKey(element.reward.rewardGuid);
                return item && item->settings.itemType == itemType;
            });
        };
        return std::array{is(OfferType::NoAds),
                          is(OfferType::StarterPack),
                          is(OfferType::SkipTicket),
                          holds(InventoryItemTypes::TRADE_BONUS),
                          holds(InventoryItemTypes::BAG_WITH_CARDS),
                          is(OfferType::TravelPack),
                          is(OfferType::UniversalPack)};
    });
    return packs;
}

}  // namespace mapwright::Sorters::OfferItemSorter
