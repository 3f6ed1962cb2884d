#pragma once
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

class SecondTaps;

// A hand on the screen. It is removed when this object is destroyed.
class [[nodiscard]] Hand {
public:
    Hand() = default;
    explicit Hand(Node& view) : view_(view) {}
    Hand(Hand&& other) noexcept : view_(other.Release()) {}
    Hand& operator=(Hand&& other) noexcept;
    ~Hand();

    Node* View() const { return view_.Get(); }  // its pivot is the fingertip; null once it is gone
    // Lets go of the hand: it then stays until its parent is removed or, with `destroyOnTap`, until the next touch.
    Handle<Node> Release() { return std::exchange(view_, nullptr); }

private:
    Handle<Node> view_;
};

struct HandOptions {
    bool destroyOnTap = false;  // the next finger that comes down anywhere removes it, except in a double tap
    bool isMirrored = false;    // a left hand
};

// Hands that show the player what to do. They catch no touches, and lie above windows and the blackout, except a hand
// on a hex and one that `CreateTapHand` puts into another parent. Points are those of the stage.
//
//     auto hand = hands.ShowTapHandOnScreen(button.node);
//     auto hand = hands.ShowTapHandOnScreen([&] { return hands.PointOf(hex); }, {.isMirrored = true});
//     hands.ShowDragHand(from, to, {.destroyOnTap = true}).Release();
class HandHintService {
public:
    HandHintService(UiHierarchyProvider& interface, const DragCamera& camera, Input& input,
                    const SecondTaps& secondTaps)
        : interface_(interface), camera_(camera), input_(input), secondTaps_(secondTaps) {}

    Hand ShowTapHandOnHex(FractionalHex hex, HandOptions options = {});
    Hand ShowTapHandOnScreen(Vec2 point, HandOptions options = {});
    // The hand follows the node's middle, and stays where it is when the node is removed.
    Hand ShowTapHandOnScreen(const Node& target, HandOptions options = {});
    Hand ShowTapHandOnScreen(std::function<Vec2()> point, HandOptions options = {});  // asked in every frame

    Hand ShowDragHand(Vec2 origin, Vec2 target, HandOptions options = {});
    Hand ShowDragHand(std::function<Vec2()> origin, std::function<Vec2()> target, HandOptions options = {});
    Hand ShowConnectionHand(FractionalHex from, FractionalHex to, HandOptions options = {});
    Hand ShowScaleUpHand(HandOptions options = {});  // two fingers spread in the middle of the screen

    // The hand taps in the middle of the parent; the caller may move it elsewhere.
    Hand CreateTapHand(Node& parent, HandOptions options = {});
    void ScheduleDestructionOnTap(Node& hint);

    Vec2 PointOf(FractionalHex hex) const;

private:
    Hand Build(std::string_view layout, Node& parent, HandOptions options);

    UiHierarchyProvider& interface_;
    const DragCamera& camera_;
    Input& input_;
    const SecondTaps& secondTaps_;
};

}  // namespace mapwright
