#include "features/goals/GoalChain.h"

#include <set>

#include "engine/data/PlaceOfName.h"
#include "engine/flow/Loop.h"
#include "features/rewards/RewardService.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/persistence/SaveService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

GoalChain::GoalChain(GoalChainPolicy policy, GoalChainRecord& record, Services services)
    : policy_(std::move(policy)), record_(record), services_(services) {}

GoalChain::~GoalChain() { DisposeGoals(); }

void GoalChain::Restart(std::vector<GoalInfo> list) {
    SetList(std::move(list));
    record_ = {};
    FillSlots(0);
}

void GoalChain::Load(std::vector<GoalInfo> list) {
    SetList(std::move(list));
    const int dropped = SetUnlistedAside();
    std::set<int> seen;
    std::erase_if(record_.completedIds, [&](int id) { return !seen.insert(id).second; });
    std::set<int> kept;
    std::erase_if(record_.activeGoals, [&](auto& saved) {
        auto& [id, text] = saved;
        if (seen.insert(id).second) return false;
        if (policy_.keepsFinished && IsFinished(id) && kept.insert(id).second) Keep(Make(id, ReadGoalText(id, text)));
        return true;
    });

    const auto savedGoals = record_.activeGoals;
    for (auto& [id, text] : savedGoals) Start(id, ReadGoalText(id, text));

    // A chain without running goals would count as finished.
    const bool areAllFilled = policy_.refill == GoalChainPolicy::Refill::AllSlots || running_.empty();
    FillSlots(static_cast<int>(running_.size()) + (areAllFilled ? 0 : dropped));
}

// A tuned list may lack goals that the player has started or finished, or ask for something else under the id of a
// started one. Such goals wait in the record until the list has them again, so that nothing is lost or paid twice.
// Returns how many running goals the list lacks.
int GoalChain::SetUnlistedAside() {
    const auto isListed = [this](int id) { return GetGoalIndexById(id) >= 0; };
    const auto running = std::exchange(record_.activeGoals, {});
    const auto finished = std::exchange(record_.completedIds, {});
    const auto before = std::exchange(record_.unlisted, std::nullopt).value_or(UnlistedGoals());
    UnlistedGoals waiting;
    for (auto* ids : {&finished, &before.completedIds})
        for (int id : *ids) (isListed(id) ? record_.completedIds : waiting.completedIds).push_back(id);
    for (auto* goals : {&running, &before.activeGoals})
        for (auto& [id, text] : *goals)
            (isListed(id) && !IsOfAnotherKind(id, text) ? record_.activeGoals : waiting.activeGoals)
                .emplace_back(id, text);

    std::ptrdiff_t dropped = 0;
    for (auto& [id, text] : running)
        if (!isListed(id))
            ++dropped;
        else if (std::ranges::count(record_.activeGoals, id, &GoalTexts::value_type::first) == 0)
            record_.activeGoals.emplace_back(id, "");
    if (!waiting.activeGoals.empty() || !waiting.completedIds.empty()) record_.unlisted = std::move(waiting);
    return static_cast<int>(dropped);
}

bool GoalChain::IsOfAnotherKind(int id, std::string_view text) const {
    std::string error;
    const auto saved = TryReadJson<GoalItemData>(text, &error);
    return saved && GoalItem::IsOfAnotherKind(*saved, list_[static_cast<std::size_t>(GetGoalIndexById(id))]);
}

void GoalChain::SetList(std::vector<GoalInfo> list) {
    DisposeGoals();
    list_.clear();
    for (auto& info : list)
        if (!services_.kinds.Find(info.type, policy_.variant))
            Log::Warning("GoalChain", "Goal {} of {} is left out: there is no kind \"{}\"{}", info.id, policy_.owner,
                         info.type, SeePlaceOf(info.type));
        else if (GetGoalIndexById(info.id) < 0)
            list_.push_back(std::move(info));
        else
            Log::Warning("GoalChain", "Goal {} of {} stands twice, and the first one holds", info.id, policy_.owner);
}

GoalItemData GoalChain::ReadGoalText(int id, std::string_view text) const {
    std::string error;
    auto saved = TryReadJson<GoalItemData>(text, &error);
    auto isSound = [&](const Json& tree) {
        return FromJson<GoalData>(tree, &error) && FromJson<StageData>(tree, &error);
    };
    if (saved && (!saved->strategiesData || std::ranges::all_of(*saved->strategiesData, isSound))) return *saved;
    policy_.backUpSave(fmt::format("Goal {} begins anew: {}", id, error));
    return {};
}

void GoalChain::FillSlots(int taken) {
    while (taken < policy_.slots && TryStartNextGoal()) ++taken;
}

void GoalChain::DebugStartAllGoals() {
    for (auto attempts = list_.size(); attempts > 0 && TryStartNextGoal();) --attempts;
}

bool GoalChain::TryStartNextGoal(std::optional<int> finishedId) {
    const auto id = policy_.nextGoalId ? policy_.nextGoalId(*this, finishedId) : FirstWaitingId();
    const auto goal = id && !FindRunning(*id) ? Start(*id, {}) : nullptr;
    if (goal) TrackCompletion(*goal);
    return goal != nullptr;
}

std::optional<int> GoalChain::FirstWaitingId() const {
    for (auto& info : list_)
        if (!IsFinished(info.id) && !FindRunning(info.id)) return info.id;
    return std::nullopt;
}

std::shared_ptr<GoalItem> GoalChain::Make(int id, const GoalItemData& saved) const {
    const auto info = std::ranges::find(list_, id, &GoalInfo::id);
    if (info == list_.end()) return nullptr;
    auto goal = std::make_shared<GoalItem>(*services_.kinds.Find(info->type, policy_.variant), *info, saved);
    goal->KeepCompletion(saved);
    return goal;
}

std::shared_ptr<GoalItem> GoalChain::Start(int id, const GoalItemData& saved) {
    auto goal = Make(id, saved);
    if (!goal) return nullptr;
    running_.push_back(goal);
    changes_[id] = goal->Changed.Connect([this](GoalItem& changed) { OnGoalChanged(changed); });
    if (policy_.completion == GoalChainPolicy::Completion::MayFall || !goal->IsCompleted()) goal->Initialize();
    GoalStarted.Raise(*goal);
    return goal;
}

void GoalChain::Tick() {
    const bool isSecondOver = ++framesOfSecond_ == Loop::stepsPerSecond;
    if (isSecondOver) framesOfSecond_ = 0;
    // A listener may finish a goal; the goal that moves into its place announces its changes in the next frame.
    for (std::size_t place = 0; place < running_.size(); ++place) running_[place]->TellChanges();
    if (!isSecondOver) return;
    for (auto& goal : running_) ++goal->Primary().Data().activeTime;
}

void GoalChain::OnGoalChanged(GoalItem& goal) {
    if (goal.IsCompleted() && policy_.completion == GoalChainPolicy::Completion::Latched) goal.Dispose();
    TrackCompletion(goal);
    GoalChanged.Raise(goal);
}

void GoalChain::TrackCompletion(GoalItem& goal) {
    auto& data = goal.Primary().Data();
    if (!goal.IsCompleted() || std::exchange(data.isCompletedTracked, true)) return;
    data.completionTime = data.activeTime;
    GoalCompleted.Raise(goal);
}

Refusal GoalChain::TryClaim(GoalItem& goal) {
    if (!IsRunning(goal) || !goal.IsClaimable()) return Refusal::NotAvailable;
    const auto alive = goal.shared_from_this();
    // If all stages were claimed before the count was complete, nothing is left to pay.
    const auto reward = goal.Stages() && goal.Stages()->IsCompleted() ? GoalReward{} : goal.GetGoalReward();
    goal.ClaimStage();
    if (goal.IsCompleted()) Remove(goal);
    Pay(goal, reward);
    if (IsRunning(goal)) goal.Changed.Raise(goal);
    return Refusal::None;
}

void GoalChain::FinishGoal(GoalItem& goal) {
    if (!IsRunning(goal)) return;
    const auto alive = goal.shared_from_this();
    Remove(goal);
    Pay(goal, goal.GetGoalReward());
}

void GoalChain::Remove(GoalItem& goal) {
    const int id = goal.Id();
    TrackCompletion(goal);
    goal.Dispose();
    changes_.erase(id);
    std::erase(running_, goal.shared_from_this());
    if (!IsFinished(id)) record_.completedIds.push_back(id);
    if (policy_.keepsFinished) Keep(goal.shared_from_this());
    if (std::ssize(running_) < policy_.slots) TryStartNextGoal(id);  // more may run if an unlisted goal has come back
    GoalFinished.Raise(goal);
}

void GoalChain::Keep(std::shared_ptr<GoalItem> finished) {
    if (!finished) return;
    finished_.push_back(std::move(finished));
    std::ranges::sort(finished_, {}, [this](auto& goal) { return GetGoalIndexById(goal->Id()); });
}

void GoalChain::Pay(GoalItem& goal, const GoalReward& reward) {
    const auto award = reward.AsAward();
    if (reward.isChest) {
        ChestGranted.Raise(services_.rewards.AccrueReward(
            {{award.currency, award.amount}}, {.placement = policy_.chestPlacement,
                                               .canShowAdditionalReward = true,
                                               .price = std::string(Constants::Analytics::PriceType::GOAL)}));
    } else {
        if (award.amount > 0) services_.wallet.Accrue(award, policy_.source(goal));
        services_.saves.Commit();
    }
    RewardTaken.Raise(goal);
}

void GoalChain::SaveGoals() {
    record_.activeGoals.clear();
    for (auto* goals : {&running_, &finished_})
        for (auto& goal : *goals) record_.activeGoals.emplace_back(goal->Id(), goal->Serialize());
}

GoalItem* GoalChain::FindRunning(int id) const {
    const auto found = std::ranges::find(running_, id, &GoalItem::Id);
    return found == running_.end() ? nullptr : found->get();
}

bool GoalChain::IsFinished(int id) const { return std::ranges::count(record_.completedIds, id) > 0; }

bool GoalChain::IsAnyGoalCompleted() const { return std::ranges::any_of(running_, &GoalItem::IsClaimable); }

int GoalChain::GetGoalIndexById(int id) const {
    const auto found = std::ranges::find(list_, id, &GoalInfo::id);
    return found == list_.end() ? -1 : static_cast<int>(found - list_.begin());
}

void GoalChain::DisposeGoals() {
    for (auto& goal : running_) goal->Dispose();
    changes_.clear();
    running_.clear();
    finished_.clear();
}

}  // namespace mapwright
