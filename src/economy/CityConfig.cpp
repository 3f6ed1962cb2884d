#include "economy/CityConfig.h"

#include "engine/Files.h"
#include "engine/Record.h"

namespace mapwright {

CityConfig LoadCityConfig(const Files& files) {
    auto text = files.Read("Assets/Settings/Cities.json", "CityConfig");
    return text ? ReadJson<CityConfig>(*text) : CityConfig{};
}

}  // namespace mapwright
