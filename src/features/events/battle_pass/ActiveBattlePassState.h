#pragma once
#include "engine/flow/Event.h"
#include "engine/math/Geometry.h"
#include "features/events/battle_pass/BattlePassAnalytics.h"
#include "features/events/battle_pass/BattlePassConstants.h"
#include "features/events/battle_pass/BattlePassInfo.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class IRuntimeEvent;
class RewardService;
class TimeService;

// The current or last pass: how far the player has come in it, and everything they can do in it. It can be read at any
// time, but changes only between `Initialize` and `OnFinished`. Functions that change it also commit.
class ActiveBattlePassState {
public:
    ActiveBattlePassState(BattlePassInfo& info, BattlePassAnalytics& analytics, RewardService& rewards,
                          SaveService& saves, const TimeService& time);

    // Only the event calls these two; the calendar commits after them.
    void Initialize(const IRuntimeEvent& period);
    void OnFinished();

    bool IsRunning() const { return period_ != nullptr; }
    const ActiveBattlePassData& Data() const { return info_.record->stateData.data; }
    BattlePassAnalytics::Pass ForAnalytics() const;

    bool IsBought(Lane lane) const;
    PassStanding Standing() const;
    CycledStageInfo CycledStage() const;
    BattlePassStageInfo NextStage() const;  // after the last stage, the next repeating chest
    int LastTotalCompletedStageNumber() const { return NextStage().stageIndex; }
    std::vector<PassCell> AvailableRewards() const { return info_.config.Table().Claimable(Standing()); }
    int ClaimableCount() const;  // including the chests
    std::int64_t BoostRemainingTime() const;
    std::int64_t BoostDuration() const;  // of a boost bought now; no boost outlasts its pass
    bool IsBoostWorthBuying() const;

    void AddProgress(int amount);
    void SetStartButtonClicked();
    void BuyLane(Lane lane);
    void BuyBoost();

    // Claimed currencies fly across the screen from the point `from`.
    Refusal TryClaim(PassCell cell, Vec2 from);
    Refusal TryClaimAll(Vec2 from);  // without the chests
    Refusal TryClaimChests(Vec2 from);
    void ClaimForgottenRewards(Vec2 from);  // whether or not a pass runs

    Event<> ProgressUpdate, LineBuy, RewardClaimed;

private:
    ActiveBattlePassData& Change() { return info_.record->stateData.data; }
    std::int64_t TimeLeft() const;
    std::vector<RewardData> ReadyChestRewards() const;
    Refusal Claim(const std::vector<PassCell>& cells, Vec2 from);
    void Grant(const std::vector<RewardData>& rewards, Vec2 from);

    BattlePassInfo& info_;
    BattlePassAnalytics& analytics_;
    RewardService& rewards_;
    SaveService& saves_;
    const TimeService& time_;
    const IRuntimeEvent* period_ = nullptr;
};

}  // namespace mapwright
