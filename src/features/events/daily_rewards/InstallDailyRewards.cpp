#include "engine/flow/Commands.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/daily_rewards/ui/DailyQuestsGoal.h"
#include "features/events/daily_rewards/ui/DailyRewardPanel.h"
#include "features/events/daily_rewards/ui/DailyRewardsProgressBar.h"
#include "features/events/daily_rewards/ui/DailyRewardsWindow.h"
#include "features/events/daily_rewards/ui/QuestsPanel.h"
#include "features/events/ui/Milestones.h"
#include "features/goals/GoalCommands.h"
#include "features/level_features/offline_income/OfflineIncomeService.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/RuntimeVariables.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/HudController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/ExpectDone.h"
#include "world/economy/ResourceStorage.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

void ActivateDailyRewards(RuntimeFeaturesComposer& features, DailyRewardsFeature& daily, HudController& hud,
                          GuideStatus& guides, Map& map) {
    features.ActivateFeature(
        daily, [&] { return daily.CanBeEnabled() && hud.IsGoalFunctionalityVisible(); }, guides.Changed, map.Opened);
}

Flow<> OpenWindow(Navigator& navigator, DailyRewardsOpening opening) {
    co_await navigator.ShowWindow<DailyRewardsWindow>(opening);
}

Flow<> ShowWaitingGift(const DailyRewardsFeature& daily, Navigator& navigator, FreeScreen& screen) {
    if (co_await screen.AwaitTurn(Interruption::Payment, [&] { return daily.dailyRewardManager.CanClaimReward(); }))
        co_await OpenWindow(navigator, DailyRewardsOpening::AtCalendar);
}

// Shows returning players their waiting gift, after the earnings from their absence.
void InvokeForReturningPlayer(RuntimeFeaturesComposer& features, DailyRewardsFeature& daily,
                              OfflineIncomeService& income, Navigator& navigator, FreeScreen& screen,
                              const GuideStatus& guides, RuntimeVariables& runtime, Scope& scope) {
    if (!features.IsFeatureActive(daily)) return;
    scope.Add(income.OnOfflineIncomeAvailable.Connect([&, gift = RunningFlow()]() mutable {
        if (runtime.areOffersMuted || !gift.IsOver()) return;
        if (guides.IsGuideComplete(DAILY_REWARDS_GUIDE) && daily.dailyRewardManager.CanClaimReward())
            gift = scope.Start(ShowWaitingGift(daily, navigator, screen));
    }));
}

Json StateOf(const QuestsManager& quests) {
    std::vector<Json> running;
    for (auto& quest : quests.Quests().CurrentGoals()) running.push_back(Describe(*quest));
    return Json::Object({{"pack", quests.CurrentCycleIndex()},
                         {"points", quests.Points().Count()},
                         {"ready", quests.ReadyToCollectQuestsCount()},
                         {"finished", quests.Quests().FinishedGoals().size()},
                         {"chests", quests.UnclaimedMilestonesCount()},
                         {"running", Json::Array(std::move(running))}});
}

void AddQuestCommands(QuestsManager& quests, std::string_view kind, Commands& commands, Scope& scope) {
    auto find = [&quests](int id) -> GoalItem& {
        if (auto* quest = quests.Quests().FindRunning(id)) return *quest;
        throw Commands::Error(fmt::format("Quest {} doesn't run", id));
    };
    scope.Add(commands.Add(fmt::format("complete_{}_quest", kind), "ID", [=](int id) { find(id).ForceComplete(); }));
    scope.Add(commands.Add(fmt::format("claim_{}_quest", kind), "ID",
                           [=, &quests](int id) { ExpectDone(quests.Quests().TryClaim(find(id))); }));
    scope.Add(commands.Add(fmt::format("claim_{}_chest", kind), "POINTS",
                           [&quests](int points) { ExpectDone(quests.TryCollectMilestone(points, {})); }));
}

void AddDailyCommands(RuntimeFeaturesComposer& features, DailyRewardsFeature& daily, Commands& commands, Scope& scope) {
    AddQuestCommands(daily.dailyQuestsManager, "daily", commands, scope);
    AddQuestCommands(daily.weeklyQuestsManager, "weekly", commands, scope);
    auto& calendar = daily.dailyRewardManager;
    scope.Add(
        commands.Add("claim_days", "", [&] { ExpectDone(calendar.TryClaimReward(calendar.ReadyToCollect(), {})); }));
    scope.Add(commands.AddState("daily", [&] {
        if (!features.IsFeatureActive(daily)) return Json::Object({{"active", false}});
        return Json::Object({{"active", true},
                             {"calendar", calendar.CurrentCycleIndex()},
                             {"day", calendar.CurrentDay()},
                             {"ready", calendar.ReadyToCollectRewardsCount()},
                             {"quests", StateOf(daily.dailyQuestsManager)},
                             {"weekly", StateOf(daily.weeklyQuestsManager)}});
    }));
}

}  // namespace

void InstallDailyRewards(Container& scene) {
    scene.Bind<DailyRewardsInfo>();
    scene.Bind<QuestsManager::Services>();
    scene.Bind<DailyRewardsFeature>();
    AddStep(scene, Phase::Initialize, "DailyRewardsFeature", ActivateDailyRewards);
    AddStep(scene, Phase::Initialize, "DailyRewardsUiInvoker", InvokeForReturningPlayer);
    AddStep(scene, Phase::StartLogic, anywhere, AddDailyCommands);
    AddDailyQuestsGoalKind(scene);

    auto& layouts = scene.Get<Layouts>();
    layouts.Register<MilestoneRewardsPanel>();
    layouts.Register<MilestoneChestAnimation>();
    layouts.Register<DailyRewardsProgressBar>();
    layouts.Register<QuestsPanel>();
    layouts.Register<DailyRewardPanel>();
    BindWindow<DailyRewardsWindow>(scene, "DailyRewardsWindow", {.lazy = true, .hidesHud = true});
    AddHudRow(
        scene,
        {.layout = std::string(HudRows::DAILY_REWARDS),
         .side = HudSide::Right,
         .order = 10,
         .shown =
             [](HudController& rules, RuntimeFeaturesComposer& features) {
                 return rules.MayShowDailyRewards() && features.IsFeatureActive<DailyRewardsFeature>();
             },
         .badge = [](DailyRewardsFeature& daily) { return daily.notificationManager.TotalNotificationsCount(); },
         .click = [](Navigator& navigator) { return OpenWindow(navigator, DailyRewardsOpening::WhereSomethingWaits); },
         .waitsForGuide = true});
}

}  // namespace mapwright
