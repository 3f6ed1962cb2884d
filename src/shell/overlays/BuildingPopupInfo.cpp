#include "shell/overlays/BuildingPopupInfo.h"

#include <algorithm>
#include <cmath>

#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/overlays/OverlaysTexts.h"

namespace mapwright {
namespace {

constexpr float percent = 0.01f;

// Rounds to hundredths of a second, which is what the player sees.
float InHundredths(float seconds) {
    return static_cast<float>(std::nearbyint(static_cast<double>(seconds) * 100) / 100);
}

BuildingPopupInfo::Production ProductionOf(const Building& producer, const PopupEconomy& economy) {
    auto& generator = *producer.generator;
    auto& bonuses = economy.map.bonuses;
    BuildingPopupInfo::Production production{.seconds = InHundredths(generator.CalculateInterval(bonuses.backpack)),
                                             .product = generator.out->Resource()};
    if (producer.Type() == BuildingTypes::Mine) production.amount = producer.connectable.quantityInDelivery;
    production.price =
        economy.prices.CalculateAmountWithMaxCity(production.product, {producer.id, 1}, bonuses.incomeBoost(producer));
    if (auto* next = producer.GetNextData(); !producer.IsMaxLevelReached() && next->generatorInterval) {
        float interval = ResourceGenerator::CalculateInterval(*next->generatorInterval, generator.intervalSpeedBonus,
                                                              generator.speedMultiplier + bonuses.backpack);
        production.change = InHundredths(interval) - production.seconds;
    }
    return production;
}

BuildingPopupInfo::Upgrade UpgradeOf(const Building& producer, const Refusal& check, const PopupEconomy& economy) {
    const bool isBlocked = economy.map.upgrades.CheckItem(producer) != Refusal::None;
    return {.check = check,
            .isFreeForAd = !isBlocked && economy.config.isBuildingUpgradeForAdsEnabled == 1,
            .isBlockedByItem = isBlocked,
            .leadsToItem = isBlocked && economy.items->AreItemsOffered()};
}

BuildingPopupInfo::City CityOf(const Building& building, const MapEconomy& economy) {
    auto tradeOf = [](auto* level) { return static_cast<float>(level ? level->tradeBonus : 0) * percent; };
    const float own = tradeOf(building.GetCurrentData());
    const float ofAll = static_cast<float>(economy.bonuses.tradePercent({})) * percent + 1;
    BuildingPopupInfo::City info{.trade = own + ofAll};
    if (building.IsMaxLevelReached()) return info;
    info.change = tradeOf(building.GetNextData()) - own;
    if (auto* city = economy.cities.Find(building); city && city->exchangeStorage)
        info.earned = city->exchangeStorage->Count();
    info.target = economy.cities.NextLevelTargetExchangeCount(building);
    return info;
}

// A producer needs a line to a buyer and, like a quest, one that brings what it asks for.
std::string_view AdviceFor(const Building& building, const std::vector<BuildingPopupInfo::Goods>& inputs) {
    namespace Texts = Constants::Localization::UpgradeHouse;
    auto isMissing = [](auto& goods) { return goods.count < goods.needed; };
    if (!building.connectable.isConnectedTo && std::ranges::any_of(inputs, isMissing)) return Texts::NO_SUPPLY;
    return building.generator && !building.connectable.isConnectedFrom ? Texts::NO_BUYER : "";
}

std::vector<BuildingPopupInfo::Goods> StockOf(const Building& warehouse) {
    std::vector<BuildingPopupInfo::Goods> stock;
    for (auto* storage : warehouse.storages)
        if (storage->Count() > 0) stock.push_back({storage->Resource(), storage->Count()});
    return stock;
}

}  // namespace

std::optional<BuildingPopupInfo> PopupInfoOf(const Building& building, const PopupEconomy& economy) {
    BuildingPopupInfo info{.nameKey = building.data->localizationNameKey, .level = building.level};
    const auto check = economy.map.upgrades.Check(building);
    switch (building.Type()) {
        case BuildingTypes::Mine:
        case BuildingTypes::Factory:
            info.stars = StarsOf(building.level);
            info.production = ProductionOf(building, economy);
            for (auto& input : building.generator->in)
                info.inputs.push_back({input.storage->Resource(), input.storage->Count(), input.perCycle});
            info.adviceKey = AdviceFor(building, info.inputs);
            if (!building.IsMaxLevelReached()) info.upgrade = UpgradeOf(building, check, economy);
            return info;
        case BuildingTypes::Warehouse:
            info.storage = StockOf(building);
            if (info.storage->empty() && !building.connectable.isConnectedTo)
                info.adviceKey = Constants::Localization::UpgradeHouse::NO_SUPPLY;
            return info;
        case BuildingTypes::City:
            info.city = CityOf(building, economy.map);
            if (check.IsDone()) info.upgrade = {check};
            return info;
        case BuildingTypes::Quest: {
            auto* quest = economy.quests ? economy.quests->Find(building) : nullptr;
            if (!quest || !quest->state.isActive) return std::nullopt;
            for (auto* storage : building.storages)
                info.inputs.push_back({storage->Resource(), storage->Count(), storage->Limit()});
            info.adviceKey = quest->IsReadyToCollect() ? Constants::Localization::UpgradeHouse::QUEST_REWARD_COMPLETED
                                                       : AdviceFor(building, info.inputs);
            return info;
        }
        default:
            return std::nullopt;
    }
}

}  // namespace mapwright
