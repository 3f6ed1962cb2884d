#include "services/core/catalogues/BuildingSettingProvider.h"

#include "services/core/catalogues/GameSettings.h"

namespace mapwright {

BuildingSettingProvider BuildingSettingProvider::ForMainMap(const GameSettings& settings) {
    return BuildingSettingProvider({&settings.buildings});
}

BuildingSettingProvider BuildingSettingProvider::ForCaptureTerritories(const GameSettings& settings) {
    return BuildingSettingProvider({&settings.ctBuildings, &settings.buildings});
}

const BuildingsSettings::BuildingData* BuildingSettingProvider::GetDataByResource(ResourceId resource) const {
    return buildings_
        .Where([&](const BuildingData& building) {
            return IsProducer(building.buildingTypes) && building.producedResource == resource;
        })
        .FirstOrDefault();
}

}  // namespace mapwright
