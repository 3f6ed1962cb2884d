#include "engine/widgets/ScrollView.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/daily_rewards/ui/DailyRewardsWindow.h"
#include "features/events/daily_rewards/ui/QuestsPanel.h"
#include "features/goals/ui/GoalItemViewProvider.h"
#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Hud.h"
#include "shell/ui/HudController.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// Waits until the player claims the reward of the first finished quest.
Flow<> ClaimQuest(Lesson& lesson) {
    const auto window = co_await lesson.Top<DailyRewardsWindow>();
    if (!window) co_return;
    auto& quests = window->DailyQuestsPanel();
    const auto scrolling = lesson.LockScrollStep(quests.Scroll().node);
    auto* row = quests.FirstCompletedOrDefaultQuestItemView();
    co_await lesson.Tap("goal_finish_button", {.lock = {.hole = row ? &row->node : nullptr}});
}

Flow<> DailyRewardsGuide(Lesson& lesson, Hud& hud) {
    const auto windows = lesson.LockNavigationStep<DailyRewardsWindow>();
    const auto map = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();
    const auto button = hud.SetButtonActive(HudRows::DAILY_REWARDS, HudRowState::Usable);

    if (co_await lesson.Tap(std::string(HudRows::DAILY_REWARDS), {.hand = {.zRotation = 180, .isFlipped = true}}))
        co_await ClaimQuest(lesson);
}

Triggers QuestMayWait(RuntimeFeaturesComposer& features, DailyRewardsFeature& daily, GuideStatus& guides) {
    return Triggers(features.FeatureEnable, daily.dailyQuestsManager.Quests().GoalChanged, guides.OnGuideCompleted,
                    guides.OnGuideSkipped);
}

bool DoesQuestWait(RuntimeFeaturesComposer& features, DailyRewardsFeature& daily, HudController& hud,
                   GuideStatus& guides) {
    return features.IsFeatureActive(daily) && hud.IsGoalFunctionalityVisible() && guides.IsGuideComplete(GOALS_GUIDE) &&
           daily.dailyQuestsManager.ReadyToCollectQuestsCount() > 0;
}

bool HasClaimedQuest(DailyRewardsFeature& daily) {
    const auto hasFinished = [](QuestsManager& quests) { return !quests.Quests().FinishedGoals().empty(); };
    return hasFinished(daily.dailyQuestsManager) || hasFinished(daily.weeklyQuestsManager);
}

}  // namespace

GuideInvoker DailyRewardsGuideInvoker() {
    return {.name = DAILY_REWARDS_GUIDE,
            .invoker = "DailyRewardsGuideInvoker",
            .title = DAILY_REWARDS_GUIDE,
            .triggers = QuestMayWait,
            .isGuideAllowed = DoesQuestWait,
            .turn = GuideTurn::AfterOwnPlay,
            .isFoundMeanwhile = HasClaimedQuest,
            .script = DailyRewardsGuide};
}

}  // namespace mapwright
