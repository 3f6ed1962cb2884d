#pragma once
#include "engine/math/Geometry.h"
#include "features/events/IRuntimeEvent.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaInfo.h"
#include "features/goals/GoalChain.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class IGpmService;
class ITilePriceCalculationService;
class Map;
class PriceIncrementDataLayer;
class SecretsOfTheSeaAnalytics;
class TimeService;

// The sea chart: fifteen missions in five rows of three, a chest for each row and column, and a final chest for all
// missions. Each claim grants its rewards and commits at once. Between two runs, only forgotten rewards can be claimed.
class SecretsOfTheSeaEvent : public IRuntimeEvent {
public:
    static constexpr std::string_view ID = "SecretsOfTheSea";
    // The `GoalChainPolicy::variant` of the event's goals.
    static constexpr std::string_view MISSIONS = "SecretsOfTheSeaMissions";

    // `income` has to be the same as when the rewards were shown, since coins depend on it.
    struct Payment {
        Amount income = 0;
        Vec2 flyFrom;
    };

    struct Services {
        SecretsOfTheSeaInfo& info;
        SecretsOfTheSeaAnalytics& analytics;
        GoalChain::Services& forChain;
        const PriceIncrementDataLayer& increments;
        const IGpmService& gpm;
        const Map& map;
        ITilePriceCalculationService& tilePrices;
        const TimeService& time;
    };
    explicit SecretsOfTheSeaEvent(const Services& services);
    ~SecretsOfTheSeaEvent() override { EndRun(); }

    std::string_view Id() const override { return ID; }
    void Start() override;
    void Resume() override;
    void Tick() override;
    void Finish() override;
    void Dispose() override { EndRun(); }

    SecretsOfTheSeaGrid Grid() const;
    GoalItem* ActiveGoal(int missionId) const;  // nullptr once it is claimed
    int EventNumber() const { return info_.record->id; }
    bool IsSeenByPlayer() const { return chain_ && info_.record->isStartAnalyticsSent; }

    // The income from which rewards in coins are calculated now: the player's own, or the document's lower limit.
    Amount Income() const;
    std::vector<RewardData> GetRewardForMission(int missionId, Amount income) const;
    std::vector<RewardData> GetRewardForChest(int chest, Amount income) const;
    std::vector<RewardData> GetRewardForFinalChest(Amount income) const;
    std::vector<RewardData> ForgottenRewards(Amount income) const;
    bool HasForgottenRewards() const { return !info_.record->forgottenRewards.empty(); }

    Refusal TryClaimGoal(int missionId, const Payment& payment, std::string_view placement);
    Refusal TryClaimChest(int chest, const Payment& payment);
    Refusal TryClaimFinalChest(const Payment& payment);
    void ClaimForgottenRewards(const Payment& payment);

    void TrackScreenOpen(std::string_view screen);
    void TrackFirstLook();  // once in a run

    Event<> OnAnyRewardClaimed, OnForgottenRewardClaimed;

private:
    GoalChainPolicy Policy();
    std::vector<GoalInfo> Missions() const;
    void EndRun();
    void Grant(const std::vector<RewardData>& rewards, const Payment& payment, std::string_view placement);
    void ReportMilestone(std::string_view name);
    void ReportResult(std::string_view completionType);
    int DayNumber() const;

    const Services services_;
    SecretsOfTheSeaInfo& info_;
    std::optional<GoalChain> chain_;  // only during a run
};

}  // namespace mapwright
