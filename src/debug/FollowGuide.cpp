#include "debug/FollowGuide.h"

#include "features/guides/Lesson.h"
#include "services/core/session/GuideStatus.h"

namespace mapwright {
namespace {

constexpr int patience = 200, looksToRead = 3;  // looks at the screen

// A hand doesn't tell which way to pinch, so both are tried.
std::string CommandFor(const GuideHand& hand, int look) {
    const auto& [gesture, from, to] = hand;
    if (gesture == Gesture::Drag) return fmt::format("drag {} {} {} {}", from.x, from.y, to.x, to.y);
    if (gesture == Gesture::Pinch) return fmt::format("pinch {} {} {}", from.x, from.y, look % 2 ? 2.f : 0.5f);
    return fmt::format("tap {} {}", from.x, from.y);
}

void TryClose(Commands& commands) {
    try {
        commands.Run("tap Close");
    } catch (const Commands::Error&) {}  // there is no window, or its button is still to come
}

}  // namespace

void AddFollowGuide(Commands& commands, Scope& scope, const GuideStatus& guides, const Lesson& lesson) {
    scope.Add(commands.Add("follow_guide", "", [&, isSceneAlive = scope.Alive()] {
        const auto isGuided = [&] { return *isSceneAlive && guides.IsAnyGuideStarted(); };
        for (int look = 0, looksWithoutHand = 0; isGuided(); ++look) {
            if (look == patience) throw Commands::Error(fmt::format("{} doesn't end", guides.Guide()));
            commands.Run("run 0.5");
            if (!isGuided()) break;
            const auto hand = lesson.ShownHand();
            looksWithoutHand = hand ? 0 : looksWithoutHand + 1;
            if (hand) commands.Run(CommandFor(*hand, look));
            if (looksWithoutHand > looksToRead) TryClose(commands);
        }
    }));
}

}  // namespace mapwright
