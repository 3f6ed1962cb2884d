#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "services/core/catalogues/Catalogue.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

enum class BuildingTypes {
    Undefined,
    Mine,
    Factory,
    Warehouse,
    City,
    Quest,
    Goal,
    Mountains,
    Port,
    Railroad,
    RailroadStation,
    RailroadTunnel,
    Village,  // of nomads; it disappears when its hex is opened
};

constexpr auto NamesOf(BuildingTypes) {
    using enum BuildingTypes;
    return EnumNames<BuildingTypes>({{Undefined, "Undefined"},
                                     {Mine, "Mine"},
                                     {Factory, "Factory"},
                                     {Warehouse, "Warehouse"},
                                     {City, "City"},
                                     {Quest, "Quest"},
                                     {Goal, "Goal"},
                                     {Mountains, "Mountains"},
                                     {Port, "Port"},
                                     {Railroad, "Railroad"},
                                     {RailroadStation, "RailroadStation"},
                                     {RailroadTunnel, "RailroadTunnel"},
                                     {Village, "Village"}});
}

constexpr bool IsProducer(BuildingTypes type) { return type == BuildingTypes::Mine || type == BuildingTypes::Factory; }
constexpr bool IsInteractable(BuildingTypes type) {
    return type != BuildingTypes::Mountains && type != BuildingTypes::Railroad && type != BuildingTypes::Village;
}

// The tier of a building in its production chain.
enum class BuildingChainTypes { Undefined, First, Second, Third, Fourth };

// Describes the kinds of buildings that stand on the maps.
namespace BuildingsSettings {

// What one level of a building costs and gives. A value that a kind of building doesn't have is left out.
struct LevelData {
    std::vector<PriceAward> price;           // of the upgrade to this level
    std::optional<float> generatorInterval;  // seconds that one production cycle takes
    std::optional<std::int32_t> quantityInDelivery;
    std::optional<Amount> limit;  // of each storage
    std::int32_t tradeBonus = 0;  // percent that a city pays on top
    std::string cityStagePrefab;  // how a city looks at this level

    void Fields(auto& field) {
        field("price", price);
        field("generatorInterval", generatorInterval);
        field("quantityInDelivery", quantityInDelivery);
        field("limit", limit);
        field("tradeBonus", tradeBonus);
        field("cityStagePrefab", cityStagePrefab);
    }
};

// What one production cycle consumes of one resource.
struct ResourceData {
    ResourceId resource;
    std::int32_t exchangeCount = 1;

    void Fields(auto& field) {
        field("resource", resource);
        field("exchangeCount", exchangeCount);
    }
};

struct BuildingData {
    std::string title;
    std::string localizationNameKey;
    std::string prefabReference;  // how it looks
    BuildingTypeId guid;
    BuildingTypes buildingTypes = BuildingTypes::Undefined;
    BuildingChainTypes buildingChainTypes = BuildingChainTypes::Undefined;
    ResourceId producedResource;                  // of a mine or factory
    std::vector<ResourceData> consumedResources;  // of a factory
    float softUpgradeCoefficient = 1;             // scales upgrade prices in sectors above the next field's number
    std::int32_t softUpgradeSectorNumberApply = 2;
    ResourceId exchangeResource;  // of a city: the resource that counts its progress
    std::vector<LevelData> levels;
    std::int32_t maxInTransfersCount = -1;   // lines that may end here; below 0: any number
    std::int32_t maxOutTransfersCount = -1;  // lines that may start here
    std::string buildingImage;

    void Fields(auto& field) {
        field("title", title);
        field("localizationNameKey", localizationNameKey);
        field("prefabReference", prefabReference);
        field("guid", guid);
        field("buildingTypes", buildingTypes);
        field("buildingChainTypes", buildingChainTypes);
        field("producedResource", producedResource);
        field("consumedResources", consumedResources);
        field("softUpgradeCoefficient", softUpgradeCoefficient);
        field("softUpgradeSectorNumberApply", softUpgradeSectorNumberApply);
        field("exchangeResource", exchangeResource);
        field("levels", levels);
        field("maxInTransfersCount", maxInTransfersCount);
        field("maxOutTransfersCount", maxOutTransfersCount);
        field("buildingImage", buildingImage);
    }
};

}  // namespace BuildingsSettings

}  // namespace mapwright
