#pragma once
#include <deque>

#include "features/transport/Transport.h"
#include "services/audio/MapHum.h"

namespace mapwright {

// Plays the sound of a train when it arrives, and that of each boat all along its way.
class TransportSounds {
public:
    TransportSounds(Transport& transport, AudioService& audio);

    void Tick();

private:
    const MapPortService& ports_;
    AudioService& audio_;
    std::deque<MapHum> boats_;  // in the order of their ports
    Connection arrival_;
};

}  // namespace mapwright
