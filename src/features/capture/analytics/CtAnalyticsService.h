#pragma once
#include "engine/data/Json.h"
#include "services/wrapper/IAnalyticsService.h"

namespace mapwright {

class AlarmOfflineClockManager;
class AnalyticsManager;
class CtDataLayer;
class GoalItem;
class InventoryItem;
class TimeService;
struct CtAnalyticsData;
struct SoftUpgradeItem;

// Reports the progress of the territory event's run, from both of its scenes. The counters are in the event's record.
class CtAnalyticsService : public ICtAnalytics {
public:
    CtAnalyticsService(AnalyticsManager& manager, CtDataLayer& event, const AlarmOfflineClockManager& clocks,
                       const TimeService& time)
        : manager_(manager), event_(event), clocks_(clocks), time_(time) {}

    void SetTime(std::int64_t startTime, std::int64_t endTime);
    int DaysSinceStart() const;  // the first day is 1

    void TrackEventAvailable();
    void TrackEventStarted();
    void TrackScreenOpen(std::string_view screenName);  // ignored after the end of the run
    void TrackEventResult();

    // These update the counters and report milestones.
    void OnStageReached(int stageNumber);  // of the pass, counted from 1; several may be reached at once
    void OnLeaderboardPlace(int place);
    void OnHexCaptured(std::string_view previousOwner);
    void OnSoftUpgradeBought(const SoftUpgradeItem& upgrade);
    void OnGoalFinished(const GoalItem& goal);
    void OnAdvisorUpgraded(const InventoryItem& advisor);

    void TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance, std::string_view place) override;
    void TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance, std::string_view place) override;

private:
    enum class Day { LeftOut, Included };  // whether to report the day of the run, if its start is known

    CtAnalyticsData& Data();
    std::string Parameters(Day day, Json::Members more = {});
    void TrackMilestone(int number, Json::Members more);
    std::string_view PlacementOfTokens(std::string_view source) const;

    AnalyticsManager& manager_;
    CtDataLayer& event_;
    const AlarmOfflineClockManager& clocks_;
    const TimeService& time_;
    std::int64_t startTime_ = 0, endTime_ = 0;
};

}  // namespace mapwright
