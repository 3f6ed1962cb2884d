#include "shell/overlays/BuildingLabel.h"

#include "world/map/MapRules.h"

namespace mapwright {
namespace {

// A mine needs a line that takes its goods away, a factory also one that brings goods.
bool IsIdle(const Building& producer) {
    auto& lines = producer.connectable;
    return !lines.isConnectedFrom || (producer.Type() == BuildingTypes::Factory && !lines.isConnectedTo);
}

void AddGoods(BuildingLabel& label, const ResourceStorage& storage, Amount count) {
    if (label.goodsCount < label.maxGoods) label.goods[label.goodsCount++] = {storage.Resource(), count};
}

void DescribeProducer(BuildingLabel& label, const Building& producer) {
    if (producer.MaxLevel() > 1) label.stars = StarsOf(producer.level);
    if (!producer.generator) return;
    label.product = producer.generator->out->Resource();
    label.isStopped = !producer.generator->started;
    label.isIdle = IsIdle(producer);
    for (auto& input : producer.generator->in) AddGoods(label, *input.storage, input.storage->Count());
}

void DescribeWarehouse(BuildingLabel& label, const Building& warehouse) {
    for (auto* storage : warehouse.storages)
        if (!storage->Empty()) AddGoods(label, *storage, storage->Count());
}

void DescribeCity(BuildingLabel& label, const Building& building, const Cities& cities) {
    auto* city = cities.Find(building);
    if (!city || !city->exchangeStorage || building.IsMaxLevelReached()) return;
    auto earned = static_cast<float>(city->exchangeStorage->Count());
    auto target = static_cast<float>(cities.NextLevelTargetExchangeCount(building));
    label.growth = {building.level, target > 0 ? std::min(earned / target, 1.f) : 1};
}

}  // namespace

LevelStars StarsOf(int level) {
    int kind = (level - 1) / LevelStars::perKind;
    if (level < 1 || kind > static_cast<int>(StarKind::Red)) return {};
    return {level - kind * LevelStars::perKind, static_cast<StarKind>(kind)};
}

std::optional<BuildingLabel> LabelOf(const Building& building, const MapEconomy& economy) {
    if (!building.open || !building.spawned || !building.visible) return std::nullopt;
    auto& tile = economy.map.At(building.hex);
    const bool isOwned = economy.rules.IsOwnedByPlayer(tile);
    if (!isOwned && (building.Type() == BuildingTypes::City || tile.allowOpen)) return std::nullopt;
    BuildingLabel label;
    switch (building.Type()) {
        case BuildingTypes::Mine:
        case BuildingTypes::Factory:
            DescribeProducer(label, building);
            break;
        case BuildingTypes::Warehouse:
            DescribeWarehouse(label, building);
            break;
        case BuildingTypes::City:
            DescribeCity(label, building, economy.cities);
            break;
        default:
            return std::nullopt;
    }
    if (isOwned)
        label.canUpgrade = economy.upgrades.Check(building) == Refusal::None;
    else
        label.isIdle = label.isStopped = false;  // warnings are only for the player's own buildings
    return label;
}

}  // namespace mapwright
