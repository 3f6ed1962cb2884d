#include "world/economy/Buildings.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

void UpdateProduction(Building& building) {
    const bool mayProduce = building.visible && !building.isDamaged;
    if (!building.generator || building.generator->started == mayProduce) return;
    mayProduce ? building.generator->Start() : building.generator->Stop();
}

}  // namespace

void Buildings::Load(MapData level) {
    level_ = std::move(level);
    for (auto& placed : level_.buildings) {
        auto* data = services_.kinds.GetByGuid(placed.resourceType);
        if (!data || !services_.map.Find(placed.At()) || services_.map.At(placed.At()).building >= 0) {
            Log::Warning("Buildings", "Can't place building {} on hex ({}, {})",
                         IdToGuidConverter::GetId(placed.resourceType.Text()), placed.q, placed.r);
            continue;
        }
        Building& building = Add(*data, placed.At());
        if (auto* warehouse = FindAt(level_.warehousesData, building.hex))
            building.resourcesOnInit.assign(warehouse->resourcesOnInit.begin(), warehouse->resourcesOnInit.end());
        if (auto* quest = FindAt(level_.questsData, building.hex); quest && building.Type() == BuildingTypes::Quest)
            SetTasks(building, std::vector<PriceAward>(quest->tasks.begin(), quest->tasks.end()));
    }
}

Building& Buildings::Add(const BuildingsSettings::BuildingData& data, Hex hex) {
    Building& building = buildings_.emplace_back();
    building.data = &data;
    building.kind = &KindOf(data.buildingTypes);
    building.place = static_cast<int>(buildings_.size()) - 1;
    building.hex = hex;
    building.id = MakeBuildingId(hex, data.guid.Text());
    building.levels = data.levels;
    if (building.Type() == BuildingTypes::City) {
        auto* record = FindAt(level_.cityData, hex);
        building.cityName = record && record->name ? *record->name : std::string(Constants::City::MAIN_CITY);
        if (auto* city = services_.cities.Find(building.cityName)) building.levels = city->levels;
    }
    building.connectable.maxInTransfersCount = data.maxInTransfersCount;
    building.connectable.maxOutTransfersCount = data.maxOutTransfersCount;
    Stock(building);
    ApplyLevel(building);
    if (building.generator) {
        building.generator->Start();
        producers_.push_back(&building);
    }
    services_.map.PlaceBuilding(hex, building.place,
                                building.Type() == BuildingTypes::Railroad ? Occupant::Track : Occupant::Building);
    return building;
}

ResourceStorage& Buildings::NewStorage(ResourceId resource, Amount limit) {
    return storages_.emplace_back(resource, limit);
}

void Buildings::Stock(Building& building) {
    using enum BuildingKind::Stock;
    auto& data = *building.data;
    auto& storages = building.storages;
    auto [in, out] = std::tie(building.connectable.inTransfers, building.connectable.outTransfers);
    switch (building.kind->stock) {
        case Nothing:
            break;
        case Production: {
            auto& generator = building.generator.emplace();
            for (auto& input : data.consumedResources) {
                auto& storage = NewStorage(input.resource, ResourceStorage::noLimit);
                generator.in.push_back({&storage, input.exchangeCount});
                in.push_back(&storage);
            }
            generator.out = &NewStorage(data.producedResource, building.kind->outputLimit);
            generator.producer = building.id;
            out = {generator.out};
            storages = in;
            storages.push_back(generator.out);
            break;
        }
        case Goods:
        case GoodsAndExperience:
            if (building.Type() == BuildingTypes::RailroadStation && services_.config.isRailroadFeatureEnabled != 1)
                break;
            for (auto* resource : services_.resources.ResourceTypes())
                if (!Constants::UserResource::IsGlobalResource(resource->guid) &&
                    (building.kind->stock == GoodsAndExperience || resource->guid != Constants::UserResource::CITY_EXP))
                    storages.push_back(&NewStorage(resource->guid, ResourceStorage::noLimit));
            in = storages;
            if (building.kind->isWarehouse) out = storages;
            if (building.Type() == BuildingTypes::City) std::erase(in, building.FindByResource(data.exchangeResource));
            break;
    }
}

void Buildings::SetTasks(Building& building, std::span<const PriceAward> tasks) {
    building.storages.clear();
    for (auto& task : tasks) building.storages.push_back(&NewStorage(task.currency, task.amount));
    building.connectable.inTransfers = building.storages;
}

void Buildings::ApplyLevel(Building& building) {
    auto* level = building.GetCurrentData();
    if (!level) return;
    if (level->quantityInDelivery) building.connectable.quantityInDelivery = *level->quantityInDelivery;
    if (level->generatorInterval && building.generator) building.generator->baseInterval = *level->generatorInterval;
    if (level->limit)
        for (auto* storage : building.storages) storage->SetLimit(*level->limit);
}

ThreadSafeList<BuildingData> Buildings::Restore(const PlayStateData& saved) {
    ThreadSafeList<BuildingData> left;
    for (auto& record : saved.buildings) {
        auto* tile = services_.map.Find(record.position);
        if (!tile || tile->building < 0) continue;
        Building& building = buildings_[static_cast<std::size_t>(tile->building)];
        LevelUpCustom(building, std::max(record.level, 1));
        BuildingData homeless{.position = record.position};
        for (auto& stock : record.storages) {
            if (stock.sourceResource.empty()) continue;
            if (auto* storage = building.FindByResource(stock.resourceType))
                storage->SetResource(stock.sourceResource);
            else
                homeless.storages.Add(stock);
        }
        if (!homeless.storages.empty()) left.Add(std::move(homeless));
        // The building was open before, so it has already received its initial goods.
        if (tile->open) building.resourcesOnInit.clear();
    }
    return left;
}

void Buildings::Save(PlayStateData& saved) const {
    saved.buildings.clear();
    for (auto& building : buildings_) {
        if (services_.map.At(building.hex).building != building.place) continue;
        BuildingData record{.position = building.hex, .level = building.level};
        for (auto* storage : building.storages) {
            StorageData stock{.resourceType = storage->Resource()};
            for (auto& units : storage->Sources())
                if (units.amount > 0) stock.sourceResource.Add(units);
            if (!stock.sourceResource.empty()) record.storages.Add(std::move(stock));
        }
        saved.buildings.Add(std::move(record));
    }
}

void Buildings::OpenAll() {
    for (auto& building : buildings_)
        if (services_.map.At(building.hex).open && building.Type() != BuildingTypes::Quest) SetOpen(building);
    hexOpening_ = services_.map.Opening.Connect([this](Hex hex) {
        auto* building = TryGetBuilding(hex);
        if (!building) return;
        building->open ? ResetToDefault(*building) : SetOpen(*building);
    });
}

void Buildings::SetBuildingsVisibilityBySector(int sector) {
    for (auto& building : buildings_) {
        bool visible = services_.map.At(building.hex).sector <= sector;
        if (building.visible == visible) continue;
        building.visible = visible;
        UpdateProduction(building);
    }
}

Building* Buildings::TryGetBuilding(Hex hex) {
    auto* tile = services_.map.Find(hex);
    if (!tile || tile->building < 0) return nullptr;
    Building& building = buildings_[static_cast<std::size_t>(tile->building)];
    return building.spawned ? &building : nullptr;
}

const Building* Buildings::Find(BuildingId id) const {
    auto position = PositionOf(id);
    auto* building = position ? TryGetBuilding(*position) : nullptr;
    return building && building->id == id ? building : nullptr;
}

void Buildings::Advance(double seconds) {
    now += seconds;
    for (auto* building : producers_)
        if (building->generator->Advance(now, services_.bonuses.backpack)) Generated.Raise(*building);
    Advanced.Raise(seconds);
}

void Buildings::SetOpen(Building& building) {
    if (building.open) return Log::Error("Building", "Building already opened!");
    building.open = true;
    for (auto& [resource, amount] : std::exchange(building.resourcesOnInit, {}))
        if (auto* storage = building.FindByResource(resource)) storage->Add(amount, building.id);
    Opened.Raise(building);
}

void Buildings::LevelUpCustom(Building& building, int level) {
    building.level = level;
    ApplyLevel(building);
    LeveledUp.Raise(building);
}

void Buildings::ResetToDefault(Building& building) {
    for (auto* storage : building.storages) storage->Reset();
    if (building.generator) {
        building.generator->Stop();
        building.generator->speedMultiplier = 1;
    }
    UpdateProduction(building);
    WasReset.Raise(building);
    LevelUpCustom(building, 1);
}

void Buildings::Damage(Building& building) {
    building.isDamaged = true;
    building.connectable.isConnectEnabled = false;
    UpdateProduction(building);
}

void Buildings::Repair(Building& building) {
    if (!std::exchange(building.isDamaged, false)) return;
    building.connectable.isConnectEnabled = true;
    UpdateProduction(building);
}

void Buildings::Spawn(Building& building) {
    building.spawned = true;
    services_.map.PlaceBuilding(building.hex, building.place, Occupant::Building);
    services_.signals.Get<SpawnBuildingSignal>().Raise({building});
}

void Buildings::Hide(Building& building) {
    if (std::exchange(building.spawned, false)) services_.signals.Get<DespawnBuildingSignal>().Raise({building});
    services_.map.PlaceBuilding(building.hex, building.place, Occupant::HiddenBuilding);
}

void Buildings::Remove(Building& building) {
    Hide(building);
    services_.map.RemoveBuilding(building.hex);
}

ResourceWithSource TakeForTransfer(ResourceStorage& from, ResourceStorage& to) {
    auto unit = from.GetAndRemove();
    to.Enqueue(unit.amount);
    return unit;
}

void CompleteTransfer(ResourceStorage& to, ResourceWithSource unit) {
    to.Dequeue(unit.amount);
    to.Add(unit);
}

}  // namespace mapwright
