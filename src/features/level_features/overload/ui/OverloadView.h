#pragma once
#include "features/level_features/overload/BuildingOverloadFeature.h"
#include "shell/overlays/IBuildingOverload.h"
#include "shell/view/MapEffects.h"
#include "world/economy/Buildings.h"

namespace mapwright {

// Makes the goods that pile up in a factory spill out of it, and lets signs at the edge of the screen lead there.
class OverloadView : public IMapLayer, public IBuildingOverload {
public:
    OverloadView(const BuildingOverloadFeature& overload, const Buildings& buildings,
                 const ResourceSettingsProvider& resources, MapEffects& effects)
        : overload_(overload), buildings_(buildings), resources_(resources), effects_(effects) {}

    bool IsBuildingOverloaded(const Building& factory) const override {
        return overload_.IsBuildingOverloaded(factory);
    }
    Amount BuildingOverloadResourceAmount() const override { return overload_.BuildingOverloadResourceAmount(); }

    void AddTo(const MapFrame&) override {}
    void ChangeSprite(const Building& building, WorldSprite& sprite) override {
        constexpr float vfxYPositionOverride = 0.5f;
        for (auto pile : overload_.PilesOf(building))
            if (auto* goods = resources_.TryGetResourceType(pile))
                effects_.Keep("Overload", building.hex, {sprite.place.x, vfxYPositionOverride, sprite.place.z},
                              buildings_.now, goods->icon);
    }

private:
    const BuildingOverloadFeature& overload_;
    const Buildings& buildings_;
    const ResourceSettingsProvider& resources_;
    MapEffects& effects_;
};

}  // namespace mapwright
