#pragma once
#include "features/offers/controller/Offer.h"

namespace mapwright::Sorters::OfferItemSorter {

// Sorts packs for the shop: no ads, the starter pack, tickets, packs with cards for the trade bonus, packs with cards
// for the bag of cards, travel packs, universal packs, then the rest. Packs of the same kind keep their order.
std::vector<SharedOffer> Sort(std::vector<SharedOffer> packs, const InventoryRepository& inventory);

}  // namespace mapwright::Sorters::OfferItemSorter
