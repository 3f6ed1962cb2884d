#include "features/events/daily_rewards/QuestsManager.h"

#include "engine/flow/Signals.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/session/TimeService.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/WalletService.h"

namespace mapwright {

using Constants::Analytics::DailyRewards::DAILY_REWARD;

constexpr std::size_t keptPacks = 3;

QuestsManager::QuestsManager(QuestPeriod period, const QuestsConfig& config, QuestPackData& data,
                             std::function<void(std::string_view reason)> keepAside, const Services& services)
    : period_(period),
      config_(config),
      data_(data),
      services_(services),
      quests_(Policy(std::move(keepAside)), data, services.forChain),
      completions_(quests_.GoalCompleted.Connect([this](GoalItem& quest) {
          if (!isRestarting_) QuestCompleted.Raise(quest);
      })) {}

GoalChainPolicy QuestsManager::Policy(std::function<void(std::string_view)> keepAside) const {
    return {.owner = "the quests",
            .keepsFinished = true,
            .variant = sinceGoalBegan,
            .source = [](const GoalItem&) { return std::string(DAILY_REWARD); },
            .chestPlacement = std::string(DAILY_REWARD),
            .keepAside = std::move(keepAside)};
}

void QuestsManager::Initialize() {
    TakeBackPack();
    if (data_.currentCycleIndex < 0 || IsOver(data_))
        BeginPeriod();
    else if (data_.activeGoals.empty() && data_.completedIds.empty())
        RestartQuests();
    else
        quests_.Load(CurrentPack());
}

void QuestsManager::OnMidnight() {
    if (IsOver(data_)) BeginPeriod();
}

// A week that begins in the future, by a clock that was set back, is over too. After a journey to the west it can be
// yesterday again, which ends nothing.
bool QuestsManager::IsOver(const QuestPack& pack) const {
    const auto today = static_cast<std::uint64_t>(services_.time.GetLocalDay());
    const auto firstDay = static_cast<std::uint64_t>(pack.dayTime);
    return today - firstDay + daysBetweenTimeZones >= static_cast<std::uint64_t>(period_) + daysBetweenTimeZones;
}

void QuestsManager::BeginPeriod() {
    auto packsBefore = data_.packsBefore;
    packsBefore.push_back({data_, Points().Count()});
    if (packsBefore.size() > keptPacks) packsBefore.erase(packsBefore.begin());
    data_.dayTime = services_.time.GetLocalDay();
    data_.beganAt = services_.time.GetCurrentTimeStamp();
    RestartQuests();
    data_.packsBefore = std::move(packsBefore);
}

// A pack before isn't over where a wrong clock had begun the running one: in the future, or before it.
void QuestsManager::TakeBackPack() {
    const auto before = std::ranges::find_if(data_.packsBefore, [this](auto& pack) {
        return pack.dayTime <= services_.time.GetLocalDay() && !IsOver(pack);
    });
    if (before == data_.packsBefore.end()) return;
    const bool isInFuture = data_.dayTime > services_.time.GetLocalDay() + daysBetweenTimeZones ||
                            data_.beganAt > services_.time.GetCurrentTimeStamp() + usualCorrection;
    if (!isInFuture && before->dayTime <= data_.dayTime + daysBetweenTimeZones) return;
    std::swap<QuestPack>(data_, *before);
    const auto points = Points().Count();
    Points().Set(std::exchange(before->points, points));
}

void QuestsManager::RestartQuests() {
    const int pack = NextInCycle(data_.currentCycleIndex, std::ssize(config_.questInfos), config_.cycleStartIndex);
    const auto firstDay = data_.dayTime, beganAt = data_.beganAt;
    data_ = {};
    data_.currentCycleIndex = pack;
    data_.dayTime = firstDay;
    data_.beganAt = beganAt;
    Points().Set(0);

    isRestarting_ = true;
    quests_.Restart(CurrentPack());
    isRestarting_ = false;
    QuestsRestarted.Raise();
}

// Quests that have begun go on with the numbers of the document. While that lacks their pack, another one takes its
// place.
std::vector<GoalInfo> QuestsManager::CurrentPack() const {
    auto pack = config_.questInfos[static_cast<std::size_t>(data_.currentCycleIndex) % config_.questInfos.size()];
    auto& increments = services_.increments;
    for (auto& quest : pack)
        if (std::ranges::none_of(data_.activeGoals, [&](auto& saved) { return saved.first == quest.id; }))
            AddPriceIncrement(quest, increments.GetGoalCoinReward(), increments.GetEventCollectCoinTask());
    return pack;
}

ResourceId QuestsManager::PointCurrency() const {
    return IsWeekly() ? Constants::UserResource::WEEKLY_QUEST_COIN : Constants::UserResource::DAILY_QUEST_COIN;
}

ResourceStorage& QuestsManager::Points() const { return *services_.forChain.wallet.TryGetStorage(PointCurrency()); }

std::int64_t QuestsManager::ResetTime() const {
    auto& time = services_.time;
    const auto laterDays = data_.dayTime + static_cast<int>(period_) - 1 - time.GetLocalDay();
    return time.GetCurrentTimeStamp() + time.GetSecondsUntilMidnight() + laterDays * secondsPerDay;
}

int QuestsManager::ReadyToCollectQuestsCount() const {
    return static_cast<int>(
        std::ranges::count_if(quests_.CurrentGoals(), [](auto& quest) { return quest->IsClaimable(); }));
}

bool QuestsManager::AreAllQuestsCompleted() const {
    return std::ranges::all_of(quests_.CurrentGoals(), [](auto& quest) { return quest->IsCompleted(); });
}

bool QuestsManager::IsMilestoneReached(int milestone) const { return Points().Count() >= milestone; }

bool QuestsManager::IsMilestoneClaimed(int milestone) const {
    return std::ranges::count(data_.claimedMilestones, milestone) > 0;
}

int QuestsManager::UnclaimedMilestonesCount() const {
    return static_cast<int>(std::ranges::count_if(config_.milestones, [this](auto& milestone) {
        return IsMilestoneReached(milestone.first) && !IsMilestoneClaimed(milestone.first);
    }));
}

Refusal QuestsManager::TryCollectMilestone(int milestone, Vec2 flyFrom) {
    const auto found = std::ranges::find(config_.milestones, milestone, [](auto& entry) { return entry.first; });
    if (found == config_.milestones.end() || IsMilestoneClaimed(milestone) || !IsMilestoneReached(milestone))
        return Refusal::NotAvailable;
    data_.claimedMilestones.push_back(milestone);
    const auto index = static_cast<int>(found - config_.milestones.begin());
    services_.signals.Get<QuestMilestoneClaimedSignal>().Raise({milestone, found->second, index, IsWeekly()});
    services_.forChain.rewards.AccrueReward(
        found->second, {.placement = std::string(DAILY_REWARD), .flyResourceStartPosition = flyFrom});
    return Refusal::None;
}

}  // namespace mapwright
