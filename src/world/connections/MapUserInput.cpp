#include "world/connections/MapUserInput.h"

#include "world/connections/DragCamera.h"
#include "world/connections/FingerErrors.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {

void MapUserInput::OnFingerDown(const Finger& finger) {
    OnFingerUpdate(finger);
    TakeForAllowed(allowedDown_);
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
    TakeForAllowed(allowedUp_);
    up_ = current_;
    down_ = std::nullopt;
}

// If a guide points to a hex, a finger that lands just beside it is meant for it.
void MapUserInput::TakeForAllowed(std::optional<Hex> allowed) {
    if (allowed && IsBeside(*allowed)) current_ = *allowed;
}

bool MapUserInput::IsBeside(Hex hex) const {
    const Vec2 way = camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point - finger_;
    return HexAt(finger_ + way * std::min(FingerErrors::besideBuilding / way.Length(), 1.f)) == hex;
}

Hex MapUserInput::HexAt(Vec2 screenPoint) const {
    return hexLayout.PixelToHex(camera_.MainCamera().ScreenToGround(screenPoint)).HexRound();
}

Hex MapUserInput::HexAbove() const { return HexAt(finger_ + Vec2{0, FingerErrors::farBelow}); }

bool MapUserInput::CatchesMap() const { return camera_.IsMoving() && !allowedDown_ && !allowedUp_; }

bool MapUserInput::AreLabelsFar() const { return camera_.IsFar(); }

Vec2 MapUserInput::PointOnLabel(Hex hex, Vec2 place) const {
    return camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point +
           place * (camera_.BaseOrthographicSize() / camera_.OrthographicSize());
}

float MapUserInput::DistanceToLabel(Hex hex, Rect place) const {
    const Vec2 low = PointOnLabel(hex, {place.x, place.y}),
               high = PointOnLabel(hex, {place.x + place.width, place.y + place.height});
    const auto wayFrom = [&](Vec2 point) {
        return point - Vec2{std::clamp(point.x, low.x, high.x), std::clamp(point.y, low.y, high.y)};
    };
    return wayFrom(finger_) == Vec2() ? 0 : wayFrom(finger_ + Vec2{0, FingerErrors::below}).Length();
}

std::optional<Hex> MapUserInput::FindBeside(const std::function<bool(Hex)>& isMeant) const {
    std::optional<Hex> nearest;
    float shortest = 0;
    for (Hex hex : current_.Neighbours()) {
        const float length = (camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point - finger_).Length();
        if ((nearest && length >= shortest) || !IsBeside(hex) || !isMeant(hex)) continue;
        nearest = hex;
        shortest = length;
    }
    return nearest;
}

}  // namespace mapwright
