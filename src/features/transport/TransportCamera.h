#pragma once
#include "features/transport/port/MapPortService.h"
#include "features/transport/railroad/RailroadService.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

// Lets the camera ride along with a train or a boat until the player touches the screen. Touches in the first
// `lockDuration` seconds are ignored.
class TransportCamera {
public:
    TransportCamera(DragCamera& camera, Input& input, const GuideStatus& guides, RailroadService& railroads,
                    MapPortService& ports);

    // Sends a train off from the station and follows it to its next stop, while a guide runs. Ends at once if the line
    // has no train.
    Flow<> StartRailroadTrainFollow(const RailroadBuilding& outgoing, float lockDuration);
    // Follows the port's boat while no guide runs. This also happens by itself when the player opens a route.
    void StartPortBoatFollow(const Port& outgoing, float lockDuration);

private:
    // Follows `place` until it returns nothing or the player touches the screen.
    Flow<> Follow(std::function<std::optional<Vec3>()> place, float lockDuration);

    DragCamera& camera_;
    Input& input_;
    const GuideStatus& guides_;
    TrainMovement& trains_;
    Scope boatFollow_;
    Connection routeOpened_;
};

}  // namespace mapwright
