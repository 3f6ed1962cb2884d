#include "features/events/leaderboard/LeaderboardEvent.h"

#include <stdexcept>

#include "engine/device/DeviceEvents.h"
#include "engine/flow/Signals.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/rewards/RewardService.h"
#include "services/core/session/IntervalTickService.h"
#include "services/persistence/SaveService.h"
#include "world/economy/AdsService.h"
#include "world/economy/OfferSignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {

LeaderboardEvent::LeaderboardEvent(const LeaderboardRules& rules, const Services& services)
    : rules_(rules),
      services_(services),
      board_(rules.memberData, services.looks),
      updater_(board_, rules.data, rules.memberData, rules.income, rules.absence, rules.analytics) {}

// --- A period

void LeaderboardEvent::Initialize() {
    if (!services_.looks.IsUsable()) throw std::runtime_error("it has no names or no avatars");
    ConstructLeaderboard();
    isAvailable_ = true;
}

void LeaderboardEvent::ConstructLeaderboard() {
    settings_ = rules_.settings();
    if (!settings_.IsUsable()) throw std::runtime_error("No settings found for Leaderboard.");
    board_.Construct(settings_.Parse(Data().settingId));
    UpdateDifficulty();
    if (board_.HasMembers()) board_.SettlePlayerLevels();
}

// The new contestants still come from the previous settings entry: the new entry applies from the next scene on.
void LeaderboardEvent::Start() {
    ConstructLeaderboard();
    board_.Reset();
    WriteNextActivePhaseData();
    Resume();
}

void LeaderboardEvent::WriteNextActivePhaseData() {
    auto& data = rules_.data;
    data.ClearOneLeaderboardData();
    data.hasClickedGoButton = false;
    data.settingId = settings_.CycleSettingIndex(data.settingId + 1);
    ++data.leaderBoardId;
    rules_.memberData.nextMilestoneEndTime = StartTime + secondsPerDay;
    rules_.memberData.nextPointUpdateTime = StartTime;
    if (rules_.analytics) rules_.analytics->TrackEventIsAvailable(data.leaderBoardId, data.settingId);
}

// If the members are lost, the period starts again with new ones.
void LeaderboardEvent::Resume() {
    if (!board_.HasMembers()) return Start();
    KeepScheduleWithinPeriod();
    CatchUp();
    FollowPlayer();
    DataUpdate.Raise();
    TimerUpdate.Raise();
}

// The calendar may have moved the period, or a damaged record may ask to catch up on thousands of years.
void LeaderboardEvent::KeepScheduleWithinPeriod() {
    auto& schedule = rules_.memberData;
    const auto lastEnd = std::max(EndTime, StartTime) + secondsPerDay;
    if (schedule.nextMilestoneEndTime <= StartTime || schedule.nextMilestoneEndTime > lastEnd)
        schedule.nextMilestoneEndTime =
            StartTime + (std::min(rules_.data.currentDay, GetTotalDays()) + 1) * secondsPerDay;
    schedule.nextPointUpdateTime = std::clamp(schedule.nextPointUpdateTime, StartTime, lastEnd);
}

void LeaderboardEvent::CatchUp() { updater_.UpdateOffline(std::min(services_.time.GetCurrentTimeStamp(), EndTime)); }

void LeaderboardEvent::FollowPlayer() {
    period_ = Scope();
    period_.Add(services_.ticks.SecondTicks([this] { OnEachSecondPassed(); }));
    period_.Start(UpdateLevels());
    period_.Add(services_.device.Paused.Connect([this](bool isPaused) {
        if (!isPaused) CatchUp();
    }));
    period_.Add(rules_.LevelFinished.Connect([this] { OnLevelFinished(); }));
    if (auto* coins = services_.wallet.TryGetStorage(rules_.coin))
        period_.Add(coins->AddedOrRemoved.Connect([this](const StorageChange& change) {
            if (change.amount >= 0) OnCoinsEarned(change.amount);
        }));
    period_.Add(services_.signals.Get<RewardedAdShowSignal>().Connect([this](const RewardedAdShowSignal& ad) {
        if (!ad.result) return;
        ++rules_.data.adsCount;
        UpdateDifficulty();
    }));
    period_.Add(services_.signals.Get<OfferPurchaseSuccessSignal>().Connect([this](const OfferPurchaseSuccessSignal&) {
        ++rules_.data.iapCount;
        UpdateDifficulty();
    }));
}

// If an older result is still unclaimed, it is paid now, since the new one takes its place.
void LeaderboardEvent::Finish() {
    CatchUp();
    auto& data = rules_.data;
    const auto& player = board_.GetMyMember();
    if (rules_.analytics)
        rules_.analytics->TrackEventResult({.id = data.leaderBoardId,
                                            .place = board_.GetMyRank(),
                                            .totalCompletedLevels = RoundDown<int>(player.completedLevels),
                                            .totalActiveTime = data.totalActiveTime,
                                            .totalPoints = player.Points(),
                                            .difficulty = data.settingId});
    const auto older = UnclaimedReward();
    if (!data.isPaid)
        data.rewardData = {.id = data.leaderBoardId, .rank = board_.GetMyRank(), .points = player.Points()};
    if (!older.empty()) Pay(older);
    period_.End();
    TimerUpdate.Raise();
}

bool LeaderboardEvent::TakeBackEnd(bool hasNextBegun) {
    if (hasNextBegun) return false;
    rules_.data.isPaid = !rules_.data.rewardData;
    rules_.data.rewardData.reset();
    return true;
}

// --- While it runs

void LeaderboardEvent::OnEachSecondPassed() {
    updater_.OnActivePhaseIntervalPassed(services_.time.GetCurrentTimeStamp());
    DataUpdate.Raise();
    TimerUpdate.Raise();
}

Flow<> LeaderboardEvent::UpdateLevels() {
    while (true) {
        updater_.UpdateEnemyLevels(services_.time.GetCurrentTimeStamp());
        DataUpdate.Raise();
        co_await Seconds(static_cast<float>(std::max<std::int64_t>(board_.Config().enemyLevelUpdateFrequency, 1)));
    }
}

void LeaderboardEvent::OnCoinsEarned(Amount coins) {
    board_.AddPlayerCoins(coins);
    rules_.data.dailyCoins = AddSaturated(rules_.data.dailyCoins, coins);
    DataUpdate.Raise();
}

void LeaderboardEvent::OnLevelFinished() {
    board_.AddPlayerCompleteLevels();
    ++rules_.data.dailyCompletedLevels;
}

void LeaderboardEvent::UpdateDifficulty() {
    const auto& config = board_.Config();
    board_.SetDifficultyDecrease(config.iapCoefficientDecreasePercent * static_cast<float>(Data().iapCount) +
                                 config.adsCoefficientDecreasePercent * static_cast<float>(Data().adsCount));
}

// --- What the player does

void LeaderboardEvent::ClickGo() {
    if (!std::exchange(rules_.data.hasClickedGoButton, true) && rules_.analytics)
        rules_.analytics->TrackEventStarted(Data().leaderBoardId, Data().settingId);
    services_.saves.Commit();
}

std::vector<RewardData> LeaderboardEvent::UnclaimedReward() const {
    return HasUnclaimedReward() ? board_.Config().GetRewardForRankOrDefault(Data().rewardData->rank)
                                : std::vector<RewardData>();
}

void LeaderboardEvent::ClaimReward(Vec2 from) {
    if (!HasUnclaimedReward()) return;
    const auto rewards = UnclaimedReward();
    rules_.data.rewardData.reset();
    Pay(rewards, from);
    RewardClaimed.Raise();
}

void LeaderboardEvent::Pay(const std::vector<RewardData>& rewards, std::optional<Vec2> from) {
    services_.rewards.AccrueReward(rewards, {.placement = rules_.rewardPlacement, .flyResourceStartPosition = from});
}

bool LeaderboardEvent::AreFinalStandingsKnown() const {
    return HasUnclaimedReward() && Data().rewardData->id == Data().leaderBoardId && board_.HasMembers();
}

void LeaderboardEvent::ShowFinalStandings() { board_.SettleAll(); }

void LeaderboardEvent::TrackScreenOpen(std::string_view window) const {
    if (rules_.analytics) rules_.analytics->TrackEventScreenOpen(Data().leaderBoardId, window, Data().settingId);
}

void LeaderboardEvent::DebugStartNext(std::int64_t startTime) {
    settings_ = rules_.settings();
    board_.Construct(settings_.Parse(Data().settingId + 1));
    board_.Reset();
    StartTime = startTime;
    WriteNextActivePhaseData();
}

void LeaderboardEvent::SetDebugCollectedCoins(Amount coins) {
    board_.SetDebugCollectedCoins(coins);
    DataUpdate.Raise();
}

}  // namespace mapwright
