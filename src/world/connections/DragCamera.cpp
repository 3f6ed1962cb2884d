#include "world/connections/DragCamera.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "world/connections/IMapInputHandler.h"

namespace mapwright {

namespace {

// How far the view may go beyond the middle of the outermost hexes on each side of the land. As the camera is tilted,
// the view goes farther than this at the top and bottom, above all when zoomed out.
constexpr Vec2 offsetMin{-2, -5}, offsetMax{2, 5};
constexpr float glideDecay = 0.9f;     // the part of the speed that is left after each frame
constexpr float slowestGlide = 4e-3f;  // per frame: less is invisible, and signs wait until the map stands still
constexpr float newestStep = 0.5f;     // the last step's weight in the speed: a step may contain no movement or two
constexpr float startAnimationDuration = 1.6f;

float Clamp(float value, float one, float other) {
    // If the view is wider than the land, the two limits are swapped.
    return std::clamp(value, std::min(one, other), std::max(one, other));
}

}  // namespace

DragCamera::DragCamera(const Map& map, MapSectors& sectors, Input& input) : map_(map), input_(input) {
    camera_.pitch = 51.26f;  // shows the ground at 78 % of its depth
    ApplySize(BaseOrthographicSize());
    MapRebuild();
    scope_.Add(sectors.AllowOpenStateReinitialized.Connect([this] { MapRebuild(); }));
    scope_.Add(input.FingerDown.Connect([this](const Finger&) { glide_ = {}; }));
}

// How long the screen is compared with that of a 16:9 phone; at least 1.
float DragCamera::Length(Vec2 screen) { return std::max(1.f, screen.y * 9 / (screen.x * 16)); }

// A longer phone shows the same width of the map as a 16:9 one, and more above and below.
void DragCamera::SetScreen(Vec2 size) {
    const float growth = Length(size) / Length(camera_.screen);
    const Vec3 lookedAt = camera_.position - CameraOffset(camera_.size);
    camera_.screen = size;
    range_ = {range_.min * growth, range_.max * growth};
    camera_.size *= growth;
    camera_.position = lookedAt + CameraOffset(camera_.size);
}

void DragCamera::SetMoveCamera(bool isEnabled) {
    isMoveAvailable_ = isEnabled;
    if (!isEnabled) glide_ = {};
}

void DragCamera::SetIsCameraLocked(bool isLocked) {
    SetMoveCamera(!isLocked);
    SetClampEnabled(!isLocked);
}

void DragCamera::MapRebuild() {
    for (auto& tile : map_.Tiles()) {
        auto place = hexLayout.HexToPixel(tile.hex);
        landMin_ = {std::min(landMin_.x, place.x), std::min(landMin_.y, place.y)};
        landMax_ = {std::max(landMax_.x, place.x), std::max(landMax_.y, place.y)};
    }
}

void DragCamera::Tick() {
    if (isMoveAvailable_) Drag();
    if (isClampEnabled_) {
        auto bounds = BoundsAt(camera_.size);
        isClampOverride_ = isClampOverride_ && !bounds.Contains(camera_.position);
        camera_.position = ClampPosition(camera_.position);
        KeepLandInSight();
    }
    CountMovingSteps();
}

void DragCamera::CountMovingSteps() {
    constexpr float creeping = 480 * Loop::stepSeconds;  // points per step: what moves more slowly can be aimed at
    const float moved = camera_.Flattened(camera_.position - seenPosition_).Length() * camera_.PointsPerUnit();
    movingSteps_ = moved > creeping ? movingSteps_ + 1 : 0;
    seenPosition_ = camera_.position;
}

// Many maps have only sea in their corners, where nothing would help the player find the land again.
void DragCamera::KeepLandInSight() {
    const Vec3 middle = camera_.position - CameraOffset(camera_.size);
    if (map_.Tiles().empty() || map_.Find(hexLayout.PixelToHex(middle).HexRound())) return;
    const auto wayFrom = [&](const HexTile& tile) { return middle - hexLayout.HexToPixel3(tile.hex); };
    const auto lengthFrom = [&](const HexTile& tile) { return camera_.Flattened(wayFrom(tile)).Length(); };
    const auto& nearest = *std::ranges::min_element(map_.Tiles(), {}, lengthFrom);
    const float farthest = 0.8f * camera_.size * camera_.screen.x / camera_.screen.y, length = lengthFrom(nearest);
    if (length > farthest) camera_.position += wayFrom(nearest) * (farthest / length - 1);
}

// Moves the camera so that the same ground stays under the fingers.
void DragCamera::Drag() {
    if (isDragged_ && input_.FingerCount() > 0) {
        if (std::ranges::any_of(input_.Fingers(), HasLeft)) flight_.Stop();
        Vec2 before, now;
        for (auto& finger : input_.Fingers()) {
            before += finger.previous / static_cast<float>(input_.FingerCount());
            now += finger.position / static_cast<float>(input_.FingerCount());
        }
        auto held = camera_.ScreenToGround(before);
        if (float ratio = input_.PinchRatio(); ratio != 1)
            SetCameraSize(std::clamp(camera_.size * ratio, range_.min, range_.max));
        const auto moved = held - camera_.ScreenToGround(now);
        camera_.position += moved;
        // A pinch never flings the camera, even if a thumb rests and only the other finger moves.
        glide_ = input_.FingerCount() > 1 ? Vec2() : Lerp(glide_, {moved.x, moved.z}, newestStep);
    } else {
        glide_ = glide_.Length() > slowestGlide ? glide_ * glideDecay : Vec2();
        camera_.position += {glide_.x, 0, glide_.y};
    }
}

float DragCamera::TryClampSize(float size) const {
    return isClampEnabled_ ? std::clamp(size, range_.min, range_.max) : size;
}

void DragCamera::SetCameraSize(float size) {
    ApplySize(TryClampSize(size));
    OnCameraScale.Raise(size);
}

// The higher the camera, the more it sees: its height follows its size.
void DragCamera::ApplySize(float size) {
    camera_.size = size;
    camera_.position.y = camera_.Sine() * size;
}

float DragCamera::CalculateSizeForBoundVisibility(std::span<const Vec3> places, float padding) const {
    if (places.empty()) return camera_.size;
    auto [left, right] = std::ranges::minmax(places, {}, &Vec3::x);
    auto [front, back] = std::ranges::minmax(places, {}, &Vec3::z);
    float width = (right.x - left.x) * camera_.screen.y / camera_.screen.x;
    float height = (back.z - front.z) * camera_.Sine();
    return std::max(width, height) / 2 + padding;
}

// How far the camera is from the place that it looks at.
Vec3 DragCamera::CameraOffset(float size) const { return {0, camera_.Sine() * size, -camera_.Cosine() * size}; }

bool DragCamera::ExpectOnMap(Hex hex) const {
    if (map_.Find(hex)) return true;
    Log::Error("DragCamera", "Hex not find {}, {}", hex.q, hex.r);
    return false;
}

void DragCamera::LookAt(FractionalHex hex) {
    glide_ = {};
    camera_.position = CalculateCameraMovePosition(hexLayout.HexToPixel3(hex));
}

void DragCamera::MoveCameraToHex(Hex hex) {
    if (ExpectOnMap(hex)) LookAt(hex);
}

void DragCamera::MoveCameraToHex(FractionalHex hex) {
    if (isMoveAvailable_) LookAt(hex);
}

Tween DragCamera::MoveCameraToHexTween(Hex hex, float seconds) {
    return ExpectOnMap(hex) ? MoveCameraToHexTween(FractionalHex(hex), seconds) : Tween();
}

float DragCamera::PullTowards(Hex hex, float part) {
    glide_ = {};
    const auto target = CalculateCameraMovePosition(hexLayout.HexToPixel3(hex));
    camera_.position = Lerp(camera_.position, target, part);
    return (target - camera_.position).SquaredLength();
}

Tween DragCamera::MoveCameraToHexTween(FractionalHex hex, float seconds) {
    if (!isMoveAvailable_) return {};
    glide_ = {};
    const auto target = CalculateCameraMovePosition(hexLayout.HexToPixel3(hex));
    return flight_ = Animate(scope_, camera_.position, target, seconds);
}

Tween DragCamera::SetCameraSizeTween(float size, float seconds, std::optional<FractionalHex> hex) {
    auto apply = [this, hex](float newSize) {
        SetCameraSize(newSize);
        if (hex) MoveCameraToHex(*hex);
    };
    size = TryClampSize(size);
    return size == camera_.size ? Tween() : Animate(scope_, apply, camera_.size, size, seconds);
}

Tween DragCamera::ForceMoveCameraToHexTween(Hex hex) {
    return ExpectOnMap(hex) ? ForceMove(hex, camera_.size) : Tween();
}
Tween DragCamera::ForceMoveCameraToHexTween(FractionalHex hex) { return ForceMove(hex, camera_.size); }
Tween DragCamera::ForceMoveAndScaleCameraToHexBySpeed(Hex hex, float size) {
    return ExpectOnMap(hex) ? ForceMove(hex, TryClampSize(size)) : Tween();
}

Tween DragCamera::ForceMove(FractionalHex hex, float size) {
    glide_ = {};
    auto from = camera_.position - CameraOffset(camera_.size), to = hexLayout.HexToPixel3(hex);
    if (from == to && size == camera_.size) return {};
    isClampOverride_ = true;
    float startSize = camera_.size;
    auto apply = [=, this](float part) {
        if (size != startSize) SetCameraSize(Lerp(startSize, size, part));
        camera_.position = Lerp(from, to, part) + CameraOffset(camera_.size);
    };
    return Animate(scope_, apply, 0, 1, 1, {.ease = Ease::OutCirc});
}

Flow<> DragCamera::StartLevelEnterAnimation(FractionalHex hex) {
    isClampEnabled_ = false;
    auto apply = [this, hex](float size) {
        ApplySize(size);
        MoveCameraToHex(hex);
    };
    co_await Animate(scope_, apply, range_.max, BaseOrthographicSize(), startAnimationDuration);
    isClampEnabled_ = true;
}

bool DragCamera::Bounds::Contains(Vec3 position) const {
    return position.x >= min.x && position.x <= max.x && position.z >= min.y && position.z <= max.y;
}

// The positions in which the camera shows only the land and its shore.
DragCamera::Bounds DragCamera::BoundsAt(float size) const {
    Vec2 extent{size * camera_.screen.x / camera_.screen.y, size};
    Vec2 backwards{0, camera_.position.y * camera_.Cosine() / camera_.Sine()};
    return {landMin_ + extent - backwards + offsetMin, landMax_ - extent - backwards + offsetMax};
}

Vec3 DragCamera::ClampPosition(Vec3 position) const {
    auto bounds = BoundsAt(camera_.size);
    if (isClampOverride_) {
        auto nearest = BoundsAt(range_.min);
        if (position.x < bounds.min.x) bounds.min.x = nearest.min.x;
        if (position.x > bounds.max.x) bounds.max.x = nearest.max.x;
        if (position.z < bounds.min.y) bounds.min.y = nearest.min.y;
        if (position.z > bounds.max.y) bounds.max.y = nearest.max.y;
    }
    return {Clamp(position.x, bounds.min.x, bounds.max.x), position.y, Clamp(position.z, bounds.min.y, bounds.max.y)};
}

}  // namespace mapwright
