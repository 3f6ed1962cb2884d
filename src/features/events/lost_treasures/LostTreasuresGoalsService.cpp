#include "features/events/lost_treasures/LostTreasuresGoalsService.h"

#include <algorithm>
#include <set>

#include "engine/flow/Loop.h"
#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/events/lost_treasures/LostTreasuresInfo.h"
#include "features/events/lost_treasures/LostTreasuresResetService.h"
#include "services/core/texts/LowerCase.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {
namespace {

// Names the source of a reward after the goal's kind and the number of the claimed stage.
std::string SourceOf(const GoalItem& claimed) {
    return fmt::format("goals_{}_{}", ToLowerCase(claimed.Info().type), claimed.Stages()->Data().currentStage);
}

}  // namespace

void LostTreasuresGoalsInfo::Sift(const Sieve& sieve) {
    sieve.Keep("goalInfos", goalInfos, [](const GoalInfo& goal) {
        return !goal.goalCustomInfo || std::ranges::all_of(goal.goalCustomInfo->rewards, &GoalReward::IsPayable);
    });
}

bool LostTreasuresGoalsInfo::IsUsable() const {
    std::set<int> ids;
    return !goalInfos.empty() && std::ranges::all_of(goalInfos, [&ids](const GoalInfo& goal) {
        auto& stages = goal.goalCustomInfo;
        return ids.insert(goal.id).second && stages && !stages->targetValueN.empty() &&
               stages->rewards.size() == stages->targetValueN.size();
    });
}

LostTreasuresGoalsService::LostTreasuresGoalsService(const Services& services)
    : services_(services),
      goals_(ReadTunedOrShipped<LostTreasuresGoalsInfo>(services.config, services.files, "lostTreasuresGoalsInfo",
                                                        &LostTreasuresGoalsInfo::IsUsable)) {}

void LostTreasuresGoalsService::Begin(Scope& period) {
    End();
    chain_.emplace(Policy(), services_.info.record->goalsData, services_.forChain);
    chain_->Load(ScaledGoals());
    services_.info.record.BeforeSave([this] { chain_->SaveGoals(); });
    ending_ = period.Ended().Connect([this] { End(); });
    period.Add(chain_->GoalFinished.Connect([this] { services_.analytics.OnGoalFinished(); }));
    period.Add(services_.reset.OnResetClockComplete.Connect([this] { RestartGoals(); }));
    period.Add(Loop::Current().On(StepPhase::Tick, [this] { chain_->Tick(); }));
}

GoalChainPolicy LostTreasuresGoalsService::Policy() {
    return {
        .owner = "Lost Treasures", .variant = GOALS, .source = SourceOf, .backUpSave = [this](std::string_view reason) {
            services_.info.record.BackUpSave(reason);
        }};
}

std::vector<GoalInfo> LostTreasuresGoalsService::ScaledGoals() const {
    auto goals = goals_.goalInfos;
    for (auto& goal : goals)
        AddPriceIncrement(goal, services_.increments.GetGoalCoinReward(),
                          services_.increments.GetEventCollectCoinTask());
    return goals;
}

void LostTreasuresGoalsService::RestartGoals() {
    chain_->Restart(ScaledGoals());
    services_.info.record.Save();
    GoalsRestarted.Raise();
}

void LostTreasuresGoalsService::End() {
    if (!chain_) return;
    chain_->SaveGoals();
    services_.info.record.BeforeSave({});
    chain_.reset();
    GoalsRestarted.Raise();
}

int LostTreasuresGoalsService::NotificationsCount(LostTreasuresPage page) const {
    if (!chain_ || page != LostTreasuresPage::Goals) return 0;
    return static_cast<int>(std::ranges::count_if(chain_->CurrentGoals(), &GoalItem::IsClaimable));
}

}  // namespace mapwright
