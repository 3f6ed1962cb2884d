#pragma once
#include "engine/flow/Container.h"
#include "engine/math/Geometry.h"
#include "features/capture/record/CtUserData.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class AnalyticsManager;
class CtConfigProvider;
class CtDataLayer;
class CtPriceIncrementDataLayer;
class RewardService;
class Signals;
class TimeService;
class WalletService;
struct CtBattlePassConfig;

// The event's own pass: a ladder of stages, each with a free and a premium reward, which the player climbs by earning
// event coins. Each of the event's two scenes has its own instance, and both use the same record. Stages are counted
// from 0.
class CtBattlePassEvent {
public:
    static constexpr std::string_view PREMIUM_OFFER_PRODUCT_ID = "mapwright_offer_ct_battle_pass";
    static constexpr std::string_view PREMIUM_PLUS_OFFER_PRODUCT_ID = "mapwright_offer_ct_battle_pass_plus";

    struct Services {
        const CtConfigProvider& config;
        CtDataLayer& event;
        Factory<CtPriceIncrementDataLayer> makeIncrements;
        WalletService& wallet;
        RewardService& rewards;
        AnalyticsManager& analytics;
        const TimeService& time;
        Signals& signals;
    };
    explicit CtBattlePassEvent(const Services& services);
    ~CtBattlePassEvent();

    // Called by CaptureTerritoriesEvent and CtInsideEvent. None of these functions commits.
    void Initialize();  // from now on, premium can be bought, even between runs
    void Start(std::int64_t startTime, std::int64_t endTime);
    void Resume(std::int64_t startTime, std::int64_t endTime);
    void StopCounting();  // coins no longer count; premium can still be bought
    void Finish();        // unclaimed rewards become forgotten rewards
    void Dispose();

    std::int64_t StartTime = 0, EndTime = 0;

    const CtBattlePassConfig& Config() const;
    const CtBattlePassData& Data() const;
    const PassTable& Rewards() const { return rewardTable_; }
    int ReachedStageNumber() const { return Data().stageIndex + 1; }
    bool HasNextStage() const { return ReachedStageNumber() < Rewards().StageCount(); }
    bool HasPremium() const;
    int PremiumPlusStages() const;  // how many stages premium plus would add now
    bool IsMarkerVisible() const;

    // The coins earned since a stage was reached, and how many the next stage needs.
    Amount GetStageProgress(int stage) const;
    Amount GetTargetStageProgress(int stage);

    bool IsRewardReadyToClaim(PassCell cell) const { return Standing().CanClaim(cell); }
    std::vector<PassCell> AvailableRewards() const;      // the free ones first
    std::vector<RewardData> PremiumRewardsLeft() const;  // on reached stages, whether premium is bought or not
    // The lowest reached stage with a reward to claim, and the reward that a stage shows.
    std::optional<int> TryGetFirstUncollectedIndex() const;
    const RewardData& GetStageReward(int stage) const;
    Refusal TryClaimReward(PassCell cell, Vec2 from);  // currencies fly from the point

    void AddProgressDebug(Amount coins) { OnCoinsChanged(coins); }  // as if the player had earned them

    Event<> StageUnlock, ProgressChange, RewardClaim, PremiumBought;

private:
    CtBattlePassData& Change();
    PassStanding Standing() const;
    bool IsOver() const;
    int StagesWithTarget() const;
    Amount TargetOf(int stage) const;
    Amount GetProgressForStage(int stage) const;
    int GetReachedStageIndex() const;

    void OnCoinsChanged(Amount change);
    void OnOfferPurchased(std::string_view offerId);
    void OnPremiumPlusBought();
    void MoveToForgotten();

    const Services services_;
    std::unique_ptr<CtPriceIncrementDataLayer> increments_;  // of the run
    PassTable rewardTable_;
    Connection purchases_, coins_;
};

}  // namespace mapwright
