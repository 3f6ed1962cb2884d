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

Hex MapUserInput::HexAbove() const {
    constexpr float tooLow = 38;
    return HexAt(finger_ + Vec2{0, tooLow});
}

Vec2 MapUserInput::PointOnLabel(Hex hex, Vec2 place) const {
    constexpr float usualWidth = 185;  // of a hex, at which labels have their own size
    const auto pointOf = [this](Hex each) {
        return camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(each)).point;
    };
    const Vec2 middle = pointOf(hex);
    return middle + place * ((pointOf({hex.q + 1, hex.r}) - middle).Length() / usualWidth);
}

float MapUserInput::DistanceToLabel(Hex hex, Rect place) const {
    constexpr float tooLow = 19;
    const Vec2 low = PointOnLabel(hex, {place.x, place.y}),
               high = PointOnLabel(hex, {place.x + place.width, place.y + place.height});
    const Vec2 aim = finger_ + Vec2{0, tooLow};
    return (aim - Vec2{std::clamp(aim.x, low.x, high.x), std::clamp(aim.y, low.y, high.y)}).Length();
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
