#pragma once
#include "services/core/catalogues/BuildingsSettings.h"

namespace mapwright {

struct GameSettings;

// The kinds of buildings that a scene knows. On the event map, the event's own kinds come before those of the main map.
class BuildingSettingProvider {
public:
    using BuildingData = BuildingsSettings::BuildingData;

    static BuildingSettingProvider ForMainMap(const GameSettings& settings);
    static BuildingSettingProvider ForCaptureTerritories(const GameSettings& settings);

    auto GetAllByType(BuildingTypes type) const {
        return buildings_.Where([type](const BuildingData& building) { return building.buildingTypes == type; });
    }

    // These return the first match, or nullptr.
    const BuildingData* GetByGuid(BuildingTypeId guid) const { return buildings_.Find(guid); }
    const BuildingData* GetByType(BuildingTypes type) const { return GetAllByType(type).FirstOrDefault(); }
    // Finds the mine or factory that makes the resource.
    const BuildingData* GetDataByResource(ResourceId resource) const;

private:
    explicit BuildingSettingProvider(Layers<BuildingData> buildings) : buildings_(std::move(buildings)) {}

    Layers<BuildingData> buildings_;
};

}  // namespace mapwright
