#pragma once
#include <functional>
#include <optional>

#include "engine/device/Input.h"
#include "world/map/HexLayout.h"

namespace mapwright {

struct Building;
class DragCamera;

// Where on the map the finger is, and where a guide wants it to be.
class MapUserInput {
public:
    explicit MapUserInput(const DragCamera& camera) : camera_(camera) {}

    Hex CurrentHex() const { return current_; }           // at the latest event
    std::optional<Hex> DownHex() const { return down_; }  // while a finger is down
    std::optional<Hex> UpHex() const { return up_; }      // where it was lifted, until the next one goes down
    Vec2 GroundPoint() const { return ground_; }

    // The hex a little above the finger: fingers mostly land below what they are meant for.
    Hex HexAbove() const;
    // Returns the nearest neighbour of the finger's hex that the finger may be meant for.
    std::optional<Hex> FindBeside(const std::function<bool(Hex)>& isMeant) const;
    // Whether the camera is so far away that building labels show only their arrows.
    bool AreLabelsFar() const;
    // Converts a point on a hex's label, relative to the middle of the hex, to a point on the screen. Labels grow and
    // shrink with the map.
    Vec2 PointOnLabel(Hex hex, Vec2 place) const;
    // How far the finger is from an area of the label. A finger that is only a little too low counts as on it.
    float DistanceToLabel(Hex hex, Rect place) const;

    static constexpr Hex nowhere{1'000'000, 1'000'000};  // to allow no finger at all
    // Lets a finger go down and up only where a guide or a hint says. Pass nothing to lift the restriction.
    void SetAllowedInput(std::optional<Hex> onlyAllowedUpInput, std::optional<Hex> onlyAllowedDownInput) {
        allowedUp_ = onlyAllowedUpInput;
        allowedDown_ = onlyAllowedDownInput;
    }
    std::optional<Hex> AllowedDownHex() const { return allowedDown_; }
    std::optional<Hex> AllowedUpHex() const { return allowedUp_; }
    // Whether a finger that lands now only catches the moving map. In a lesson it is meant for the lesson's hex.
    bool CatchesMap() const;
    bool IsDownAllowed() const { return !allowedDown_ || allowedDown_ == down_; }
    bool IsUpAllowed(Hex hex) const { return !allowedUp_ || allowedUp_ == hex; }

    // The building whose popup the current finger has closed. The finger was meant for that, so it breaks no line.
    const Building* closedPopup = nullptr;
    Rect closedPopupPlace;      // on the screen
    bool areLinesHeld = false;  // a lesson asks for taps where lines may lie
    bool MayBreakLine() const { return !closedPopup && !areLinesHeld; }

    void OnFingerDown(const Finger& finger);
    void OnFingerUpdate(const Finger& finger);
    void OnFingerUp(const Finger& finger);

private:
    Hex HexAt(Vec2 screenPoint) const;
    bool IsBeside(Hex hex) const;  // or on it
    void TakeForAllowed(std::optional<Hex> allowed);

    const DragCamera& camera_;
    Vec2 finger_;
    Hex current_;
    Vec2 ground_;
    std::optional<Hex> down_, up_, allowedDown_, allowedUp_;
};

}  // namespace mapwright
