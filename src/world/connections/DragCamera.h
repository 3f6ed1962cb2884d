#pragma once
#include <span>

#include "engine/device/Input.h"
#include "engine/flow/Flow.h"
#include "engine/flow/Tween.h"
#include "engine/math/Camera.h"
#include "world/map/HexLayout.h"
#include "world/map/MapSectors.h"

namespace mapwright {

// The map's camera. Fingers drag and pinch it, guides and features move it, and normally it stays over the land.
class DragCamera {
public:
    struct SizeRange {
        float min = 5, max = 15;
    };

    DragCamera(const Map& map, MapSectors& sectors, Input& input);

    const Camera& MainCamera() const { return camera_; }
    float OrthographicSize() const { return camera_.size; }
    float BaseOrthographicSize() const { return range_.max * 0.6f; }  // the default, with which a level begins
    SizeRange CameraSizeSettings() const { return range_; }
    bool IsFar() const { return camera_.size >= 0.85f * range_.max; }  // the map then shows less, to stay readable
    void SetNearFarOrthographicSize(SizeRange range) { range_ = range; }
    // The size at which this screen shows all that a 16:9 phone does at `size`.
    float SizeForScreen(float size) const { return size * Length(camera_.screen); }
    void SetScreen(Vec2 size);
    void SetCameraEnabled(bool isEnabled) { camera_.isOn = isEnabled; }

    // Whether the player can drag the camera. The moves below say whether they depend on this too.
    bool IsCameraMoveAvailable() const { return isMoveAvailable_; }
    void SetMoveCamera(bool isEnabled);
    // Whether the camera is kept over the land and within its size range.
    void SetClampEnabled(bool isEnabled) { isClampEnabled_ = isEnabled; }
    void SetIsCameraLocked(bool isLocked);

    // Lets all fingers on the map drag and pinch the camera until they are lifted. Then it glides to a stop, unless
    // there were two fingers, another one lands anywhere, or the camera is locked or moved by something else. A drag
    // stops a flight that isn't forced.
    void StartDrag() { isDragged_ = isMoveAvailable_; }
    void StopDrag() { isDragged_ = false; }
    // Whether the map moves under the player's eyes, after a flick or a tap on a sign.
    bool IsMoving() const { return movingSteps_ > 1; }  // a single step is a jump

    // Call this once per frame, after everything that moves has moved.
    void Tick();

    void SetCameraSize(float size);
    float TryClampSize(float size) const;
    // The size at which all these places are visible, with some room around them.
    float CalculateSizeForBoundVisibility(std::span<const Vec3> places, float padding) const;
    Event<float> OnCameraScale;  // with the size that was asked for

    // Where the camera must be to look at the place.
    Vec3 CalculateCameraMovePosition(Vec3 place) const { return place + CameraOffset(camera_.size); }
    // Moving to a Hex outside the map only logs an error. A FractionalHex may lie anywhere.
    void MoveCameraToHex(Hex hex);            // even while the camera may not be moved
    void MoveCameraToHex(FractionalHex hex);  // only while it may be moved

    // Moves the camera by `part` of the way, even while it may not be moved. Returns the square of the distance left.
    float PullTowards(Hex hex, float part);

    // Like MoveCameraToHex, but gliding. Nothing happens while the camera may not be moved.
    Tween MoveCameraToHexTween(Hex hex, float seconds);
    Tween MoveCameraToHexTween(FractionalHex hex, float seconds);
    // If a hex is given, it stays in the middle.
    Tween SetCameraSizeTween(float size, float seconds, std::optional<FractionalHex> hex = {});
    // These moves take one second and work even while the camera may not be moved. They may get as close to the edge of
    // the land as is otherwise only possible when fully zoomed in.
    Tween ForceMoveCameraToHexTween(Hex hex);
    Tween ForceMoveCameraToHexTween(FractionalHex hex);
    Tween ForceMoveAndScaleCameraToHexBySpeed(Hex hex, float size);
    // Zooms in on the hex from far above, at the start of a level.
    Flow<> StartLevelEnterAnimation(FractionalHex hex);

private:
    static float Length(Vec2 screen);
    struct Bounds {
        Vec2 min, max;
        bool Contains(Vec3 position) const;
    };
    Bounds BoundsAt(float size) const;
    Vec3 ClampPosition(Vec3 position) const;
    void MapRebuild();
    Vec3 CameraOffset(float size) const;
    bool ExpectOnMap(Hex hex) const;
    void LookAt(FractionalHex hex);
    Tween ForceMove(FractionalHex hex, float size);
    void ApplySize(float size);
    void Drag();
    void KeepLandInSight();
    void CountMovingSteps();

    const Map& map_;
    const Input& input_;
    Camera camera_;
    SizeRange range_;
    Vec2 landMin_{1e9f, 1e9f}, landMax_{-1e9f, -1e9f};
    Vec2 glide_;  // ground units per frame
    Vec3 seenPosition_;
    int movingSteps_ = 0;
    Tween flight_;
    bool isDragged_ = false;
    bool isMoveAvailable_ = true;
    bool isClampEnabled_ = true;
    bool isClampOverride_ = false;  // a forced move may go beyond the usual limits, up to those of the nearest view
    Scope scope_;
};

}  // namespace mapwright
