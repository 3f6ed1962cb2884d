#include "world/economy/CityConfig.h"

#include "engine/data/AuthoredFile.h"

namespace mapwright {

CityConfig LoadCityConfig(const Files& files) {
    return ReadAuthoredFile<CityConfig>(files, "Assets/Settings/Cities.json", "CityConfig");
}

}  // namespace mapwright
