#include "world/connections/MapUserInput.h"

#include "world/connections/DragCamera.h"

namespace mapwright {

void MapUserInput::OnFingerDown(const Finger& finger) {
    OnFingerUpdate(finger);
    up_ = std::nullopt;
    down_ = current_;
}

void MapUserInput::OnFingerUpdate(const Finger& finger) {
    auto ground = camera_.MainCamera().ScreenToGround(finger.position);
    ground_ = {ground.x, ground.z};
    current_ = hexLayout.PixelToHex(ground).HexRound();
}

void MapUserInput::OnFingerUp(const Finger& finger) {
    OnFingerUpdate(finger);
    up_ = current_;
    down_ = std::nullopt;
}

}  // namespace mapwright
