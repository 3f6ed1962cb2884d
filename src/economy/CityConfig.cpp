#include "economy/CityConfig.h"

#include "engine/AuthoredFile.h"

namespace mapwright {

CityConfig LoadCityConfig(const Files& files) {
    return ReadAuthoredFile<CityConfig>(files, "Assets/Settings/Cities.json", "CityConfig");
}

}  // namespace mapwright
