#pragma once
#include <vector>

#include "services/core/catalogues/ResourceType.h"

namespace mapwright {

struct GameSettings;

// The resources that a scene knows: those of the wallet, which all scenes share, and those of its map. Features ask
// this class, never a catalogue.
class ResourceSettingsProvider {
public:
    static ResourceSettingsProvider ForMainMap(const GameSettings& settings);
    static ResourceSettingsProvider ForCaptureTerritories(const GameSettings& settings);

    // All resources, the map's first.
    const std::vector<const ResourceType*>& ResourceTypes() const { return resourceTypes_; }

    // Returns nullptr if this scene doesn't know the id.
    const ResourceType* TryGetResourceType(ResourceId guid) const { return all_.Find(guid); }
    // Finds resources of the wallet only.
    const ResourceType* TryGetGlobalResourceType(ResourceId guid) const { return global_->Find(guid); }

    // Returns resources of the map only. If the event's map has its own of this type, the main map's are left out.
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
