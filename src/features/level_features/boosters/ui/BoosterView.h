#pragma once
#include "features/level_features/boosters/BoosterFeature.h"
#include "shell/view/MapEffects.h"
#include "world/economy/Buildings.h"

namespace mapwright {

// Shows sparks at the producers that the speed booster speeds up, and glittering gold over the cities that pay more.
class BoosterView : public IMapLayer {
public:
    BoosterView(const BoosterFeature& boosters, const Buildings& buildings, MapEffects& effects)
        : boosters_(boosters), buildings_(buildings), effects_(effects) {}

    void AddTo(const MapFrame&) override {}
    void ChangeSprite(const Building& building, WorldSprite& sprite) override {
        if (!building.open || !building.IsWorking() || !boosters_.CanHandleBoost(building)) return;
        if (building.generator && boosters_.IsActiveSpeedBoost())
            effects_.Keep("SpeedBoost", building.hex, sprite.place, buildings_.now);
        if (building.Type() == BuildingTypes::City && boosters_.IsActiveMultiplier())
            effects_.Keep("IncomeBoost", building.hex, sprite.place, buildings_.now);
    }

private:
    const BoosterFeature& boosters_;
    const Buildings& buildings_;
    MapEffects& effects_;
};

}  // namespace mapwright
