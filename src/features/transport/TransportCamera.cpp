#include "features/transport/TransportCamera.h"

#include "engine/flow/Loop.h"

namespace mapwright {

TransportCamera::TransportCamera(DragCamera& camera, Input& input, const GuideStatus& guides,
                                 RailroadService& railroads, MapPortService& ports)
    : camera_(camera),
      input_(input),
      guides_(guides),
      trains_(railroads.GetTrainMovement()),
      routeOpened_(ports.RouteOpened.Connect([this](const Port& outgoing) { StartPortBoatFollow(outgoing, 0); })) {}

Flow<> TransportCamera::StartRailroadTrainFollow(const RailroadBuilding& outgoing, float lockDuration) {
    auto* train = trains_.RestartTrainFrom(outgoing);
    if (!train) co_return;
    bool isTouched = false;
    const auto touch = input_.FingerDown.Connect([&] { isTouched = lockDuration <= 0; });
    while (!train->isRunning) co_await NextFrame();
    auto place = [&]() -> std::optional<Vec3> {
        if (isTouched || !train->isRunning || !guides_.IsAnyGuideStarted()) return std::nullopt;
        return train->GetPose().position;
    };
    co_await Follow(place, lockDuration);
}

void TransportCamera::StartPortBoatFollow(const Port& outgoing, float lockDuration) {
    auto place = [this, &boat = outgoing.boatAnimation]() -> std::optional<Vec3> {
        if (!boat.IsPlaying() || guides_.IsAnyGuideStarted()) return std::nullopt;
        return boat.GetPose().position;
    };
    (boatFollow_ = Scope()).Start(Follow(place, lockDuration));
}

Flow<> TransportCamera::Follow(std::function<std::optional<Vec3>()> place, float lockDuration) {
    float elapsed = 0;
    bool isTouched = false;
    const auto touch = input_.FingerDown.Connect([&] { isTouched = elapsed >= lockDuration; });
    for (auto target = place(); target && !isTouched; target = place()) {
        camera_.MoveCameraToHex(hexLayout.PixelToHex(*target));
        elapsed += Loop::stepSeconds;
        co_await NextLateTick();
    }
}

}  // namespace mapwright
