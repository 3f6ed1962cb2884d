#pragma once
#include "engine/base/Log.h"
#include "features/goals/GoalItem.h"
#include "features/goals/GoalsAnalyticsNames.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class GoalChain;
class RewardService;
class SaveService;
class WalletService;

// Everything that differs between the goals of levels, events and quests.
struct GoalChainPolicy {
    static constexpr int allAtOnce = std::numeric_limits<int>::max();
    enum class Completion { Latched, MayFall };     // a latched goal stops counting once it is seen complete
    enum class Refill { NotForDropped, AllSlots };  // which free slots are filled after a restore

    std::string_view owner = "a list";  // for the log
    int slots = allAtOnce;
    Completion completion = Completion::MayFall;
    Refill refill = Refill::AllSlots;  // a tuned list may lack some goals at first
    bool keepsFinished = false;        // finished goals stay visible and saved until the next list
    std::string_view variant;          // of the goal kinds to use: see `GoalKind::variant`
    // By default, the first goal of the list that is neither running nor finished.
    std::function<std::optional<int>(const GoalChain& chain, std::optional<int> finishedId)> nextGoalId;
    // The source under which a goal's currency is granted.
    std::function<std::string(const GoalItem& claimed)> source = [](const GoalItem&) {
        return std::string(Constants::Analytics::Income::GOAL_COMPLETE);
    };
    std::string chestPlacement;
    // Called before saved data is dropped.
    std::function<void(std::string_view reason)> backUpSave = [](std::string_view reason) {
        Log::Warning("GoalChain", "{}", reason);
    };
};

// Runs a list of goals: starts and times them, announces their changes and pays their rewards. Its owner keeps the
// record, calls `Tick` in every frame and `SaveGoals` before every save.
class GoalChain {
public:
    using Goals = std::vector<std::shared_ptr<GoalItem>>;
    struct Services {
        const GoalKinds& kinds;
        WalletService& wallet;
        RewardService& rewards;
        SaveService& saves;
    };

    GoalChain(GoalChainPolicy policy, GoalChainRecord& record, Services services);
    GoalChain(const GoalChain&) = delete;
    GoalChain& operator=(const GoalChain&) = delete;
    ~GoalChain();

    // Starts a new list. Its amounts aren't scaled any further, and goals of unknown kinds are left out.
    void Restart(std::vector<GoalInfo> list);
    void Load(std::vector<GoalInfo> list);  // continues from the record
    void Tick();
    void SaveGoals();

    const Goals& CurrentGoals() const { return running_; }  // in the order in which they started
    GoalItem* FirstGoal() const { return running_.empty() ? nullptr : running_.front().get(); }
    GoalItem* FindRunning(int id) const;
    const Goals& FinishedGoals() const { return finished_; }  // in the order of the list, if the policy keeps them
    bool IsRunning(const GoalItem& goal) const { return FindRunning(goal.Id()) == &goal; }
    bool IsFinished(int id) const;
    bool IsAnyGoalCompleted() const;  // or has a stage to claim
    const std::vector<GoalInfo>& List() const { return list_; }
    int GetGoalIndexById(int id) const;  // -1 when the list lacks it

    // Claims what the goal's button offers: one stage, or the whole goal, which then makes room for the next.
    Refusal TryClaim(GoalItem& goal);
    // Finishes the goal and pays its reward, whether it is complete or not. A goal that isn't running is ignored.
    void FinishGoal(GoalItem& goal);
    void DebugStartAllGoals();

    Event<GoalItem&> GoalStarted;    // for restored goals too
    Event<GoalItem&> GoalChanged;    // for each `GoalItem::Changed`
    Event<GoalItem&> GoalCompleted;  // once for each goal
    Event<GoalItem&> GoalFinished;   // after its successor has started, before it is paid
    Event<GoalItem&> RewardTaken;
    Event<RunningFlow> ChestGranted;  // with the flow that shows it

private:
    void SetList(std::vector<GoalInfo> list);
    int SetUnlistedAside();
    bool IsOfAnotherKind(int id, std::string_view text) const;
    void FillSlots(int taken);
    bool TryStartNextGoal(std::optional<int> finishedId = {});
    std::optional<int> FirstWaitingId() const;
    GoalItemData ReadGoalText(int id, std::string_view text) const;
    std::shared_ptr<GoalItem> Make(int id, const GoalItemData& saved) const;  // nullptr when the list lacks it
    std::shared_ptr<GoalItem> Start(int id, const GoalItemData& saved);
    void OnGoalChanged(GoalItem& goal);
    void TrackCompletion(GoalItem& goal);
    void Remove(GoalItem& goal);
    void Keep(std::shared_ptr<GoalItem> finished);
    void Pay(GoalItem& goal, const GoalReward& reward);
    void DisposeGoals();

    GoalChainPolicy policy_;
    GoalChainRecord& record_;
    const Services services_;
    std::vector<GoalInfo> list_;
    Goals running_, finished_;
    std::map<int, Connection> changes_;  // of the running goals, by id
    int framesOfSecond_ = 0;
};

}  // namespace mapwright
