#pragma once
#include "world/economy/Buildings.h"

namespace mapwright {

// Notices when the player opens a building of a certain kind. The first time, a window explains that kind.
class BuildingFinds {
public:
    // Returns the building of this kind whose hex was opened last in this scene, or the first open one if none was
    // opened; nullptr if there is none.
    const Building* Latest() const;
    Event<> Found;

protected:
    BuildingFinds(Map& map, const Buildings& buildings, bool (*isOfKind)(const Building&));

private:
    const Buildings& buildings_;
    bool (*isOfKind_)(const Building&);
    const Building* latest_ = nullptr;
    Connection opened_;
};

struct StationFinds : BuildingFinds {
    StationFinds(Map& map, const Buildings& buildings);
};
struct TwoResourceBuildingFinds : BuildingFinds {
    TwoResourceBuildingFinds(Map& map, const Buildings& buildings);
};

}  // namespace mapwright
