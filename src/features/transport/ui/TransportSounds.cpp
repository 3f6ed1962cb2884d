#include "features/transport/ui/TransportSounds.h"

#include "services/core/ids/SoundIds.h"

namespace mapwright {

namespace MapSound = Constants::Sound::Buildings;

TransportSounds::TransportSounds(Transport& transport, AudioService& audio) : ports_(transport.ports), audio_(audio) {
    arrival_ =
        transport.railroads.GetTrainMovement().OnAnimationComplete.Connect([this](const RailroadSegment& segment) {
            audio_.PlayIfNear(MapSound::RAILROAD_STATION, segment.end->Position());
        });
}

// Boats out of earshot are silent, which frees their voices for other sounds.
void TransportSounds::Tick() {
    boats_.resize(ports_.Ports().size());
    for (auto sound = boats_.begin(); auto& port : ports_.Ports()) {
        auto& boat = *sound++;
        if (!port.IsRouteOpen()) continue;
        const Vec3 place = port.boatAnimation.GetPose().position;
        boat.Follow(audio_, MapSound::SHIP_LOOP, audio_.IsNear(place) ? std::optional(place) : std::nullopt);
    }
}

}  // namespace mapwright
