#include "content/workshop/Trade.h"

#include <algorithm>

#include "services/core/resources/KnownResources.h"
#include "world/economy/Building.h"

namespace mapwright {

std::optional<Partner> Trade::Nearest(const Partners& partners, Hex hex) const {
    std::optional<Partner> nearest;
    for (auto& partner : partners) {
        const int distance = partner.hex.Distance(hex);
        if (distance <= Settlement::longestLine && (!nearest || distance < nearest->hex.Distance(hex)) &&
            settlement_.Sees(hex, partner.hex))
            nearest = partner;
    }
    return nearest;
}

bool Trade::IsAnySeen(const Partners& partners, int sector) const {
    return std::ranges::any_of(settlement_.ground.Of(sector),
                               [&](Hex hex) { return settlement_.IsFree(hex) && Nearest(partners, hex).has_value(); });
}

void Trade::Link(Hex hex, const Partner& partner) {
    settlement_.Link(hex, partner.hex);
    if (partner.further) settlement_.Link(partner.further->first, partner.further->second);
}

Partners Trade::Markets(int sector) const {
    Partners markets;
    auto* way = settlement_.WayTo(sector);
    if (way) markets.push_back({way->far});
    for (auto& site : settlement_.Sites())
        if (site.kind->buildingTypes == BuildingTypes::City && settlement_.WayTo(site.sector) == way)
            markets.push_back({site.hex});
    return markets;
}

Partners Trade::Makers(ResourceId goods, int sector) const {
    Partners makers;
    auto* here = settlement_.WayTo(sector);
    for (auto& site : settlement_.Sites()) {
        if (site.kind->producedResource != goods || !IsProducer(site.kind->buildingTypes)) continue;
        auto* there = settlement_.WayTo(site.sector);
        if (here == there)
            makers.push_back({site.hex});
        else if (!there && settlement_.Sees(site.hex, here->near))
            makers.push_back({here->far, std::pair(site.hex, here->near)});
        else if (!here && settlement_.Sees(site.hex, there->far))
            makers.push_back({there->near, std::pair(site.hex, there->far)});
    }
    return makers;
}

Partners Trade::ProducersIn(int sector) const {
    Partners producers;
    for (auto& site : settlement_.Sites())
        if (site.sector == sector && IsProducer(site.kind->buildingTypes)) producers.push_back({site.hex});
    return producers;
}

}  // namespace mapwright
