#pragma once
#include <deque>
#include <map>

#include "engine/flow/Scope.h"
#include "world/economy/ResourcePriceCalculator.h"
#include "world/economy/WalletService.h"

namespace mapwright {

class PriceIncrementDataLayer;

// A city as the market of its map, and what it has earned.
struct City {
    Building* building = nullptr;
    ResourceStorage* exchangeStorage = nullptr;  // what it earned since it last grew
    bool isUpdateAvailable = false;              // it earned enough to grow
    Amount totalIncome = 0;                      // without what the income booster adds
    Amount currentIncome = 0;                    // the total when it was last counted
};

// Cities sell whatever arrives, at once and for coins. What a city earns also lets it grow.
class Cities {
public:
    struct Services {
        const Map& map;
        const MapRules& rules;
        Buildings& buildings;
        const ResourcePriceCalculator& prices;
        WalletService& wallet;
        const PriceIncrementDataLayer& increments;
        const EconomyBonuses& bonuses;
    };
    explicit Cities(const Services& services) : services_(services) {}

    void Initialize();  // call this when the buildings are loaded and open

    const std::deque<City>& All() const { return cities_; }
    const City* Find(const Building& building) const;  // nullptr if the building isn't a city
    Amount UncountedIncome() const;                    // earned since CountIncome, by all cities that pay the player
    Amount UncountedWork() const;  // what the player's producers made since then, at the latest price of each
    void CountIncome();
    // What a city must have earned to grow.
    Amount NextLevelTargetExchangeCount(const Building& city) const;

    Event<const City&, Amount> Sold;  // the coins are in the wallet already
    Event<const City&> UpgradeAvailable;
    Event<const City&> LevelUpComplete;

private:
    struct Work {
        Amount price = 0;      // of a unit, without what the income booster adds
        Amount uncounted = 0;  // units
    };

    City* Edit(const Building& building);
    void CompleteTransferToCity(City& city, const StorageChange& delivery);
    void SetCityLevelUpdateState(City& city);

    const Services services_;
    std::deque<City> cities_;
    std::map<BuildingId, Work> work_;
    Scope listeners_;
};

}  // namespace mapwright
