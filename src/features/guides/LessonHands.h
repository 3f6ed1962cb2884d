#pragma once
#include <optional>

#include "features/guides/GuideHand.h"
#include "features/guides/LessonServices.h"
#include "shell/ui/HandHintService.h"

namespace mapwright {

struct TapHandOptions {
    Handle<Node> at;  // where the hand points, if not at the target
    bool isMirrored = false;
    float zRotation = 0;
    bool isFlipped = false;  // upside down, before it is turned
};

// The hands with which a lesson shows the player what to do. A hand stays as long as the object that the call returns.
class LessonHands {
public:
    explicit LessonHands(const LessonServices& services) : services_(services) {}

    Hand ShowTapHand(Handle<Node> target, const TapHandOptions& options = {});
    Hand ShowTapHand(Hex hex);
    Hand ShowTapHandOnHex(Hex hex);  // under popups and windows
    Hand ShowTapHandOnLine(Hex crossed);
    Hand ConnectHand(std::function<Vec2()> from, std::function<Vec2()> to, float seconds, Ease ease);
    // These two pause between their strokes.
    Hand ShowConnectionHand(Hex from, Hex to);
    Hand ShowDragHand(Handle<Node> from, Handle<Node> to);
    Hand ShowScaleUpHand();
    std::optional<GuideHand> ShownHand() const;  // the latest

private:
    struct Pointing {
        Handle<Node> hand;
        Gesture gesture;
        std::function<Vec2()> from, to;
    };

    Hand Remember(Hand hand, Gesture gesture, std::function<Vec2()> from, std::function<Vec2()> to = {});

    const LessonServices& services_;
    std::vector<Pointing> pointings_;
};

}  // namespace mapwright
