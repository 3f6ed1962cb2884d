#include "content/workshop/Villages.h"

#include <algorithm>

#include "content/workshop/BadLuck.h"
#include "content/workshop/Settlement.h"
#include "content/workshop/Sight.h"
#include "engine/base/Random.h"
#include "world/economy/Building.h"

namespace mapwright {

namespace {

// Finds places for villages on a finished map.
class Country {
public:
    Country(MapData& map, const BuildingSettingProvider& kinds)
        : map_(map), kinds_(kinds), village_(kinds.GetByType(BuildingTypes::Village)->guid) {
        std::erase_if(map.buildings, [&](auto& building) { return building.resourceType == village_; });
        for (auto& from : map.buildings)
            for (auto& to : map.buildings)
                if (from.At().Distance(to.At()) <= Settlement::longestLine && Takes(to, from))
                    lines_.push_back({from.At(), to.At()});
    }

    std::optional<Hex> BestPlace(int sector, std::mt19937_64& chance) const {
        std::optional<Hex> best;
        float highest = -1e9f;
        for (auto& tile : map_.tiles) {
            if (tile.sector != sector || tile.open || FindAt(map_.buildings, tile.At())) continue;
            const float wish = WishFor(tile.At()) + Random::Range(0.f, 1.f, chance);
            if (wish > highest) std::tie(highest, best) = std::pair(wish, tile.At());
        }
        return best;
    }
    void Settle(Hex hex) { map_.buildings.push_back({{hex.q, hex.r}, village_}); }

private:
    using Building = MapData::BuildingData;

    bool Takes(const Building& to, const Building& from) const {
        auto &maker = *kinds_.GetByGuid(from.resourceType), &taker = *kinds_.GetByGuid(to.resourceType);
        const bool takesAll = taker.buildingTypes == BuildingTypes::Goal ||
                              taker.buildingTypes == BuildingTypes::City || KindOf(taker.buildingTypes).isWarehouse;
        const bool takesIt = std::ranges::count(taker.consumedResources, maker.producedResource,
                                                &BuildingsSettings::ResourceData::resource) > 0;
        return IsProducer(maker.buildingTypes) && (takesAll || takesIt);
    }
    bool IsInTheWay(Hex hex) const {
        return std::ranges::any_of(lines_, [&](auto& line) { return IsBetween(hex, line.first, line.second); });
    }
    int StepsTo(Hex hex, auto isOfKind) const {
        int steps = 1000;
        for (auto& building : map_.buildings)
            if (isOfKind(kinds_.GetByGuid(building.resourceType)->buildingTypes))
                steps = std::min(steps, hex.Distance(building.At()));
        return steps;
    }
    float WishFor(Hex hex) const {
        constexpr int bestWalk = 3, farEnough = 4;
        const int walk = StepsTo(hex, IsProducer);
        const int apart = StepsTo(hex, [](auto type) { return type == BuildingTypes::Village; });
        const int room = StepsTo(hex, [](auto type) { return type != BuildingTypes::Railroad; });
        return static_cast<float>(std::min(apart, farEnough) + std::min(room, 2) - 3 * std::abs(walk - bestWalk) -
                                  (IsInTheWay(hex) ? 12 : 0));
    }

    MapData& map_;
    const BuildingSettingProvider& kinds_;
    BuildingTypeId village_;
    std::vector<std::pair<Hex, Hex>> lines_;  // from each producer to the buildings near it that take its goods
};

}  // namespace

void PlaceVillages(MapData& map, const LevelPlan& plan, const BuildingSettingProvider& kinds) {
    Country country(map, kinds);
    std::mt19937_64 chance(plan.seed);
    for (int sector = 1; auto& wishes : plan.sectors) {
        for (int left = wishes.villages; left > 0; --left) {
            const auto place = country.BestPlace(sector, chance);
            if (!place) throw BadLuck(fmt::format("{} has no room for a village in sector {}", plan.name, sector));
            country.Settle(*place);
        }
        ++sector;
    }
}

}  // namespace mapwright
