#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/flow/Flow.h"
#include "engine/math/Geometry.h"

namespace mapwright {

// One finger on the screen. Positions are in interface points from the lower left corner, y up.
struct Finger {
    int id = 0;
    Vec2 start, previous, position;
    float seconds = 0;           // since it went down
    float farthest = 0;          // the greatest distance from its start so far
    bool overInterface = false;  // it is meant for an interface node that catches touches
    bool tap = false;            // set when it goes up, if the touch was short and hardly moved
    bool cancelled = false;      // the system cancelled the touch
    Vec2 Way() const { return position - start; }
};

// Whether two taps were meant for the same place: a thumb's repeated taps scatter this far, and other buttons are
// farther away.
inline bool IsOnePlaceForThumbs(Vec2 a, Vec2 b) { return (a - b).Length() < 110; }

// Collects input from devices and passes it on at the start of the next step. The mouse acts as a finger. Its wheel
// scrolls what lies under the pointer or, if nothing there scrolls, acts as two fingers that move apart or together.
class Input {
public:
    struct Settings {
        float tapDistance = 30, tapSeconds = 0.6f;
    } settings;

    // Devices and tests call these.
    void Press(int id, Vec2 point);
    void Move(int id, Vec2 point);
    void Release(int id);
    void Cancel(int id);
    void CancelAll();
    void Wheel(Vec2 point, float notches);
    void PressBack();
    void PressKey(std::string_view key);  // "Return", "Backspace", "F1"
    void Type(std::string_view characters);

    // All fingers that are down. New ones are included even before the first event of a step is raised.
    const std::vector<Finger>& Fingers() const { return fingers_; }
    int FingerCount() const { return static_cast<int>(fingers_.size()); }
    const Finger* Find(int id) const;
    // Where the latest finger is or was; far off the screen until one lands.
    Vec2 Pointer() const { return pointer_; }

    // The distance between the first two fingers before this step, divided by their current distance: above 1 if they
    // came closer. With fewer than two fingers, it is 1.
    float PinchRatio() const;

    // Raised for fingers over the interface too, after the interface has handled them. A finger that is down gets an
    // update in every step, moved or not. If the interface lets go of a finger, `FingerDown` is raised for it again, at
    // the point where it went down.
    Event<const Finger&> FingerDown, FingerUpdate, FingerUp;
    Event<> BackPressed;
    Event<std::string_view> KeyPressed, TextTyped;

    // The interface, which handles a finger before the events above are raised for it.
    class Receiver {
    public:
        virtual ~Receiver() = default;
        virtual void FingerDown(Finger& finger) = 0;
        virtual void FingerMoved(Finger& finger) = 0;  // may let go of the finger by clearing `overInterface`
        virtual void FingerUp(const Finger& finger) = 0;
        virtual bool Scroll(Vec2 point, float notches) = 0;  // false if nothing there scrolls
    };
    // After a long frame, several steps follow at once. Each passes on its share of the input, so that a quick finger
    // keeps its speed.
    void Step(float seconds, Receiver& receiver, int stepsLeft = 1);

private:
    struct Report {
        enum Kind { Down, Move, Up, Cancel } kind;
        int id;
        Vec2 point;
    };
    // The ids of the fingers that go down and up in a step.
    struct Changes {
        std::vector<int> down, up;
    };

    void StepWheel(float seconds, Receiver& receiver);
    std::vector<Report> HoldBack(int stepsLeft);
    Changes TakeReports(float seconds);
    Finger* Find(int id) { return const_cast<Finger*>(std::as_const(*this).Find(id)); }

    std::vector<Report> reports_;
    std::vector<Finger> fingers_;
    std::vector<std::function<void()>> keys_;
    Vec2 pointer_{-1e4f, -1e4f}, wheelPoint_;
    float wheelNotches_ = 0, wheelSpread_ = 0, wheelQuiet_ = 0;
};

enum class TouchKind { Press, Release, Enter, Leave, Click, DragBegin, Drag, DragEnd };

// A finger's event, as a component receives it.
struct TouchEvent {
    TouchKind kind;
    const Finger& finger;
    class Node* under;  // the topmost node below the finger, except the one being dragged
};

}  // namespace mapwright
