#pragma once
#include <vector>

#include "services/core/catalogues/ResourceType.h"

namespace mapwright {

struct GameSettings;

// The resources that a scene knows: those of the wallet, which all scenes share, and those of its map. Features ask
// here and never look into a catalogue.
class ResourceSettingsProvider {
public:
    static ResourceSettingsProvider ForMainMap(const GameSettings& settings);
    static ResourceSettingsProvider ForCaptureTerritories(const GameSettings& settings);

    // All of them, the map's first.
    const std::vector<const ResourceType*>& ResourceTypes() const { return resourceTypes_; }

    // Nothing for an id that is unknown here.
    const ResourceType* TryGetResourceType(ResourceId guid) const { return all_.Find(guid); }
    // Only resources of the wallet.
    const ResourceType* TryGetGlobalResourceType(ResourceId guid) const { return global_->Find(guid); }

    // Resources of the map only. The event map's own resources replace those of the main map.
    auto GetAllByProductionType(ProductionType type) const {
        return map_.Where([type](const ResourceType& resource) { return resource.productionType == type; });
    }

private:
    ResourceSettingsProvider(const ResourcesSettings& global, Layers<ResourceType> map, Layers<ResourceType> all);

    const ResourcesSettings* global_;
    Layers<ResourceType> map_;
    Layers<ResourceType> all_;
    std::vector<const ResourceType*> resourceTypes_;
};

}  // namespace mapwright
