#include "services/core/catalogues/ResourceSettingsProvider.h"

#include <unordered_set>

#include "services/core/catalogues/GameSettings.h"

namespace mapwright {

ResourceSettingsProvider ResourceSettingsProvider::ForMainMap(const GameSettings& settings) {
    auto *global = &settings.globalResources, *map = &settings.mapResources;
    return {*global, {map}, {global, map}};
}

ResourceSettingsProvider ResourceSettingsProvider::ForCaptureTerritories(const GameSettings& settings) {
    auto *global = &settings.globalResources, *map = &settings.mapResources, *event = &settings.ctMapResources;
    return {*global, {event, map}, {event, map, global}};
}

ResourceSettingsProvider::ResourceSettingsProvider(const ResourcesSettings& global, Layers<ResourceType> map,
                                                   Layers<ResourceType> all)
    : global_(&global), map_(std::move(map)), all_(std::move(all)) {
    std::unordered_set<ResourceId> onMap;
    for (auto* catalogue : map_.Catalogues())
        for (auto& resource : catalogue->All())
            if (onMap.insert(resource.guid).second) resourceTypes_.push_back(&resource);
    for (auto& resource : global.All()) resourceTypes_.push_back(&resource);
}

}  // namespace mapwright
