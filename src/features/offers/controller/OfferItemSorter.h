#pragma once
#include "features/offers/controller/Offer.h"

namespace mapwright::Sorters::OfferItemSorter {

// The order of packs in the shop: no ads, the starter pack, tickets, those with a card for trade, those with the bag of
// cards, the traveller's, the universal ones, then the rest. Otherwise the order stays.
std::vector<SharedOffer> Sort(std::vector<SharedOffer> packs, const InventoryRepository& inventory);

}  // namespace mapwright::Sorters::OfferItemSorter
