#include "features/goals/GoalCommands.h"

#include "engine/flow/Commands.h"
#include "features/goals/GoalService.h"
#include "world/economy/ExpectDone.h"

namespace mapwright {

namespace {

GoalItem& RunningGoal(IGoalService& goals, int id) {
    if (auto* goal = goals.Chain().FindRunning(id)) return *goal;
    throw Commands::Error(fmt::format("Goal {} doesn't run", id));
}

Json StateOf(IGoalService& goals) {
    std::vector<Json> running;
    for (auto& goal : goals.Chain().CurrentGoals()) running.push_back(Describe(*goal));
    return Json::Object({{"running", Json::Array(std::move(running))},
                         {"finished", goals.CompletedGoalsCount()},
                         {"total", goals.TotalGoalsCount()}});
}

}  // namespace

Json Describe(const GoalItem& goal) {
    return Json::Object({{"id", goal.Id()},
                         {"type", goal.Info().type},
                         {"progress", goal.Progress()},
                         {"target", goal.Target()},
                         {"complete", goal.IsCompleted()}});
}

void AddGoalCommands(Scope& scope, Commands& commands, IGoalService& goals) {
    auto& chain = goals.Chain();
    scope.Add(commands.Add("complete_goal", "ID", [&](int id) { RunningGoal(goals, id).ForceComplete(); }));
    scope.Add(commands.Add("advance_goal", "ID", [&](int id) { RunningGoal(goals, id).ForceAddProgress(); }));
    scope.Add(commands.Add("claim_goal", "ID", [&](int id) { ExpectDone(chain.TryClaim(RunningGoal(goals, id))); }));
    scope.Add(commands.Add("finish_goals", "COUNT", [&](int count) {
        for (; count > 0 && chain.FirstGoal(); --count) chain.FinishGoal(*chain.FirstGoal());
    }));
    scope.Add(commands.AddState("goals", [&] { return StateOf(goals); }));
}

void AddLevelGoalCommands(Scope& scope, Commands& commands, GoalService& goals) {
    scope.Add(commands.Add("open_level_chest", "", [&] { ExpectDone(goals.TryOpenChest()); }));
    scope.Add(commands.AddState("level_chest", [&] {
        return Json::Object({{"opened", goals.IsChestOpened()}, {"nextLevel", goals.IsNextLevelAvailable()}});
    }));
}

}  // namespace mapwright
