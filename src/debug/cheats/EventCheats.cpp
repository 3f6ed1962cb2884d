#include "debug/cheats/MainCheats.h"
#include "debug/cheats/SharedCheats.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/GameEventManager.h"
#include "features/events/battle_pass/BattlePassEvent.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/lost_treasures/LostTreasuresEvent.h"
#include "features/events/lost_treasures/LostTreasuresExcavationService.h"
#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"
#include "features/events/lost_treasures/LtRuntimeVariables.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaRuntimeVariables.h"
#include "services/core/session/TimeService.h"
#include "services/query/Query.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Currency = Constants::UserResource;

// --- The calendar

int NumberOf(const IRuntimeEvent& event, Container& scene) {
    if (event.Id() == BattlePassConstants::EVENT_ID)
        return scene.Get<BattlePassInfo>().record->analyticsData.battlePassNumber;
    if (event.Id() == CaptureTerritoriesEvent::ID)
        return scene.Get<CaptureTerritoriesEvent>().DataLayer()->run.ctAnalyticsData.currentEventNumber;
    if (event.Id() == LeaderboardEvent::ID) return scene.Get<LeaderboardEvent>().Data().leaderBoardId;
    if (event.Id() == LostTreasuresEvent::ID) return scene.Get<LostTreasuresInfo>().CurrentPassIndex();
    return scene.Get<SecretsOfTheSeaEvent>().EventNumber();
}

std::string DaysAndSeconds(std::int64_t seconds) {
    seconds = std::max<std::int64_t>(seconds, 0);
    return fmt::format("{:02} d. {:02} h. {:02} m. {:02} s.", seconds / secondsPerDay, seconds / 3600 % 24,
                       seconds / 60 % 60, seconds % 60);
}

std::string Describe(const IRuntimeEvent& event, Container& scene) {
    auto& info = scene.Get<RuntimeGameEventInfo>();
    const auto now = scene.Get<TimeService>().GetCurrentTimeStamp();
    if (!scene.Get<GameEventManager>().IsEventUnlocked(event))
        return fmt::format("{} is unlocked on sector {}", event.Id(),
                           info.Settings().settings.find(event.Id())->second.startSector);
    if (!info.IsEventStarted(event.Id()))
        return fmt::format("{} starts in {}", event.Id(),
                           DaysAndSeconds(info.TryGetEventStartTime(event.Id()).value_or(0) - now));
    return fmt::format("{}\nEnds in {}\nCurrent Day: {}\nEvent Number: {}", event.Id(),
                       DaysAndSeconds(event.EndTime - now), event.GetDayNumberSinceStart(now), NumberOf(event, scene));
}

// --- The pass

ActiveBattlePassState& ActivePass(ActiveBattlePassState& pass) {
    if (!pass.IsRunning()) throw Commands::Error("no pass runs");
    return pass;
}

// Adds the progress of a whole stage, even if part of it is already done. For the repeating reward after the last
// stage, adds only what is still missing.
void CompleteStage(ActiveBattlePassState& pass, const BattlePassConfigProvider& config) {
    const auto next = ActivePass(pass).NextStage();
    const bool isRepetition = pass.Standing().completedStages == config.Table().StageCount();
    pass.AddProgress(isRepetition ? next.ProgressLeft() : next.stageNeededProgress);
}

void CompleteAllStages(ActiveBattlePassState& pass, const BattlePassConfigProvider& config) {
    const int progress = ActivePass(pass).Data().progress;
    for (int stage = config.CompletedStages(progress); stage < config.Table().StageCount(); ++stage)
        pass.AddProgress(config.GetStageInfo(stage, progress).stageNeededProgress);
}

// --- Goals of events: these are only completed, so the player still has to claim the rewards

void CompleteAll(const GoalChain& goals) {
    for (auto& goal : std::vector(goals.CurrentGoals())) goal->ForceComplete();
}

void CompleteFirstIncomplete(const GoalChain& quests) {
    auto* quest = From(quests.CurrentGoals()).FirstOrDefault([](auto& quest) { return !quest->IsCompleted(); });
    if (!quest) throw Commands::Error("all quests are complete");
    std::shared_ptr(*quest)->ForceComplete();
}

GoalChain& RunningGoals(LostTreasuresGoalsService& goals) {
    if (!goals.Chain() || !goals.Chain()->FirstGoal()) throw Commands::Error("the event has no goal now");
    return *goals.Chain();
}

// Counts the missing pickaxes as spent, without taking any from the player.
void CompleteMilestone(const LostTreasuresMilestoneService& milestones, WalletService& wallet) {
    const int next = milestones.FirstUnclaimedIndex();
    if (next < 0) throw Commands::Error("all milestones are claimed");
    const Amount missing = milestones.Milestones()[next].pickaxeCount - milestones.SpendPickaxeCount();
    if (missing <= 0) return;
    auto& pickaxes = *wallet.TryGetStorage(Currency::LostTreasures::PICKAXE);
    pickaxes.Add(missing);
    pickaxes.Remove(missing);
}

}  // namespace

void AddEventInfo(Cheats& cheats, Container& scene) {
    for (auto* event : scene.Get<GameEventManager>().AllRuntimeEvents())
        cheats.Add("Game Event Info",
                   {{std::string(event->Id()), cheat::Label([=, &scene] { return Describe(*event, scene); })}});
}

void AddBattlePassCheats(Cheats& cheats, Container& scene) {
    auto& event = scene.Get<BattlePassEvent>();
    auto& pass = scene.Get<ActiveBattlePassState>();
    auto& config = scene.Get<BattlePassConfigProvider>();
    cheats.Add("BattlePass", {{"Start Coin Pass", cheat::Button([&] {
                                   ActivePass(pass);
                                   event.DebugForceStartBattlePass();
                               }),
                               "pass_restart"},
                              {"Complete One Stage", cheat::Button([&] { CompleteStage(pass, config); })},
                              {"Complete All Stages", cheat::Button([&] { CompleteAllStages(pass, config); })}});
}

void AddLostTreasuresCheats(Cheats& cheats, Container& scene) {
    auto& wallet = scene.Get<WalletService>();
    auto& goals = scene.Get<LostTreasuresGoalsService>();
    auto& excavation = scene.Get<LostTreasuresExcavationService>();
    auto& milestones = scene.Get<LostTreasuresMilestoneService>();
    auto& debug = scene.Get<LtRuntimeVariables>();
    cheats.Add("LostTreasures",
               {CurrencyCheat({"Set Pickaxe", Currency::LostTreasures::PICKAXE, 50}, wallet),
                {"Complete current excavation stage", cheat::Button([&] {
                     if (!excavation.IsRunning()) throw Commands::Error("the event doesn't run");
                     excavation.SkipCurrentStage();
                 })},
                {"Complete current goal stage", cheat::Button([&] {
                     auto& goal = *RunningGoals(goals).FirstGoal();
                     if (!goal.IsClaimable()) goal.Primary().Set(goal.Target());
                 })},
                {"Complete current goal", cheat::Button([&] { RunningGoals(goals).FirstGoal()->ForceComplete(); })},
                {"Complete all goals", cheat::Button([&] { CompleteAll(RunningGoals(goals)); })},
                {"Complete current milestone", cheat::Button([&] { CompleteMilestone(milestones, wallet); })},
                {"Is Debug Enabled", cheat::Flag(debug.IsDebugEnabled), "treasures_debug"}});
}

void AddDailyRewardsCheats(Cheats& cheats, DailyRewardsFeature& daily, WalletService& wallet) {
    if (!daily.CanBeEnabled()) return;
    auto index = [](std::string label, auto& cycle) {
        return Cheat{label,
                     cheat::Label([=, &cycle] { return fmt::format("{}: {}", label, cycle.CurrentCycleIndex()); })};
    };
    auto &quests = daily.dailyQuestsManager, &weekly = daily.weeklyQuestsManager;
    cheats.Add("DailyRewards",
               {index("DailyQuest index", quests),
                index("WeeklyQuest index", weekly),
                index("DailyRewards index", daily.dailyRewardManager),
                {"", cheat::Label("")},
                CurrencyCheat({"Set Daily quest points", Currency::DAILY_QUEST_COIN, 20}, wallet),
                CurrencyCheat({"Set Weekly quests points", Currency::WEEKLY_QUEST_COIN, 20}, wallet),
                {"Complete current daily quest", cheat::Button([&] { CompleteFirstIncomplete(quests.Quests()); })},
                {"Complete all daily quests", cheat::Button([&] { CompleteAll(quests.Quests()); })},
                {"Complete current weekly quest", cheat::Button([&] { CompleteFirstIncomplete(weekly.Quests()); })},
                {"Complete all weekly quests", cheat::Button([&] { CompleteAll(weekly.Quests()); })}});
}

void AddSecretsOfTheSeaCheats(Cheats& cheats, Container& scene) {
    auto& event = scene.Get<SecretsOfTheSeaEvent>();
    auto& info = scene.Get<SecretsOfTheSeaInfo>();
    auto& calendar = scene.Get<GameEventManager>();
    auto& debug = scene.Get<SecretsOfTheSeaRuntimeVariables>();
    cheats.Add("SecretsOfTheSea", {{"Config", cheat::Label([&] {
                                        const bool isOn = event.CanBeEnabled() && calendar.IsEventUnlocked(event);
                                        return isOn ? fmt::format("Config Id: {}", info.record->configIndex)
                                                    : "SoS is not enabled";
                                    })},
                                   {"Complete all goals", cheat::Button([&] {
                                        for (int mission = 1; mission <= SecretsOfTheSeaGrid::MISSION_COUNT; ++mission)
                                            if (auto* goal = event.ActiveGoal(mission)) goal->ForceComplete();
                                    })},
                                   {"Is Goal Cheat Enabled", cheat::Flag(debug.IsGoalCheatEnabled), "goal_cheat"}});
}

}  // namespace mapwright
