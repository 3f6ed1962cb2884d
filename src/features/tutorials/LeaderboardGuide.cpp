#include "engine/flow/Together.h"
#include "features/events/leaderboard/ui/ActiveLeaderboardWindow.h"
#include "features/events/leaderboard/ui/LeaderboardWindows.h"
#include "features/guides/Lesson.h"
#include "features/tutorials/Tutorials.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/session/GuideStatus.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// From the button into the table, and on to the rules, which stay open.
Flow<> LeadToRules(Lesson& lesson) {
    const auto windows =
        lesson.LockNavigationStep<IdleLeaderboardWindow, ActiveLeaderboardWindow, LeaderboardInfoWindow>();
    const auto map = lesson.LockMapInput(Hex(0, 0));
    const auto interface = lesson.LockUiStep();
    const auto popups = lesson.LockPopupsStep();
    const auto camera = lesson.LockCameraMove();

    if (!co_await lesson.Tap(std::string(HudRows::LEADERBOARD), {.hand = {.isMirrored = true}})) co_return;
    if (!co_await lesson.TapIn<IdleLeaderboardWindow>("leaderboard_go")) co_return;
    co_await lesson.TapIn<ActiveLeaderboardWindow>("leaderboard_info");
}

// When the event ends, so does its lesson, for good.
Flow<> LeaderboardGuide(Lesson& lesson, RuntimeFeaturesComposer& features) {
    co_await Any(EndOfFeature<LeaderboardEvent>(features), LeadToRules(lesson));
}

Triggers LeaderboardMayRun(RuntimeFeaturesComposer& features, LeaderboardEvent& event, GuideStatus& guides) {
    return Triggers(features.FeatureEnable, event.RewardClaimed, guides.OnGuideCompleted);
}

// While an earlier result waits, the button leads to that.
bool LeadsToWelcome(RuntimeFeaturesComposer& features, LeaderboardEvent& event) {
    return features.IsFeatureActive<LeaderboardEvent>() && !event.HasUnclaimedReward();
}

}  // namespace

GuideInvoker LeaderboardGuideInvoker() {
    return {.name = LEADERBOARD_GUIDE,
            .invoker = "LeaderboardGuideInvoker",
            .title = LEADERBOARD_GUIDE,
            .triggers = LeaderboardMayRun,
            .isGuideAllowed = LeadsToWelcome,
            .script = LeaderboardGuide};
}

}  // namespace mapwright
