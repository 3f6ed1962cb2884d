#pragma once
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "world/economy/Buildings.h"
#include "world/economy/EconomyBonuses.h"
#include "world/map/MapRules.h"

namespace mapwright {

// What goods sell for in a city, with all the bonuses that the player has earned.
class ResourcePriceCalculator {
public:
    ResourcePriceCalculator(const Map& map, const MapRules& rules, const Buildings& buildings,
                            const ResourceSettingsProvider& resources, const EconomyBonuses& bonuses);

    // The price in this city.
    Amount CalculateAmount(ResourceId resource, const ResourceWithSource& units, const Building& city,
                           float boosterMultiplier) const;
    // The price in the city that pays best.
    Amount CalculateAmountWithMaxCity(ResourceId resource, const ResourceWithSource& units,
                                      float additionalMultiplier) const;

private:
    struct CityMultipliers {
        float trade = 1;
        float advisor = 1;
    };
    CityMultipliers MultipliersOf(const Building& city) const;
    CityMultipliers MultipliersOfMaxCity() const;
    Amount Calculate(ResourceId resource, const ResourceWithSource& units, float booster, CityMultipliers city) const;

    const Map& map_;
    const MapRules& rules_;
    const Buildings& buildings_;
    const ResourceSettingsProvider& resources_;
    const EconomyBonuses& bonuses_;
};

}  // namespace mapwright
