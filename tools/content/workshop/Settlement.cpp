#include "content/workshop/Settlement.h"

#include <algorithm>
#include <ranges>

#include "content/workshop/Sight.h"
#include "world/economy/Building.h"

namespace mapwright {

void Settlement::Build(const BuildingsSettings::BuildingData& kind, Hex hex) {
    sites_.push_back({&kind, hex, ground.SectorOf(hex)});
}

void Settlement::Build(const Crossing& crossing) {
    crossings_.push_back(crossing);
    const auto stop = crossing.reach == Reach::Sea ? BuildingTypes::Port : BuildingTypes::RailroadStation;
    for (Hex end : {crossing.near, crossing.far}) Build(stop, end);
    for (Hex hex : crossing.track)
        if (crossing.IsTunnel(hex))
            Build(BuildingTypes::RailroadTunnel, hex);
        else if (hex != crossing.near && hex != crossing.far)
            tracks_.insert(hex);
}

void Settlement::AskAt(Hex quest, ResourceId goods) { std::ranges::find(sites_, quest, &Site::hex)->goods = goods; }

void Settlement::GoBackTo(Progress progress) {
    sites_.resize(progress.sites);
    links_.resize(progress.links);
}

const Crossing* Settlement::WayTo(int sector) const {
    for (auto& crossing : crossings_ | std::views::reverse)
        if (crossing.sector <= sector) return &crossing;
    return nullptr;
}

bool Settlement::NeedsItsTrains(Hex hex, int sector) const {
    auto* const way = WayTo(sector);
    if (!way || way->reach == Reach::Sea) return true;
    auto isBlocked = [&](Hex to) {
        auto isSea = [&](Hex near) { return !ground.IsLand(near) && IsBetween(near, hex, to, 0.75f); };
        auto isBeside = [&](Hex near) { return isSea(near) || std::ranges::any_of(near.Neighbours(), isSea); };
        return std::ranges::any_of(FractionalHex::HexLinedraw(hex, to), isBeside) ||
               std::ranges::any_of(sites_, [&](const Site& site) {
                   return site.hex != hex && site.hex != to && site.kind->buildingTypes != BuildingTypes::Quest &&
                          IsBetween(site.hex, hex, to, 0.42f);
               });
    };
    return std::ranges::all_of(sites_, [&](const Site& site) {
        const auto type = site.kind->buildingTypes;
        const bool takesGoods = type == BuildingTypes::City || KindOf(type).isWarehouse;
        return !takesGoods || WayTo(site.sector) == way || isBlocked(site.hex);
    });
}

int Settlement::LandAround(Hex hex) const {
    return static_cast<int>(std::ranges::count_if(hex.Neighbours(), [&](Hex near) { return ground.IsLand(near); }));
}

bool Settlement::HasRoom(Hex hex, int distance) const {
    return !IsTrack(hex) && std::ranges::none_of(sites_, [&](const Site& site) {
        const bool isMountain = site.kind->buildingTypes == BuildingTypes::Mountains;
        return site.hex.Distance(hex) < (isMountain ? 1 : distance);
    });
}

bool Settlement::IsInTheWay(Hex hex) const {
    return std::ranges::any_of(links_, [&](auto& link) { return IsBetween(hex, link.first, link.second); });
}

bool Settlement::Sees(Hex from, Hex to) const {
    auto isBetween = [&](const Site& site) {
        return site.hex != from && site.hex != to && IsBetween(site.hex, from, to);
    };
    return std::ranges::none_of(sites_, isBetween) && IsDry(from, to, [&](Hex hex) { return ground.IsLand(hex); });
}

}  // namespace mapwright
