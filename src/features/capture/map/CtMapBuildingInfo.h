#pragma once
#include <map>
#include <string>
#include <vector>

#include "world/economy/Buildings.h"

namespace mapwright {

// Knows who owns the buildings of the event's map. In an owner's list, buildings captured in this visit come last, in
// the order of capture.
class CtMapBuildingInfo {
public:
    CtMapBuildingInfo(const Map& map, Buildings& buildings, Signals& signals);

    void Initialize();  // when the buildings are loaded and open

    const std::vector<Building*>& BuildingsOf(std::string_view owner) const;
    bool IsOwner(std::string_view owner, const Building& building) const {
        return map_.At(building.hex).owner == owner;
    }

private:
    const Map& map_;
    Buildings& buildings_;
    std::map<std::string, std::vector<Building*>, std::less<>> owned_;
    Connection captured_;
};

}  // namespace mapwright
