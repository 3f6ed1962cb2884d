#include "debug/FollowGuide.h"

#include "features/guides/Lesson.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

constexpr int patience = 200, looksToRead = 3;  // both count looks at the screen

// The hand doesn't show in which direction to pinch, so both are tried in turn.
std::string CommandFor(const GuideHand& hand, int look) {
    const auto& [gesture, from, to] = hand;
    if (gesture == Gesture::Drag) return fmt::format("drag {} {} {} {}", from.x, from.y, to.x, to.y);
    if (gesture == Gesture::Pinch) return fmt::format("pinch {} {} {}", from.x, from.y, look % 2 ? 2.f : 0.5f);
    return fmt::format("tap {} {}", from.x, from.y);
}

// A window without the red X reacts to a tap anywhere.
void Dismiss(Commands& commands, const Window& window) {
    try {
        commands.Run("tap Close");
    } catch (const Commands::Error&) { commands.Run(CommandFor({.from = window.node.StagePoint()}, 0)); }
}

void Follow(Commands& commands, const Scope& scene, const GuideStatus& guides, const Lesson& lesson,
            const Navigator& navigator, int gestures) {
    const auto isGuided = [&, isSceneAlive = scene.Alive()] { return *isSceneAlive && guides.IsAnyGuideStarted(); };
    for (int look = 0, looksWithoutHand = 0; gestures > 0 && isGuided(); ++look) {
        if (look == patience) throw Commands::Error(fmt::format("{} doesn't end", guides.Guide()));
        commands.Run("run 0.5");
        if (const auto hand = isGuided() ? lesson.ShownHand() : std::nullopt) {
            commands.Run(CommandFor(*hand, look));
            looksWithoutHand = 0;
            --gestures;
        } else if (++looksWithoutHand > looksToRead && isGuided() && navigator.CurrentScreen()) {
            Dismiss(commands, *navigator.CurrentScreen());
        }
    }
}

}  // namespace

void AddFollowGuide(Commands& commands, Scope& scope, const GuideStatus& guides, const Lesson& lesson,
                    const Navigator& navigator) {
    const auto follow = [&](int gestures) { Follow(commands, scope, guides, lesson, navigator, gestures); };
    scope.Add(commands.Add("follow_guide", "", [follow] { follow(std::numeric_limits<int>::max()); }));
    scope.Add(commands.Add("follow_hand", "TIMES", follow));
}

}  // namespace mapwright
