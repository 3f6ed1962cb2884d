#include "world/connections/MapUserInput.h"

#include "world/connections/DragCamera.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {

void MapUserInput::OnFingerDown(const Finger& finger) {
    OnFingerUpdate(finger);
    up_ = std::nullopt;
    down_ = current_;
}

void MapUserInput::OnFingerUpdate(const Finger& finger) {
    finger_ = AimOf(finger);
    auto ground = camera_.MainCamera().ScreenToGround(finger_);
    ground_ = {ground.x, ground.z};
    current_ = HexAt(finger_);
}

void MapUserInput::OnFingerUp(const Finger& finger) {
    OnFingerUpdate(finger);
    up_ = current_;
    down_ = std::nullopt;
}

Hex MapUserInput::HexAt(Vec2 screenPoint) const {
    return hexLayout.PixelToHex(camera_.MainCamera().ScreenToGround(screenPoint)).HexRound();
}

Hex MapUserInput::HexAbove(float tooLow) const { return HexAt(finger_ + Vec2{0, tooLow}); }

bool MapUserInput::IsPriceHidden(Hex hex) const {
    return closedPopup &&
           closedPopupPlace.Contains(camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point);
}

std::optional<Hex> MapUserInput::FindBeside(const std::function<bool(Hex)>& isMeant) const {
    constexpr float reach = 40;
    std::optional<Hex> nearest;
    float shortest = 0;
    for (Hex hex : current_.Neighbours()) {
        const Vec2 way = camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point - finger_;
        const float length = way.Length();
        if ((nearest && length >= shortest) || HexAt(finger_ + way * std::min(reach / length, 1.f)) != hex) continue;
        if (!isMeant(hex)) continue;
        nearest = hex;
        shortest = length;
    }
    return nearest;
}

}  // namespace mapwright
