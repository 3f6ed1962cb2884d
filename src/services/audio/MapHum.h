#pragma once
#include <optional>

#include "services/audio/AudioService.h"

namespace mapwright {

// A sound that lasts, such as work, a fire or a boat's engine. It comes and goes slowly, and glides when another place
// takes it over.
class MapHum {
public:
    MapHum() = default;
    ~MapHum() { sound_.Stop(); }
    MapHum(const MapHum&) = delete;
    MapHum& operator=(const MapHum&) = delete;

    // Once a step: where it is now, or nowhere.
    void Follow(AudioService& audio, std::string_view sample, std::optional<Vec3> place);

private:
    PlayingSound sound_;
    float fullVolume_ = 1, share_ = 0;  // of the volume
};

}  // namespace mapwright
