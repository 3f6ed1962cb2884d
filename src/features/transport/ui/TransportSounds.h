#pragma once
#include "features/transport/Transport.h"
#include "services/audio/AudioService.h"

namespace mapwright {

// A train is heard at the station that it reaches, and each boat all along its way.
class TransportSounds {
public:
    TransportSounds(Transport& transport, AudioService& audio);
    ~TransportSounds();

    void Tick();

private:
    const MapPortService& ports_;
    AudioService& audio_;
    std::vector<PlayingSound> boats_;  // in the order of their ports
    Connection arrival_;
};

}  // namespace mapwright
