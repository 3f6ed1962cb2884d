#include "world/economy/ResourcePriceCalculator.h"

#include "engine/base/Log.h"

namespace mapwright {
namespace {

float FromPercent(int percent) { return static_cast<float>(percent) * 0.01f + 1; }

}  // namespace

ResourcePriceCalculator::ResourcePriceCalculator(const Map& map, const MapRules& rules, const Buildings& buildings,
                                                 const ResourceSettingsProvider& resources,
                                                 const EconomyBonuses& bonuses)
    : map_(map), rules_(rules), buildings_(buildings), resources_(resources), bonuses_(bonuses) {}

Amount ResourcePriceCalculator::CalculateAmount(ResourceId resource, const ResourceWithSource& units,
                                                const Building& city, float boosterMultiplier) const {
    return Calculate(resource, units, boosterMultiplier, MultipliersOf(city));
}

Amount ResourcePriceCalculator::CalculateAmountWithMaxCity(ResourceId resource, const ResourceWithSource& units,
                                                           float additionalMultiplier) const {
    return Calculate(resource, units, additionalMultiplier, MultipliersOfMaxCity());
}

ResourcePriceCalculator::CityMultipliers ResourcePriceCalculator::MultipliersOf(const Building& city) const {
    auto* level = city.GetCurrentData();
    return {FromPercent(level ? level->tradeBonus : 0), bonuses_.advisor(city.id)};
}

ResourcePriceCalculator::CityMultipliers ResourcePriceCalculator::MultipliersOfMaxCity() const {
    CityMultipliers best;
    for (auto& building : buildings_.All()) {
        if (building.Type() != BuildingTypes::City || !rules_.CountsAsPlayers(map_.At(building.hex))) continue;
        auto city = MultipliersOf(building);
        if (city.trade + city.advisor >= best.trade + best.advisor) best = city;
    }
    return best;
}

Amount ResourcePriceCalculator::Calculate(ResourceId resource, const ResourceWithSource& units, float booster,
                                          CityMultipliers city) const {
    Amount base = 1;
    if (auto* type = resources_.TryGetResourceType(resource))
        base = MultiplySaturated(units.amount, type->citySellAmount);
    else
        Log::Error("ResourcePriceCalculator", "Resource not find");

    auto* producer = buildings_.Find(units.sourceBuildingId);
    float product = FromPercent(bonuses_.tradePercent(resource)) * booster;
    product *= bonuses_.tradeItem;
    product *= producer ? bonuses_.advisor(producer->id) : 1;
    product *= city.advisor;
    product *= producer ? bonuses_.ministry(*producer) : 1;
    product *= bonuses_.resourceItem(resource);
    product *= city.trade;
    product *= static_cast<float>(base);
    return RoundHalfEven(product);
}

}  // namespace mapwright
