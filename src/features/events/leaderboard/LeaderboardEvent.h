#pragma once
#include "engine/flow/Scope.h"
#include "engine/math/Geometry.h"
#include "features/events/IRuntimeEvent.h"
#include "features/events/leaderboard/LeaderboardAnalytics.h"
#include "features/events/leaderboard/MainLeaderboardUpdater.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class IntervalTickService;
class LeaderboardSettings;
class RewardService;
class SaveService;
class Signals;
class TimeService;
class WalletService;
struct DeviceEvents;

// What one leaderboard has of its own. The records lie where their owner saves them, for as long as the event lives.
struct LeaderboardRules {
    ResourceId coin;  // what the player earns of this is his score
    std::function<LeaderboardConfigSettings()> settings;
    LeaderboardData& data;
    LeaderBoardMemberData& memberData;
    const IGpmService& income;  // on which that of the contestants depends
    const OfflineInfoService& absence;
    Event<>& LevelFinished;
    std::string rewardPlacement;
    LeaderboardAnalytics* analytics = nullptr;  // nothing is told without them
};

// A timed ranking of the player among contestants. The calendar runs the one of the main map; a scene with a
// leaderboard of its own makes it from its `LeaderboardRules`, and calls it as the calendar would.
class LeaderboardEvent : public IRuntimeEvent {
public:
    static constexpr std::string_view ID = "Leaderboard";
    static inline bool IsDebugEnabled = false;  // the rows tell more

    struct Services {
        const TimeService& time;
        IntervalTickService& ticks;
        Signals& signals;
        WalletService& wallet;
        RewardService& rewards;
        SaveService& saves;
        LeaderboardSettings& looks;
        DeviceEvents& device;
    };

    LeaderboardEvent(const LeaderboardRules& rules, const Services& services);

    std::string_view Id() const override { return ID; }
    void Initialize() override;  // throws without a usable document
    void Start() override;
    void Resume() override;
    void Finish() override;
    bool TakeBackEnd(bool hasNextBegun) override;
    void Dispose() override { period_.End(); }

    const Leaderboard& Board() const { return board_; }
    const LeaderboardData& Data() const { return rules_.data; }

    Event<> DataUpdate;   // the table or what the player did may have changed
    Event<> TimerUpdate;  // another second of play has passed, or the event is over
    Event<> RewardClaimed;

    // --- What the player does

    void ClickGo();
    // For the place that waits to be paid, as places are paid now.
    bool HasUnclaimedReward() const { return isAvailable_ && Data().IsRewardAvailable(); }
    std::vector<RewardData> UnclaimedReward() const;
    // He gets it, and the record loses it, in one commit. Currencies fly from the point.
    void ClaimReward(Vec2 from);
    // Whether the members are still those of the result that waits. Then the table may show how it ended.
    bool AreFinalStandingsKnown() const;
    void ShowFinalStandings();

    void TrackScreenOpen(std::string_view window) const;

    // --- For testers

    void SetDebugCollectedCoins(Amount coins);
    // As if the next period had begun then: new contestants, of its entry.
    void DebugStartNext(std::int64_t startTime);

private:
    void WriteNextActivePhaseData();
    void ConstructLeaderboard();
    void KeepScheduleWithinPeriod();
    void CatchUp();
    void FollowPlayer();
    Flow<> UpdateLevels();
    void OnEachSecondPassed();
    void OnCoinsEarned(Amount coins);
    void OnLevelFinished();
    void UpdateDifficulty();
    void Pay(const std::vector<RewardData>& rewards, std::optional<Vec2> from = std::nullopt);

    LeaderboardRules rules_;
    const Services services_;
    LeaderboardConfigSettings settings_;
    Leaderboard board_;
    MainLeaderboardUpdater updater_;
    bool isAvailable_ = false;
    Scope period_;
};

}  // namespace mapwright
