#include "engine/device/Input.h"

#include <algorithm>

namespace mapwright {
namespace {

constexpr int wheelFingers[] = {-2, -3};

}  // namespace

void Input::Press(int id, Vec2 point) { reports_.push_back({Report::Down, id, point}); }
void Input::Move(int id, Vec2 point) { reports_.push_back({Report::Move, id, point}); }
void Input::Release(int id) { reports_.push_back({Report::Up, id, {}}); }

// A tap that hasn't been passed on yet is cancelled at once.
void Input::Cancel(int id) {
    auto* finger = Find(id);
    if (!finger || !finger->tap) return reports_.push_back({Report::Cancel, id, {}});
    finger->tap = false;
    finger->cancelled = true;
}

void Input::CancelAll() {
    for (auto& finger : fingers_) Cancel(finger.id);
}

void Input::Wheel(Vec2 point, float notches) {
    wheelPoint_ = point;
    wheelNotches_ += notches;
}

void Input::PressBack() {
    keys_.push_back([this] { BackPressed.Raise(); });
}

void Input::PressKey(std::string_view name) {
    keys_.push_back([this, name = std::string(name)] { KeyPressed.Raise(name); });
}

void Input::Type(std::string_view characters) {
    keys_.push_back([this, characters = std::string(characters)] { TextTyped.Raise(characters); });
}

const Finger* Input::Find(int id) const {
    auto found = std::ranges::find(fingers_, id, &Finger::id);
    return found == fingers_.end() ? nullptr : &*found;
}

float Input::PinchRatio() const {
    if (fingers_.size() < 2) return 1;
    const float before = (fingers_[0].previous - fingers_[1].previous).Length();
    const float now = (fingers_[0].position - fingers_[1].position).Length();
    return before > 0 && now > 0 ? before / now : 1;
}

// Handles all reports of the step first, so that `Fingers` is up to date before any event is raised.
void Input::Step(float seconds, Receiver& receiver, int stepsLeft) {
    const auto heldBack = HoldBack(stepsLeft);
    StepWheel(seconds, receiver);
    const auto [down, up] = TakeReports(seconds);
    reports_.insert(reports_.end(), heldBack.begin(), heldBack.end());
    for (auto& press : std::exchange(keys_, {})) press();
    // Handlers may read the list of fingers but not change it. New fingers go down before any finger moves, so that it
    // is known by then which of them the interface holds.
    for (auto& finger : fingers_) {
        if (!std::ranges::count(down, finger.id)) continue;
        // A quick finger may already have moved within this step, but what counts is the point where it went down.
        const Vec2 now = std::exchange(finger.position, finger.start);
        receiver.FingerDown(finger);
        FingerDown.Raise(finger);
        finger.position = now;
    }
    for (auto& finger : fingers_) {
        const bool wasOverInterface = finger.overInterface;
        receiver.FingerMoved(finger);
        if (wasOverInterface && !finger.overInterface) {
            auto atStart = finger;
            atStart.position = atStart.previous = atStart.start;
            atStart.farthest = 0;
            FingerDown.Raise(atStart);
        }
        FingerUpdate.Raise(finger);
    }
    for (int id : up) {
        const auto finger = *Find(id);
        receiver.FingerUp(finger);
        FingerUp.Raise(finger);
        std::erase_if(fingers_, [&](auto& other) { return other.id == id; });
    }
}

std::vector<Input::Report> Input::HoldBack(int stepsLeft) {
    const auto share = reports_.end() - std::ssize(reports_) * (stepsLeft - 1) / stepsLeft;
    std::vector<Report> heldBack(share, reports_.end());
    reports_.erase(share, reports_.end());
    return heldBack;
}

// Once a finger has gone up in a step, new fingers wait for the next step, so that quick taps aren't mistaken for two
// fingers.
Input::Changes Input::TakeReports(float seconds) {
    Changes changes;
    std::vector<Report> later;
    for (auto& finger : fingers_) {
        finger.previous = finger.position;
        finger.seconds += seconds;
    }
    for (auto& report : std::exchange(reports_, {})) {
        auto* finger = Find(report.id);
        const bool isNext = report.kind == Report::Down && !changes.up.empty();
        if (isNext || std::ranges::count(changes.up, report.id) || std::ranges::count(later, report.id, &Report::id)) {
            later.push_back(report);
        } else if (!finger) {
            if (report.kind != Report::Down) continue;
            fingers_.push_back({report.id, report.point, report.point, report.point});
            changes.down.push_back(report.id);
        } else if (report.kind == Report::Move) {
            finger->position = report.point;
            finger->farthest = std::max(finger->farthest, finger->Way().Length());
        } else if (report.kind != Report::Down) {
            finger->cancelled = report.kind == Report::Cancel;
            finger->tap = !finger->cancelled && finger->farthest <= settings.tapDistance &&
                          finger->seconds <= settings.tapSeconds;
            changes.up.push_back(report.id);
        }
    }
    reports_.insert(reports_.begin(), later.begin(), later.end());
    if (!fingers_.empty()) pointer_ = fingers_.back().position;
    return changes;
}

// Turns the wheel into two fingers around the pointer. They stay still for one step, so that a map can take hold of
// them, and then follow the wheel until it rests. They start close together and move briefly first, so that they count
// as scrolling, not as taps on what lies there.
void Input::StepWheel(float seconds, Receiver& receiver) {
    constexpr float startSpread = 40, notchFactor = 1.15f, restSeconds = 0.15f;
    const float notches = std::exchange(wheelNotches_, 0);
    const bool held = wheelSpread_ > 0;
    if (notches == 0 && !held) return;
    if (!held && receiver.Scroll(wheelPoint_, notches)) return;
    wheelQuiet_ = notches == 0 ? wheelQuiet_ + seconds : 0;
    if (!held) wheelSpread_ = startSpread;
    const float side = wheelSpread_ / 2;
    for (int i : {0, 1}) {
        const Vec2 point = wheelPoint_ + Vec2{i ? side : -side, 0};
        if (!held) {
            Press(wheelFingers[i], point);
            Move(wheelFingers[i], point + Vec2{3 * settings.tapDistance, 0});
            Move(wheelFingers[i], point);
        }
        if (wheelQuiet_ >= restSeconds) Cancel(wheelFingers[i]);
    }
    if (wheelQuiet_ >= restSeconds) {
        wheelSpread_ = 0;
        return;
    }
    if (!held) {
        wheelNotches_ = notches;  // moves the fingers in the next step
        return;
    }
    wheelSpread_ *= std::pow(notchFactor, notches);
    for (int i : {0, 1}) Move(wheelFingers[i], wheelPoint_ + Vec2{i ? wheelSpread_ / 2 : -wheelSpread_ / 2, 0});
}

}  // namespace mapwright
