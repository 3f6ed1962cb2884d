#pragma once
#include "services/core/catalogues/BuildingsSettings.h"
#include "services/core/catalogues/Catalogue.h"

namespace mapwright {

class Files;

// A city's own name, look and levels.
struct CityInfo {
    Id<struct CityNameKind> guid;  // the name by which level files refer to the city
    std::string localizationNameKey;
    std::string buildingImage;
    std::vector<BuildingsSettings::LevelData> levels;

    void Fields(auto& field) {
        field("title", guid);
        field("localizationNameKey", localizationNameKey);
        field("buildingImage", buildingImage);
        field("levels", levels);
    }
};

using CityConfig = Catalogue<CityInfo>;

// Reads "Assets/Settings/Cities.json".
CityConfig LoadCityConfig(const Files& files);

}  // namespace mapwright
