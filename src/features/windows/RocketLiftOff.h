#pragma once
#include <optional>

#include "engine/flow/Event.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {

class Buildings;
class GoalBuilding;

// Shows the launch on the map: the rocket trembles, rises on its flame, and leaves its pad behind in a cloud.
class RocketLiftOff : public IMapLayer {
public:
    RocketLiftOff(GoalBuilding& rocket, const Buildings& buildings, Pictures& pictures);

    void ChangeSprite(const Building& building, WorldSprite& sprite) override;
    void AddTo(const MapFrame& frame) override;

private:
    void AddSmoke(WorldBatch& batch, float seconds) const;

    const GoalBuilding& rocket_;
    Picture pad_, body_, flame_, puff_;
    std::optional<double> launched_;
    WorldSprite standing_;
    Connection launching_;
};

}  // namespace mapwright
