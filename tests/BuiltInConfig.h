#pragma once
#include "engine/data/Files.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

// The built-in values, which the tests of the rules were written for, so that tuning the shipped game breaks none of
// them. Nomads and chests on the map, which a publisher has to switch on, are on here.
inline KwoWrapperGameConfig BuiltInConfig(const Files& files = Files()) {
    auto config = KwoWrapperGameConfig::BuiltIn(files);
    config.isEnemiesFeatureEnabled = 1;
    config.mapChestSectorStartIndex = 1;
    return config;
}

}  // namespace mapwright
