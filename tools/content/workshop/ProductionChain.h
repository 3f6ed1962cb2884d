#pragma once
#include <algorithm>
#include <stdexcept>
#include <string>
#include <vector>

#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {

// The buildings of a chain in the order in which goods pass them, or the one workshop of that name.
inline std::vector<const BuildingsSettings::BuildingData*> ChainOf(const std::string& production,
                                                                   const BuildingSettingProvider& kinds,
                                                                   const ResourceSettingsProvider& resources,
                                                                   const std::string& level) {
    if (auto* workshop = kinds.GetByGuid(ReadableIds::FromReadable(production))) return {workshop};
    std::vector<const BuildingsSettings::BuildingData*> chain;
    for (auto& resource : resources.GetAllByProductionType(production))
        if (auto* maker = kinds.GetDataByResource(resource.guid)) chain.push_back(maker);
    if (chain.empty()) throw std::runtime_error(fmt::format("{} asks for {}, which nobody makes", level, production));
    std::ranges::sort(chain, {}, &BuildingsSettings::BuildingData::buildingChainTypes);
    return chain;
}

}  // namespace mapwright
