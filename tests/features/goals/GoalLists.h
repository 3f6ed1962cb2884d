#pragma once
#include <fmt/ranges.h>

#include "features/goals/GoalService.h"

namespace mapwright {

// A goal that pays 10 coins for each point of its id.
inline GoalInfo TestGoal(int id, std::string_view type = GoalStrategy::EARN_N_STARS, Amount target = 5) {
    return {.id = id,
            .type = std::string(type),
            .reward = {.amount = Amount{10} * id, .currency = "currency_coins"},
            .targetValueN = target};
}

inline GoalInfo RocketGoal(int id, std::string goods, Amount amount) {
    auto goal = TestGoal(id, GoalStrategy::SEND_N_RESOURCES_TO_ROCKET, amount);
    goal.resourceType = std::move(goods);
    return goal;
}

inline std::string ListOf(std::vector<GoalInfo> goals) { return WriteJson(LevelGoalInfo{std::move(goals)}); }

inline std::vector<int> RunningIds(const GoalChain& chain) {
    std::vector<int> ids;
    for (auto& goal : chain.CurrentGoals()) ids.push_back(goal->Id());
    return ids;
}

// "3/5", or "5/5 done" for a goal that can be claimed.
inline std::string Shown(const GoalItem& goal) {
    return fmt::format("{}/{}{}", goal.Progress(), goal.Target(), goal.IsClaimable() ? " done" : "");
}

}  // namespace mapwright
