#include "workshop/Villages.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "workshop/BadLuck.h"
#include "workshop/Settlement.h"
#include "workshop/Sight.h"
#include "world/economy/Building.h"

namespace mapwright {

void PlaceVillages(MapData& map, const LevelPlan& plan, const GameSettings& settings) {
    constexpr int bestWalk = 3, farEnough = 4;
    const auto kinds = BuildingSettingProvider::ForMainMap(settings);
    const auto village = kinds.GetByType(BuildingTypes::Village)->guid;
    std::erase_if(map.buildings, [&](auto& building) { return building.resourceType == village; });

    // From each producer to those near it that take his goods.
    std::vector<std::pair<Hex, Hex>> lines;
    for (auto& from : map.buildings)
        for (auto& to : map.buildings) {
            auto &maker = *kinds.GetByGuid(from.resourceType), &taker = *kinds.GetByGuid(to.resourceType);
            const bool takesAll = taker.buildingTypes == BuildingTypes::Goal ||
                                  taker.buildingTypes == BuildingTypes::City || KindOf(taker.buildingTypes).isWarehouse;
            const bool takesIt = std::ranges::count(taker.consumedResources, maker.producedResource,
                                                    &BuildingsSettings::ResourceData::resource) > 0;
            if (IsProducer(maker.buildingTypes) && (takesAll || takesIt) &&
                from.At().Distance(to.At()) <= Settlement::longestLine)
                lines.push_back({from.At(), to.At()});
        }
    auto isInTheWay = [&](Hex hex) {
        return std::ranges::any_of(lines, [&](auto& line) { return IsBetween(hex, line.first, line.second); });
    };

    auto stepsTo = [&](Hex hex, auto isOfKind) {
        int steps = 1000;
        for (auto& building : map.buildings)
            if (isOfKind(kinds.GetByGuid(building.resourceType)->buildingTypes))
                steps = std::min(steps, hex.Distance(building.At()));
        return steps;
    };
    auto wishFor = [&](Hex hex) {
        const int walk = stepsTo(hex, IsProducer);
        const int apart = stepsTo(hex, [](auto type) { return type == BuildingTypes::Village; });
        const int room = stepsTo(hex, [](auto type) { return type != BuildingTypes::Railroad; });
        return static_cast<float>(std::min(apart, farEnough) + std::min(room, 2) - 3 * std::abs(walk - bestWalk) -
                                  (isInTheWay(hex) ? 12 : 0));
    };

    std::mt19937_64 chance(plan.seed);
    for (int sector = 1; auto& wishes : plan.sectors) {
        for (int left = wishes.villages; left > 0; --left) {
            std::optional<Hex> best;
            float highest = -1e9f;
            for (auto& tile : map.tiles) {
                if (tile.sector != sector || tile.open || FindAt(map.buildings, tile.At())) continue;
                const float wish = wishFor(tile.At()) + Random::Range(0.f, 1.f, chance);
                if (wish > highest) std::tie(highest, best) = std::pair(wish, tile.At());
            }
            if (!best) throw BadLuck(fmt::format("{} has no room for a village in sector {}", plan.name, sector));
            map.buildings.push_back({{best->q, best->r}, village});
        }
        ++sector;
    }
}

}  // namespace mapwright
