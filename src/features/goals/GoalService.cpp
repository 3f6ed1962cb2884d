#include "features/goals/GoalService.h"

#include "features/goals/GoalsAnalyticsNames.h"
#include "features/rewards/RewardService.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/GoalBuilding.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/levels/MainLevelRepository.h"
#include "world/map/Map.h"

namespace mapwright {

using namespace Constants::Analytics;

GoalService::GoalService(const Services& services)
    : services_(services),
      data_(services.forChain.saves, services.level, Constants::Database::GOALS_USER_DATA),
      chain_(Policy(), *data_, services.forChain) {}

GoalService::~GoalService() {
    if (isRunning_) chain_.SaveGoals();
    data_.BeforeSave({});
}

GoalChainPolicy GoalService::Policy() {
    return {.owner = "the island",
            .slots = MAX_ACTIVE_GOAL_COUNT,
            .completion = GoalChainPolicy::Completion::Latched,
            .refill = GoalChainPolicy::Refill::NotForDropped,
            .chestPlacement = std::string(Events::CHEST_GOALS),
            .backUpSave = [this](std::string_view reason) { data_.BackUpSave(reason); }};
}

void GoalService::Initialize() {
    if (!services_.goals.IsLoaded()) return;
    AskForRocketAgain();
    chain_.Load(services_.goals.ScaledGoals());
    isRunning_ = true;
    data_.BeforeSave([this] { chain_.SaveGoals(); });
}

// In a newer list, the rocket's goals may have the ids of other goals that the player has finished, which would let
// them leave the island half played. The rocket skips finished goals, so any that it still asks for can't have been
// finished: this reopens them.
void GoalService::AskForRocketAgain() {
    auto& rocket = services_.rocket;
    if (rocket.IsCompleted() || services_.goals.LacksRocketGoals()) return;
    const auto passed = static_cast<std::size_t>(rocket.CurrentTaskIndex());
    const auto left = services_.goals.CurrentLevelRocketGoals().subspan(passed);
    auto& finished = data_->completedIds;
    if (std::ranges::count(finished, left.front().id) == 0) return;
    data_.BackUpSave("The rocket still asks for the goods of a finished goal");
    std::erase_if(finished, [&](int id) { return std::ranges::count(left, id, &GoalInfo::id) > 0; });
}

int GoalService::CompletedGoalsCount() const { return isRunning_ ? static_cast<int>(data_->completedIds.size()) : 0; }

bool GoalService::AreAllGoalsCompleted() const { return isRunning_ && chain_.CurrentGoals().empty(); }

bool GoalService::IsGoalFunctionalityVisible() const {
    return (services_.levels && services_.levels->CycledIndex() > 0) || services_.guides.IsGuideComplete(GOALS_GUIDE) ||
           services_.map.OpenCount() > services_.config.goalsGuideOpenHexesStartCount;
}

GoalReward GoalService::LevelChest() const { return {.isChest = true, .isEpicChest = services_.goals.IsEpicChest()}; }

bool GoalService::IsChestOpened() const { return isRunning_ && data_->isChestOpened; }

Refusal GoalService::TryOpenChest() {
    if (!IsChestReadyToOpen()) return Refusal::NotAvailable;
    data_->isChestOpened = true;
    services_.forChain.rewards.AccrueReward(
        {{LevelChest().AsAward().currency, 1}},
        {.placement = std::string(Events::CHEST_GOALS), .price = std::string(PriceType::GOAL)});
    return Refusal::None;
}

bool GoalService::IsNextLevelAvailable() const {
    if (services_.config.isNewGoalLogicEnabled != 1) return IsChestOpened() && AreAllGoalsCompleted();
    return isRunning_ && std::ranges::all_of(services_.goals.CurrentLevelRocketGoals(),
                                             [&](auto& goal) { return chain_.IsFinished(goal.id); });
}

Refusal GoalService::TryFinishLevel() {
    if (!services_.finishLevel || !IsNextLevelAvailable()) return Refusal::NotAvailable;
    services_.finishLevel->Execute();
    return Refusal::None;
}

}  // namespace mapwright
