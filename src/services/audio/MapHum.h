#pragma once
#include <optional>

#include "services/audio/AudioService.h"

namespace mapwright {

// A lasting sound, such as work, a fire or a boat's engine. It fades in and out, and glides when its place changes.
class MapHum {
public:
    MapHum() = default;
    ~MapHum() { sound_.Stop(); }
    MapHum(const MapHum&) = delete;
    MapHum& operator=(const MapHum&) = delete;

    // Call this once in every step: with the place of the sound, or without a place to fade it out.
    void Follow(AudioService& audio, std::string_view sample, std::optional<Vec3> place);

private:
    PlayingSound sound_;
    float fullVolume_ = 1, share_ = 0;  // of the full volume
};

}  // namespace mapwright
