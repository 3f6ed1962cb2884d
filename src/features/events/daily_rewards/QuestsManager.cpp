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
                             std::function<void(std::string_view reason)> backUpSave, const Services& services)
    : period_(period),
      config_(config),
      data_(data),
      services_(services),
      quests_(Policy(std::move(backUpSave)), data, services.forChain),
      completions_(quests_.GoalCompleted.Connect([this](GoalItem& quest) {
          if (!isRestarting_) QuestCompleted.Raise(quest);
      })) {}

GoalChainPolicy QuestsManager::Policy(std::function<void(std::string_view)> backUpSave) const {
    return {.owner = "the quests",
            .keepsFinished = true,
            .variant = sinceGoalBegan,
            .source = [](const GoalItem&) { return std::string(DAILY_REWARD); },
            .chestPlacement = std::string(DAILY_REWARD),
            .backUpSave = std::move(backUpSave)};
}

void QuestsManager::Initialize() {
    TakeBackPack();
    if (data_.currentCycleIndex < 0 || IsOver(data_))
        BeginPeriod();
    else if (data_.activeGoals.empty() && data_.completedIds.empty() && !data_.unlisted)
        RestartQuests();
    else
        quests_.Load(CurrentPack());
}

// The new day's pack may have begun before, with a clock that was ahead or in a time zone where that day came earlier.
void QuestsManager::OnMidnight() {
    if (!IsOver(data_)) return;
    quests_.SaveGoals();
    TakeBackPack();
    if (IsOver(data_)) return BeginPeriod();
    quests_.Load(CurrentPack());
    QuestsTakenBack.Raise();
}

// A pack is over after its days, or if its first day is further ahead than a change of time zone explains. A daily pack
// is also over if `IsAhead` is true. A weekly pack isn't: otherwise, starting the game once with a clock that is
// slightly behind would begin the next week's pack, which might still be running when the clock is right again.
bool QuestsManager::IsOver(const QuestPack& pack) const {
    const auto days = static_cast<std::int64_t>(period_);
    const auto today = services_.time.GetLocalDay();
    return pack.dayTime <= today - days || pack.dayTime > today + daysBetweenTimeZones ||
           (!IsWeekly() && IsAhead(pack));
}

// Whether the pack began on a day that is still to come. If so, the clock was wrong then or is wrong now. Travelling
// west can also lead back to yesterday, but never to an earlier moment.
bool QuestsManager::IsAhead(const QuestPack& pack) const {
    return pack.dayTime > services_.time.GetLocalDay() && pack.beganAt > services_.time.GetCurrentTimeStamp();
}

void QuestsManager::BeginPeriod() {
    const auto today = services_.time.GetLocalDay();
    auto packsBefore = data_.packsBefore;
    // Otherwise, a pack that began while the clock was ahead would come back in the middle of this one.
    std::erase_if(packsBefore, [&](auto& pack) {
        return pack.dayTime > today && pack.dayTime < today + static_cast<std::int64_t>(period_);
    });
    packsBefore.push_back({data_, Points().Count()});
    if (packsBefore.size() > keptPacks) packsBefore.erase(packsBefore.begin());
    data_.dayTime = today;
    data_.beganAt = services_.time.GetCurrentTimeStamp();
    RestartQuests();
    data_.packsBefore = std::move(packsBefore);
}

// A wrong clock may have ended the right pack. Of the packs that can be today's, this takes the one with the most
// points, and the newest among equals. A pack whose day is still to come gives way to any other.
void QuestsManager::TakeBackPack() {
    for (auto& before : std::views::reverse(data_.packsBefore)) {
        const auto points = Points().Count();
        if (before.dayTime > services_.time.GetLocalDay() || IsOver(before)) continue;
        if (before.points <= points && !IsOver(data_) && !IsAhead(data_)) continue;
        std::swap<QuestPack>(data_, before);
        Points().Set(std::exchange(before.points, points));
    }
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

// Saved quests continue with the document's own numbers, without the price increment. If the document no longer has
// their pack, another one takes its place.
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
