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

GoalService::GoalService(GoalChain::Services& services, const GoalInfoProvider& goals, const LevelData& level,
                         const Map& map, const GoalBuilding& rocket, const GuideStatus& guides,
                         const KwoWrapperGameConfig& config, const MainLevelRepository* levels,
                         FinishLevelCommand* finishLevel)
    : rewards_(services.rewards),
      goals_(goals),
      level_(level),
      map_(map),
      rocket_(rocket),
      guides_(guides),
      config_(config),
      levels_(levels),
      finishLevel_(finishLevel),
      data_(services.saves, Constants::Database::GOALS_USER_DATA),
      chain_(Policy(), *data_, services) {}

GoalService::~GoalService() {
    if (isRunning_) chain_.SaveGoals();
    data_.BeforeSave({});
}

GoalChainPolicy GoalService::Policy() {
    return {.slots = MAX_ACTIVE_GOAL_COUNT,
            .completion = GoalChainPolicy::Completion::Latched,
            .refill = GoalChainPolicy::Refill::NotForDropped,
            .source = [](const GoalItem&) { return std::string(Income::GOAL_COMPLETE); },
            .chestPlacement = std::string(Events::CHEST_GOALS),
            .keepAside = [this](std::string_view reason) { data_.KeepAside(reason); }};
}

void GoalService::Initialize() {
    if (!goals_.IsLoaded()) return;
    if (data_->currentLevelName == level_.name) {
        AskForRocketAgain();
        chain_.Load(goals_.ScaledGoals());
    } else {
        *data_ = {};
        data_->currentLevelName = level_.name;
        chain_.Restart(goals_.ScaledGoals());
    }
    isRunning_ = true;
    data_.BeforeSave([this] { chain_.SaveGoals(); });
    // The next level may be this one again.
    if (finishLevel_) levelFinished_ = finishLevel_->LevelFinished.Connect([this] { data_->currentLevelName.clear(); });
}

// A newer list may have the rocket's goals where others were, which the player has finished; he would leave the island
// half played. Since the rocket passes whatever is finished, what it asks for now can't be.
void GoalService::AskForRocketAgain() {
    if (rocket_.IsCompleted()) return;
    const auto left = goals_.CurrentLevelRocketGoals().subspan(static_cast<std::size_t>(rocket_.CurrentTaskIndex()));
    auto& finished = data_->completedIds;
    if (std::ranges::count(finished, left.front().id) == 0) return;
    data_.KeepAside("The rocket still asks for the goods of a finished goal");
    std::erase_if(finished, [&](int id) { return std::ranges::count(left, id, &GoalInfo::id) > 0; });
}

int GoalService::CompletedGoalsCount() const { return isRunning_ ? static_cast<int>(data_->completedIds.size()) : 0; }

bool GoalService::AreAllGoalsCompleted() const { return isRunning_ && chain_.CurrentGoals().empty(); }

bool GoalService::IsGoalFunctionalityVisible() const {
    return (levels_ && levels_->CycledIndex() > 0) || guides_.IsGuideComplete(GOALS_GUIDE) ||
           map_.OpenCount() > config_.goalsGuideOpenHexesStartCount;
}

GoalReward GoalService::LevelChest() const { return {.isChest = true, .isEpicChest = goals_.IsEpicChest()}; }

bool GoalService::IsChestOpened() const { return isRunning_ && data_->isChestOpened; }

Refusal GoalService::TryOpenChest() {
    if (!IsChestReadyToOpen()) return Refusal::NotAvailable;
    data_->isChestOpened = true;
    rewards_.AccrueReward({{LevelChest().AsAward().currency, 1}},
                          {.placement = std::string(Events::CHEST_GOALS), .price = std::string(PriceType::GOAL)});
    return Refusal::None;
}

bool GoalService::IsNextLevelAvailable() const {
    if (config_.isNewGoalLogicEnabled != 1) return IsChestOpened() && AreAllGoalsCompleted();
    return isRunning_ && std::ranges::all_of(goals_.CurrentLevelRocketGoals(),
                                             [&](auto& goal) { return chain_.IsFinished(goal.id); });
}

Refusal GoalService::TryFinishLevel() {
    if (!finishLevel_ || !IsNextLevelAvailable()) return Refusal::NotAvailable;
    finishLevel_->Execute();
    return Refusal::None;
}

}  // namespace mapwright
