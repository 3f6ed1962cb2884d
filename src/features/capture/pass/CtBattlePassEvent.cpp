#include "features/capture/pass/CtBattlePassEvent.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/economy/CtPriceIncrementDataLayer.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/battle_pass/BattlePassAnalyticsNames.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/session/TimeService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/OfferSignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {

CtBattlePassEvent::CtBattlePassEvent(const Services& services) : services_(services) {}

CtBattlePassEvent::~CtBattlePassEvent() = default;

// --- A run

void CtBattlePassEvent::Initialize() {
    std::vector<RewardData> rewards;
    for (auto& stage : Config().stages) rewards.insert(rewards.end(), {stage.free, stage.premium});
    increments_ = services_.makeIncrements();
    rewardTable_ = PassTable(CtBattlePassData::columns, std::move(rewards));
    purchases_ = services_.signals.Get<OfferPurchaseSuccessSignal>().Connect(
        [this](const OfferPurchaseSuccessSignal& signal) { OnOfferPurchased(signal.offerId); });
}

void CtBattlePassEvent::Start(std::int64_t startTime, std::int64_t endTime) {
    Change().stageIndex = 0;
    Resume(startTime, endTime);
}

void CtBattlePassEvent::Resume(std::int64_t startTime, std::int64_t endTime) {
    StartTime = startTime;
    EndTime = endTime;
    increments_ = services_.makeIncrements();
    OnCoinsChanged(0);
    coins_ = services_.wallet.TryGetStorage(CtConstants::Resource::COIN)->AddedOrRemoved.Connect([this](auto& change) {
        OnCoinsChanged(change.amount);
    });
}

void CtBattlePassEvent::StopCounting() { coins_.Close(); }

void CtBattlePassEvent::Finish() {
    MoveToForgotten();
    StopCounting();
}

void CtBattlePassEvent::Dispose() {
    StopCounting();
    purchases_.Close();
}

// --- Where the player stands

const CtBattlePassConfig& CtBattlePassEvent::Config() const { return services_.config.Config().battlePassConfig; }
const CtBattlePassData& CtBattlePassEvent::Data() const { return services_.event->run.battlePassData; }
CtBattlePassData& CtBattlePassEvent::Change() { return services_.event->run.battlePassData; }
bool CtBattlePassEvent::HasPremium() const { return services_.event->run.hasPremium; }
bool CtBattlePassEvent::IsOver() const { return services_.time.GetCurrentTimeStamp() >= EndTime; }

int CtBattlePassEvent::PremiumPlusStages() const {
    return HasNextStage() ? std::min(Rewards().StageCount() - ReachedStageNumber(), Config().premiumPlusStages) : 0;
}

bool CtBattlePassEvent::IsMarkerVisible() const {
    return !services_.event->hasSeenBattlePass || TryGetFirstUncollectedIndex();
}

int CtBattlePassEvent::StagesWithTarget() const {
    return static_cast<int>(std::min(services_.config.CurrentStagesProgress().size(), Config().stages.size()));
}

Amount CtBattlePassEvent::TargetOf(int stage) const {
    if (const auto fixed = Data().targetStageProgressDictionary.find(stage);
        fixed != Data().targetStageProgressDictionary.end())
        return fixed->second;
    return Truncate(static_cast<float>(services_.config.CurrentStagesProgress()[stage]) *
                    increments_->GetBattlePassStageProgress());
}

Amount CtBattlePassEvent::GetProgressForStage(int stage) const {
    Amount sum = 0;
    for (int passed = 0; passed <= std::min(stage, StagesWithTarget() - 1); ++passed)
        sum = AddSaturated(sum, TargetOf(passed));
    return sum;
}

int CtBattlePassEvent::GetReachedStageIndex() const {
    Amount left = Data().progress;
    int reached = -1;
    for (int stage = 0; stage < StagesWithTarget() && left >= TargetOf(stage); ++stage) {
        left -= TargetOf(stage);
        reached = stage;
    }
    return reached;
}

Amount CtBattlePassEvent::GetStageProgress(int stage) const {
    return SubtractSaturated(Data().progress, GetProgressForStage(stage));
}

// With the new formula, a target depends on the income at the first call for it, and doesn't change after that.
Amount CtBattlePassEvent::GetTargetStageProgress(int stage) {
    const int next = stage + 1;
    if (next >= StagesWithTarget()) return 0;
    if (Config().IsNewProgressFormula()) {
        const float ofIncome = Config().stages[next].gpmMultiplier * static_cast<float>(services_.event->run.gpm) *
                               increments_->GetBattlePassStageProgress();
        Change().targetStageProgressDictionary.emplace(next, std::max(TargetOf(next), Truncate(ofIncome)));
    }
    return TargetOf(next);
}

PassStanding CtBattlePassEvent::Standing() const {
    PassStanding standing{.completedStages = std::min(ReachedStageNumber(), Rewards().StageCount()),
                          .table = Rewards(),
                          .claims = Data().collectedRewardIds};
    standing.ownedColumns[CtBattlePassData::Free] = true;
    standing.ownedColumns[CtBattlePassData::Premium] = HasPremium();
    return standing;
}

std::vector<PassCell> CtBattlePassEvent::AvailableRewards() const {
    auto cells = Rewards().Claimable(Standing());
    std::ranges::stable_sort(cells, {}, &PassCell::column);
    return cells;
}

std::vector<RewardData> CtBattlePassEvent::PremiumRewardsLeft() const {
    auto standing = Standing();
    standing.ownedColumns.reset().set(CtBattlePassData::Premium);
    return Rewards().RewardsOf(Rewards().Claimable(standing));
}

std::optional<int> CtBattlePassEvent::TryGetFirstUncollectedIndex() const {
    const auto standing = Standing();
    for (int stage = 0; stage < standing.completedStages; ++stage)
        for (int column = 0; column < CtBattlePassData::columns; ++column)
            if (standing.CanClaim({stage, column})) return stage;
    return std::nullopt;
}

const RewardData& CtBattlePassEvent::GetStageReward(int stage) const {
    const PassCell premium{stage, CtBattlePassData::Premium}, free{stage, CtBattlePassData::Free};
    const bool showsPremium = HasPremium() && !Data().collectedRewardIds.Has(premium);
    return Rewards().RewardOf((showsPremium && Rewards().HasReward(premium)) || !Rewards().HasReward(free) ? premium
                                                                                                           : free);
}

// --- Progress, claims and purchases

void CtBattlePassEvent::OnCoinsChanged(Amount change) {
    if (change < 0) return;
    Change().progress = AddSaturated(Data().progress, change);
    ProgressChange.Raise();
    const int reached = GetReachedStageIndex();
    if (std::exchange(Change().stageIndex, reached) == reached) return;
    GetTargetStageProgress(reached);
    StageUnlock.Raise();
}

// Refuses cards that this scene doesn't know: the player can claim them on the main map.
Refusal CtBattlePassEvent::TryClaimReward(PassCell cell, Vec2 from) {
    if (!IsRewardReadyToClaim(cell) || services_.rewards.GetInfo(Rewards().RewardOf(cell)).icon.empty())
        return Refusal::NotAvailable;
    const auto minutes = (services_.time.GetCurrentTimeStamp() - StartTime) / 60;
    services_.analytics.TrackEvent(Constants::Analytics::BattlePass::REWARD_TAKEN, 0,
                                   Truncate<int>(static_cast<double>(minutes)),
                                   Constants::Analytics::Events::BATTLE_PASS, CtBattlePassRewardId(cell));
    Change().collectedRewardIds.Add(cell);
    services_.rewards.AccrueReward(
        {Rewards().RewardOf(cell)},
        {.placement = CtConstants::AnalyticsPlacements::EventPlacement(CtConstants::BattlePass::BATTLE_PASS_NAME),
         .flyResourceStartPosition = from});
    RewardClaim.Raise();
    return Refusal::None;
}

// These changes are committed together with the purchase.
void CtBattlePassEvent::OnOfferPurchased(std::string_view offerId) {
    if (offerId != PREMIUM_OFFER_PRODUCT_ID && offerId != PREMIUM_PLUS_OFFER_PRODUCT_ID) return;
    const bool isPlus = offerId == PREMIUM_PLUS_OFFER_PRODUCT_ID;
    if (isPlus) OnPremiumPlusBought();
    services_.event->run.hasPremium = true;
    services_.event->run.ctAnalyticsData.battlePassPremiumIndex = isPlus ? 2 : 1;
    if (IsOver()) MoveToForgotten();
    PremiumBought.Raise();
}

// Adds the coins that all stages up to the new one require, so the next coin earned may reach even later stages.
void CtBattlePassEvent::OnPremiumPlusBought() {
    const int added = PremiumPlusStages();
    if (added == 0) return;
    Change().stageIndex += added;
    Change().progress = AddSaturated(Data().progress, GetProgressForStage(Data().stageIndex));
    GetTargetStageProgress(Data().stageIndex);
    StageUnlock.Raise();
    ProgressChange.Raise();
}

// Marks the rewards as claimed, so that a player who buys premium after the end gets nothing twice.
void CtBattlePassEvent::MoveToForgotten() {
    const auto cells = AvailableRewards();
    Change().forgottenRewards.Append(Rewards().RewardsOf(cells));
    for (auto cell : cells) Change().collectedRewardIds.Add(cell);
}

}  // namespace mapwright
