#include "engine/flow/Together.h"
#include "features/events/leaderboard/ui/ActiveLeaderboardWindow.h"
#include "features/events/leaderboard/ui/LeaderboardWindows.h"
#include "features/guides/GuideInvoker.h"
#include "features/tutorials/EventLesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// If the event ends during the lesson, the lesson counts as complete.
Flow<> LeaderboardGuide(Lesson& lesson, RuntimeFeaturesComposer& features) {
    co_await Any(EndOfFeature<LeaderboardEvent>(features),
                 LeadToRules<IdleLeaderboardWindow, ActiveLeaderboardWindow, LeaderboardInfoWindow>(
                     lesson, HudRows::LEADERBOARD, "leaderboard_go", "leaderboard_info"));
}

Triggers LeaderboardMayRun(RuntimeFeaturesComposer& features, LeaderboardEvent& event, GuideStatus& guides) {
    return Triggers(features.FeatureEnable, event.RewardClaimed, guides.OnGuideCompleted);
}

// While an earlier result is unclaimed, the button leads to that instead.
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
            .turn = GuideTurn::AfterOwnPlay,
            .isFoundMeanwhile = [](LeaderboardEvent& event) { return event.Data().hasClickedGoButton; },
            .script = LeaderboardGuide};
}

}  // namespace mapwright
