#pragma once
#include "features/events/daily_rewards/DailyRewardsConfig.h"
#include "features/events/daily_rewards/DailyRewardsUserData.h"
#include "features/goals/GoalChain.h"
#include "features/rewards/RewardService.h"

namespace mapwright {

class PriceIncrementDataLayer;
class ResourceStorage;
class Signals;
class TimeService;

enum class QuestPeriod { Day = 1, Week = 7 };  // in days

// Raised when a chest for points is claimed, just before its rewards are granted.
struct QuestMilestoneClaimedSignal {
    int milestone;  // its points
    std::vector<RewardData> rewards;
    int milestoneIndex;  // from 0
    bool isWeekly;
};

// Runs the daily or the weekly quests: goals that all run at once. Each quest pays points, which open the pack's
// chests. A pack lasts for one local day or seven. The next one begins with 0 points, at midnight or when the main map
// is next loaded.
class QuestsManager {
public:
    struct Services {
        GoalChain::Services& forChain;
        const PriceIncrementDataLayer& increments;
        const TimeService& time;
        Signals& signals;
    };

    QuestsManager(QuestPeriod period, const QuestsConfig& config, QuestPackData& data,
                  std::function<void(std::string_view reason)> backUpSave, const Services& services);

    void Initialize();
    void OnMidnight();
    void Tick() { quests_.Tick(); }
    void PreSaveAction() { quests_.SaveGoals(); }

    GoalChain& Quests() { return quests_; }
    const GoalChain& Quests() const { return quests_; }
    const QuestsConfig& Config() const { return config_; }
    bool IsWeekly() const { return period_ == QuestPeriod::Week; }
    int CurrentCycleIndex() const { return data_.currentCycleIndex; }
    ResourceId PointCurrency() const;
    ResourceStorage& Points() const;
    std::int64_t ResetTime() const;  // when the next pack begins, in Unix seconds

    int ReadyToCollectQuestsCount() const;
    bool AreAllQuestsCompleted() const;

    bool IsMilestoneReached(int milestone) const;
    bool IsMilestoneClaimed(int milestone) const;
    int UnclaimedMilestonesCount() const;
    Refusal TryCollectMilestone(int milestone, Vec2 flyFrom);

    Event<> QuestsRestarted;
    Event<> QuestsTakenBack;          // at midnight, an earlier pack continues instead of a new one
    Event<GoalItem&> QuestCompleted;  // once per quest; for quests that begin complete, use `QuestsRestarted`

private:
    GoalChainPolicy Policy(std::function<void(std::string_view)> backUpSave) const;
    bool IsOver(const QuestPack& pack) const;
    bool IsAhead(const QuestPack& pack) const;
    void BeginPeriod();
    void TakeBackPack();
    void RestartQuests();
    std::vector<GoalInfo> CurrentPack() const;

    const QuestPeriod period_;
    const QuestsConfig& config_;
    QuestPackData& data_;
    const Services services_;
    GoalChain quests_;
    bool isRestarting_ = false;
    Connection completions_;
};

}  // namespace mapwright
