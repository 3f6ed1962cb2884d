#pragma once
#include <vector>

#include "audio/IAudioService.h"
#include "economy/Cities.h"

namespace mapwright {

// Lets the player hear what happens on the map.
class MapSounds {
public:
    MapSounds(Map& map, const Buildings& buildings, Cities& cities, Signals& signals, IAudioService& audio);

private:
    std::vector<Connection> connections_;
};

}  // namespace mapwright
