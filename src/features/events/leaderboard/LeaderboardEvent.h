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

// What differs between leaderboards. The owner saves the records, and has to keep them for as long as the event lives.
struct LeaderboardRules {
    ResourceId coin;  // what the player earns of this counts in their score
    std::function<LeaderboardConfigSettings()> settings;
    LeaderboardData& data;
    LeaderBoardMemberData& memberData;
    const IGpmService& income;  // the contestants earn a part of it
    const OfflineInfoService& absence;
    Event<>& LevelFinished;
    std::string rewardPlacement;
    LeaderboardAnalytics* analytics = nullptr;  // if null, nothing is reported
};

// A timed ranking of the player among contestants. The calendar runs the main map's leaderboard; a scene with one of
// its own creates it from its `LeaderboardRules`, and calls it as the calendar would.
class LeaderboardEvent : public IRuntimeEvent {
public:
    static constexpr std::string_view ID = "Leaderboard";
    static inline bool IsDebugEnabled = false;  // the rows show more details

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
    Event<> TimerUpdate;  // with each second of play, and when the event begins, resumes or ends
    Event<> RewardClaimed;

    // --- What the player does

    void ClickGo();
    bool HasUnclaimedReward() const { return isAvailable_ && Data().IsRewardAvailable(); }
    // The reward for the unclaimed result, according to the current settings.
    std::vector<RewardData> UnclaimedReward() const;
    // Grants the reward and removes it from the record in one commit. Currencies fly from the point `from`.
    void ClaimReward(Vec2 from);
    // Whether the members are still those of the unclaimed result, so that the table can show how it ended.
    bool AreFinalStandingsKnown() const;
    void ShowFinalStandings();

    void TrackScreenOpen(std::string_view window) const;

    // --- For testers

    void SetDebugCollectedCoins(Amount coins);
    // Starts the next leaderboard, with new contestants, as if its period had begun at `startTime`.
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
