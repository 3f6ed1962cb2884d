#include "features/capture/goals/CtGoalService.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/goals/CtGoalInfoProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/ids/AnalyticsNames.h"

namespace mapwright {

CtGoalService::CtGoalService(GoalChain::Services& services, const CtGoalInfoProvider& goals, const LevelData& level,
                             CtDataLayer& event)
    : goals_(goals), level_(level), event_(event), chain_(Policy(), event->run.goalUserData, services) {
    listeners_.Add(chain_.GoalFinished.Connect([this] { ++event_->run.goalUserData.completedGoalsCount; }));
    listeners_.Add(event.PreSaveTask.Connect([this] { SaveGoals(); }));
}

CtGoalService::~CtGoalService() { SaveGoals(); }

GoalChainPolicy CtGoalService::Policy() {
    using namespace CtConstants::AnalyticsPlacements;
    return {.owner = "the territory event",
            .slots = MAX_ACTIVE_GOAL_COUNT,
            .nextGoalId = [this](const GoalChain&, std::optional<int> finishedId) { return NextGoalId(finishedId); },
            .source = [](const GoalItem&) { return std::string(GOALS); },
            .chestPlacement = EventPlacement(Constants::Analytics::PriceType::GOAL),
            .backUpSave = [this](std::string_view reason) { event_.BackUpSave(reason); }};
}

void CtGoalService::Initialize() {
    if (!goals_.IsLoaded()) return;
    auto& record = event_->run.goalUserData;
    if (record.currentLevelName == level_.name) {
        chain_.Load(goals_.ScaledGoals());
    } else {
        record = {};
        record.currentLevelName = level_.name;
        chain_.Restart(goals_.ScaledGoals());
    }
    isRunning_ = true;
}

// Returns the goal after those that are running or have just finished. At the end of the list, returns the first
// repeated goal that isn't running.
std::optional<int> CtGoalService::NextGoalId(std::optional<int> finishedId) const {
    auto& list = chain_.List();
    if (list.empty()) return std::nullopt;
    if (chain_.CurrentGoals().empty()) return list.front().id;
    int latest = finishedId.value_or(-1);
    for (auto& goal : chain_.CurrentGoals()) latest = std::max(latest, goal->Id());

    std::optional<int> next, again;
    for (auto& goal : list) {
        if (goal.id > latest) next = std::min(goal.id, next.value_or(goal.id));
        if (goal.id > goals_.CycleStartIndex() && goal.id != finishedId && !chain_.FindRunning(goal.id))
            again = std::min(goal.id, again.value_or(goal.id));
    }
    return next ? next : again;
}

int CtGoalService::CompletedGoalsCount() const { return event_->run.goalUserData.completedGoalsCount; }

bool CtGoalService::AreGoalsCycled() const { return CompletedGoalsCount() >= goals_.CycleStartIndex(); }

void CtGoalService::SaveGoals() {
    if (isRunning_) chain_.SaveGoals();
}

}  // namespace mapwright
