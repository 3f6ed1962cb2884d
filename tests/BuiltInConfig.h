#pragma once
#include "engine/data/Files.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

// Tests of the rules ask for the values that these were written with, so that what ships can be tuned without them.
// Only the features that wait for a publisher's switch are on.
inline KwoWrapperGameConfig BuiltInConfig(const Files& files = Files()) {
    auto config = KwoWrapperGameConfig::BuiltIn(files);
    config.isEnemiesFeatureEnabled = 1;
    config.mapChestSectorStartIndex = 1;
    return config;
}

}  // namespace mapwright
