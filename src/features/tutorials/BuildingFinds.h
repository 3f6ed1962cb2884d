#pragma once
#include "world/economy/Buildings.h"

namespace mapwright {

// Watches for a kind of building that a window explains when the player first comes upon one.
class BuildingFinds {
public:
    // The building whose hex was opened last in this scene, or else the first open one; nullptr if there is none.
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
