#include "world/economy/Cities.h"

#include "services/query/Query.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {
namespace {

Amount RoundToTwoSignificantDigits(Amount value) {
    Amount unit = 1;
    while (value / unit >= 100 || value / unit <= -100) unit *= 10;
    return value / unit * unit;
}

}  // namespace

void Cities::Initialize() {
    for (auto& building : services_.buildings.All()) {
        if (building.Type() != BuildingTypes::City) continue;
        City& city = cities_.emplace_back();
        city.building = &building;
        city.exchangeStorage = building.FindByResource(building.data->exchangeResource);
        for (auto* storage : building.connectable.inTransfers)
            listeners_.Add(storage->AddedOrRemoved.Connect([this, &city](const StorageChange& change) {
                if (change.amount > 0) CompleteTransferToCity(city, change);
            }));
        SetCityLevelUpdateState(city);
    }
    listeners_.Add(services_.buildings.Opened.Connect([this](Building& building) {
        if (auto* city = Edit(building)) SetCityLevelUpdateState(*city);
    }));
    listeners_.Add(services_.buildings.LeveledUp.Connect([this](Building& building) {
        auto* city = Edit(building);
        if (!city) return;
        city->isUpdateAvailable = false;
        SetCityLevelUpdateState(*city);
        LevelUpComplete.Raise(*city);
    }));
    listeners_.Add(services_.buildings.WasReset.Connect([this](Building& building) {
        if (auto* city = Edit(building)) city->totalIncome = city->currentIncome = 0;
    }));
    listeners_.Add(services_.buildings.Generated.Connect([this](Building& producer) {
        if (services_.rules.CountsAsPlayers(services_.map.At(producer.hex)))
            work_[producer.id].uncounted += producer.generator->exchangeOutAmount;
    }));
}

const City* Cities::Find(const Building& building) const {
    return From(cities_).FirstOrDefault([&](auto& city) { return city.building == &building; });
}

Amount Cities::UncountedIncome() const {
    Amount income = 0;
    for (auto& city : cities_)
        if (services_.rules.CountsAsPlayers(services_.map.At(city.building->hex)))
            income = AddSaturated(income, SubtractSaturated(city.totalIncome, city.currentIncome));
    return income;
}

Amount Cities::UncountedWork() const {
    Amount worth = 0;
    for (auto& [producer, work] : work_) worth = AddSaturated(worth, MultiplySaturated(work.price, work.uncounted));
    return worth;
}

City* Cities::Edit(const Building& building) { return const_cast<City*>(Find(building)); }

void Cities::CompleteTransferToCity(City& city, const StorageChange& delivery) {
    if (!services_.rules.CountsAsPlayers(services_.map.At(city.building->hex))) return;
    const auto priceWith = [&](float boost) {
        const auto price = services_.prices.CalculateAmount(
            delivery.storage.Resource(), {delivery.producer, delivery.amount}, *city.building, boost);
        return std::max<Amount>(price, 0);  // a bonus may be tuned too low, but a sale never costs anything
    };
    const Amount coins = priceWith(services_.bonuses.incomeBoost(*city.building));
    if (city.exchangeStorage) city.exchangeStorage->Add(coins);
    const Amount plainCoins = priceWith(1);
    city.totalIncome = AddSaturated(city.totalIncome, plainCoins);
    work_[delivery.producer].price = plainCoins / delivery.amount;
    services_.wallet.Coin().Add(coins);
    Sold.Raise(city, coins);
    SetCityLevelUpdateState(city);
}

Amount Cities::NextLevelTargetExchangeCount(const Building& city) const {
    auto* next = city.GetNextData();
    if (!next || next->price.empty()) return 0;
    float target = static_cast<float>(next->price.front().amount) * services_.increments.GetCityStepPriceIncrement();
    return RoundToTwoSignificantDigits(Truncate(target));
}

void Cities::SetCityLevelUpdateState(City& city) {
    if (city.isUpdateAvailable || !city.building->open || city.building->IsMaxLevelReached() || !city.exchangeStorage ||
        city.exchangeStorage->Count() < NextLevelTargetExchangeCount(*city.building))
        return;
    city.isUpdateAvailable = true;
    UpgradeAvailable.Raise(city);
}

void Cities::CountIncome() {
    for (auto& city : cities_) city.currentIncome = city.totalIncome;
    for (auto& [producer, work] : work_) work.uncounted = 0;
}

}  // namespace mapwright
