#pragma once
#include <functional>
#include <optional>

#include "services/core/ids/BuildingId.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

struct Building;

// What boosters, item cards, advisors and soft upgrades add to the economy. Each of these features fills in its own
// entries while it runs; the values here are those of a player who has none of them.
struct EconomyBonuses {
    float backpack = 0;                   // speeds up production and flying goods
    float tradeItem = 1;                  // multiplies every sale
    float speedBoost = 1;                 // of the speed booster while it runs
    float warehouseTransferInterval = 0;  // the fraction by which soft upgrades shorten the time between two deliveries
    float shipCapacityPercent = 0;        // what soft upgrades add to the load of a boat
    float railwayCapacityPercent = 0;     // what they add to the load of a train

    // How many times faster a sender's goods fly under the speed booster; nothing if the booster doesn't affect it.
    std::function<std::optional<float>(const Building& sender)> resourcesMoveBoost = [](auto&) { return std::nullopt; };

    // The factor by which a sale in this city is multiplied.
    std::function<float(const Building& city)> incomeBoost = [](auto&) { return 1.f; };
    std::function<int(ResourceId)> tradePercent = [](auto) { return 0; };
    std::function<float(ResourceId)> resourceItem = [](auto) { return 1.f; };
    std::function<float(BuildingId)> advisor = [](auto) { return 1.f; };
    std::function<float(const Building& producer)> ministry = [](auto&) { return 1.f; };
};

}  // namespace mapwright
