#include "features/events/battle_pass/ActiveBattlePassState.h"

#include "features/events/IRuntimeEvent.h"
#include "features/events/battle_pass/BattlePassAnalyticsNames.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {
namespace {

// A boost usually lasts three days, but ends early with its pass, for the same price. It is sold only while at least
// this much time is left.
constexpr std::int64_t leastTimeForBoost = 24 * 3600;

RewardAccrueContext FlyingFrom(Vec2 point) {
    return {.placement = std::string(Constants::Analytics::Events::BATTLE_PASS), .flyResourceStartPosition = point};
}

}  // namespace

ActiveBattlePassState::ActiveBattlePassState(BattlePassInfo& info, BattlePassAnalytics& analytics,
                                             RewardService& rewards, SaveService& saves, const TimeService& time)
    : info_(info), analytics_(analytics), rewards_(rewards), saves_(saves), time_(time) {}

// --- Its beginning and its end

void ActiveBattlePassState::Initialize(const IRuntimeEvent& period) {
    auto& data = Change();
    period_ = &period;
    // A boost can end after its pass only if the clock was wrong when it was bought. The end isn't recalculated from
    // the duration, which may have been tuned since.
    data.boostEndTime = std::min(data.boostEndTime, time_.GetCurrentTimeStamp() + TimeLeft());
    if (const int today = time_.GetLocalWeekday(); std::exchange(data.lastDayOfWeekEnter, today) != today)
        ++data.totalActiveDays;
    ProgressUpdate.Raise();
    if (!std::exchange(data.isUnlockEventSent, true)) analytics_.TrackUnlocked(ForAnalytics());
    if (!std::exchange(data.isStartEventSent, true)) {
        analytics_.TrackStarted(ForAnalytics());
        analytics_.TrackProgress(ForAnalytics(), 1);
    }
}

void ActiveBattlePassState::OnFinished() {
    if (!IsRunning()) return;
    const auto pass = ForAnalytics();
    analytics_.TrackResult(
        pass, LastTotalCompletedStageNumber(),
        {.completedStageCount = Standing().completedStages,
         .completedCycledStageCount = Data().takenCycledRewardCount + CycledStage().readyToClaimCount,
         .activeDays = Data().totalActiveDays,
         .totalDays = period_->GetTotalDays()});

    auto& forgotten = info_.record->forgottenRewardsData;
    const auto cells = AvailableRewards();
    forgotten.rewards.Append(info_.config.Table().RewardsOf(cells));
    forgotten.rewards.Append(ReadyChestRewards());
    for (auto cell : cells) Change().collectedRewards.Add(cell);
    Change().takenCycledRewardCount += CycledStage().readyToClaimCount;
    forgotten.boughtLines = pass.boughtLines;
    forgotten.reachedStage = LastTotalCompletedStageNumber();
    forgotten.passName = pass.name;
    forgotten.battlePassId = info_.record->currentId;
    Change().isFinished = true;
    period_ = nullptr;
}

// --- Where the player stands

BattlePassAnalytics::Pass ActiveBattlePassState::ForAnalytics() const {
    BattlePassAnalytics::Pass pass;
    pass.name = fmt::format("{}_{}", info_.record->currentId, info_.record->analyticsData.battlePassNumber);
    if (period_) pass.minutesSinceStart = static_cast<int>(period_->GetPassedTime(time_.GetCurrentTimeStamp()) / 60);
    for (auto& lane : battlePassLanes)
        if (IsBought(lane.lane)) pass.boughtLines.emplace_back(lane.id);
    return pass;
}

bool ActiveBattlePassState::IsBought(Lane lane) const {
    return lane == Lane::Free || (lane == Lane::Silver ? Data().isSilverLaneBought : Data().isGoldLaneBought);
}

PassStanding ActiveBattlePassState::Standing() const {
    PassStanding standing{.completedStages = info_.config.CompletedStages(Data().progress),
                          .table = info_.config.Table(),
                          .claims = Data().collectedRewards};
    for (int column = 0; column < battlePassColumns; ++column)
        standing.ownedColumns[column] = IsBought(LaneOf({0, column}).lane);
    return standing;
}

CycledStageInfo ActiveBattlePassState::CycledStage() const {
    return info_.config.GetCycledStageInfo(Data().progress, Data().takenCycledRewardCount);
}

BattlePassStageInfo ActiveBattlePassState::NextStage() const {
    const int next = info_.config.CompletedStages(Data().progress);
    if (next == info_.config.Table().StageCount()) return CycledStage().Upcoming();
    return info_.config.GetStageInfo(next, Data().progress);
}

int ActiveBattlePassState::ClaimableCount() const {
    return static_cast<int>(AvailableRewards().size()) + CycledStage().readyToClaimCount;
}

std::int64_t ActiveBattlePassState::BoostRemainingTime() const {
    return Data().boostEndTime - time_.GetCurrentTimeStamp();
}

std::int64_t ActiveBattlePassState::BoostDuration() const {
    return std::min(info_.config.RewardConfig().boostDuration, TimeLeft());
}

// A boost that is tuned to last less than a day only has to fit into the pass.
bool ActiveBattlePassState::IsBoostWorthBuying() const {
    return BoostDuration() > 0 && TimeLeft() >= std::min(leastTimeForBoost, info_.config.RewardConfig().boostDuration);
}

std::int64_t ActiveBattlePassState::TimeLeft() const {
    return period_ ? std::max<std::int64_t>(period_->EndTime - time_.GetCurrentTimeStamp(), 0) : 0;
}

std::vector<RewardData> ActiveBattlePassState::ReadyChestRewards() const {
    auto& ofOne = info_.config.RewardConfig().cycledReward.rewards;
    std::vector<RewardData> rewards;
    for (int chests = CycledStage().readyToClaimCount; chests > 0; --chests)
        rewards.insert(rewards.end(), ofOne.begin(), ofOne.end());
    return rewards;
}

// --- What the player does

void ActiveBattlePassState::AddProgress(int amount) {
    if (!IsRunning()) return;
    if (const auto next = NextStage(); amount >= next.ProgressLeft())
        analytics_.TrackProgress(ForAnalytics(), next.StageNumber());
    Change().progress += std::clamp(amount, 0, mostPassProgress - Data().progress);
    saves_.Commit();
    ProgressUpdate.Raise();
}

void ActiveBattlePassState::SetStartButtonClicked() {
    if (!IsRunning()) return;
    Change().isStartButtonClicked = true;
    saves_.Commit();
}

void ActiveBattlePassState::BuyLane(Lane lane) {
    if (!IsRunning() || IsBought(lane)) return;
    (lane == Lane::Silver ? Change().isSilverLaneBought : Change().isGoldLaneBought) = true;
    saves_.Commit();
    analytics_.TrackUpgrade(ForAnalytics(), LastTotalCompletedStageNumber(), InfoOf(lane).id);
    LineBuy.Raise();
}

void ActiveBattlePassState::BuyBoost() {
    if (!IsRunning()) return;
    Change().boostEndTime = time_.GetCurrentTimeStamp() + BoostDuration();
    saves_.Commit();
}

Refusal ActiveBattlePassState::TryClaim(PassCell cell, Vec2 from) {
    if (!Standing().CanClaim(cell)) return Refusal::NotAvailable;
    return Claim({cell}, from);
}

Refusal ActiveBattlePassState::TryClaimAll(Vec2 from) { return Claim(AvailableRewards(), from); }

Refusal ActiveBattlePassState::Claim(const std::vector<PassCell>& cells, Vec2 from) {
    if (!IsRunning() || cells.empty()) return Refusal::NotAvailable;
    for (auto cell : cells) {
        Change().collectedRewards.Add(cell);
        auto& lane = LaneOf(cell);
        analytics_.TrackRewardTaken(ForAnalytics(), cell.stage + 1, lane.id, cell.column - lane.firstColumn);
    }
    Grant(info_.config.Table().RewardsOf(cells), from);
    return Refusal::None;
}

Refusal ActiveBattlePassState::TryClaimChests(Vec2 from) {
    const auto chests = CycledStage();
    if (!IsRunning() || chests.readyToClaimCount == 0) return Refusal::NotAvailable;
    const auto rewards = ReadyChestRewards();
    Change().takenCycledRewardCount += chests.readyToClaimCount;
    for (int chest = 1; chest <= chests.readyToClaimCount; ++chest)
        analytics_.TrackRewardTaken(ForAnalytics(), chests.stageIndex + chest,
                                    Constants::Analytics::BattlePass::RENEW_CHEST, 0);
    Grant(rewards, from);
    return Refusal::None;
}

void ActiveBattlePassState::Grant(const std::vector<RewardData>& rewards, Vec2 from) {
    rewards_.AccrueReward(rewards, FlyingFrom(from));
    RewardClaimed.Raise();
}

void ActiveBattlePassState::ClaimForgottenRewards(Vec2 from) {
    info_.record->forgottenRewardsData.rewards.Claim(rewards_, FlyingFrom(from));
    RewardClaimed.Raise();
}

}  // namespace mapwright
