#include "workshop/Villages.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "workshop/BadLuck.h"

namespace mapwright {

void PlaceVillages(MapData& map, const LevelPlan& plan, const GameSettings& settings) {
    constexpr int bestWalk = 3, farEnough = 4;
    const auto kinds = BuildingSettingProvider::ForMainMap(settings);
    const auto village = kinds.GetByType(BuildingTypes::Village)->guid;
    std::erase_if(map.buildings, [&](auto& building) { return building.resourceType == village; });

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
        return static_cast<float>(std::min(apart, farEnough) + std::min(room, 2) - 3 * std::abs(walk - bestWalk));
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
