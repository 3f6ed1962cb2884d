#include "content/workshop/GoalWatch.h"

#include <algorithm>

#include "features/goals/GoalService.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/GoalBuilding.h"

namespace mapwright {

double PriceOfNextHex(LevelWithoutWindow& level) {
    auto& map = level.GetMap();
    int sector = level.Get<MapSectors>().Current(), open = map.OpenCount(sector);
    if (open == map.TileCount(sector)) {
        if (sector < map.MaxSector())
            ++sector, open = 0;
        else
            --open;
    }
    auto& prices = level.Get<ITilePriceCalculationService>();
    return static_cast<double>(prices.CalculateCloseTilePrice(sector, open).amount);
}

double MedianOf(std::vector<double> values) {
    if (values.empty()) return 0;
    const auto middle = values.begin() + std::ssize(values) / 2;
    std::ranges::nth_element(values, middle);
    return *middle;
}

GoalWatch::GoalWatch(LevelWithoutWindow& level, int hexesBeforeGoals)
    : level_(level),
      now_(level.Get<Buildings>().now),
      deliveries_(level.Get<GoalBuilding>().Tasks().size()),
      nextHex_(PriceOfNextHex(level)) {
    auto& chain = level.Get<GoalService>().Chain();
    listeners_.Add(chain.GoalStarted.Connect([this](const GoalItem& goal) { OnStarted(goal); }));
    listeners_.Add(chain.GoalCompleted.Connect([this](const GoalItem& goal) { goals_[goal.Id()].completed = now_; }));
    listeners_.Add(chain.GoalFinished.Connect([this](const GoalItem& goal) { OnFinished(goal); }));
    listeners_.Add(level.GetMap().Opened.Connect([this, &chain, hexesBeforeGoals] {
        lastHex_ = now_;
        if (const double income = IncomePerSecond(); income > 0) minutesForHexes_.push_back(nextHex_ / income / 60);
        nextHex_ = PriceOfNextHex(level_);
        if (level_.GetMap().OpenCount() == hexesBeforeGoals + 1)
            for (auto& goal : chain.CurrentGoals()) OnStarted(*goal);
    }));
    auto& rocket = level.Get<GoalBuilding>();
    listeners_.Add(rocket.ResourceReceived.Connect([this, &rocket] {
        auto& delivery = deliveries_.at(static_cast<std::size_t>(rocket.CurrentTaskIndex()));
        if (delivery.first == 0) delivery.first = now_;
        delivery.last = now_;
    }));
}

void GoalWatch::OnStarted(const GoalItem& goal) {
    goals_[goal.Id()] = {.started = now_, .completed = now_, .incomePerSecond = IncomePerSecond()};
}

void GoalWatch::OnFinished(const GoalItem& goal) {
    auto& seen = goals_[goal.Id()];
    seen.nextHex = PriceOfNextHex(level_);
    const auto reward = goal.GetGoalReward();
    if (!reward.isChest && reward.ResourceGuid() == Constants::UserResource::COIN)
        seen.paid = static_cast<double>(reward.amount) / seen.nextHex;
    ended_ = now_;
}

}  // namespace mapwright
