#pragma once
#include "services/wrapper/IAnalyticsService.h"

namespace mapwright {

class AnalyticsManager;
class Json;
class LostTreasuresInfo;
class TimeService;
struct LostTreasuresMilestone;

// Reports the event, and counts what has happened since the last `TrackEventMilestone` and in the whole event. It
// learns of gained and spent pickaxes through `ILostTreasuresAnalytics`.
class LostTreasuresAnalytics : public ILostTreasuresAnalytics {
public:
    LostTreasuresAnalytics(LostTreasuresInfo& info, AnalyticsManager& analytics, const TimeService& time)
        : info_(info), analytics_(analytics), time_(time) {}

    void SetStartTime(std::int64_t startTime) { startTime_ = startTime; }

    void TrackEventAvailable();
    void TrackScreenOpen(std::string_view screenName);
    void TrackEventStarted();
    // Reports that the player has chosen a top reward; `how` says what led to the choice.
    void TrackEventMilestone(std::string_view how);
    void TrackMilestoneCollected(const LostTreasuresMilestone& milestone);
    void TrackEventResult();

    void OnStoneOpened();
    void OnGoalFinished();        // its last stage was claimed
    void OnMilestoneCollected();  // before its chest is granted; the report comes after, as it includes the pickaxes

    void TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance, std::string_view place) override;
    void TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance, std::string_view place) override;

private:
    int DaysSinceStart() const;  // from 1; 0 between two events
    int Stage() const;
    Json Parameters() const;
    void ReportCurrency(std::string_view name, Amount amount, Amount before, std::string_view place);

    LostTreasuresInfo& info_;
    AnalyticsManager& analytics_;
    const TimeService& time_;
    std::int64_t startTime_ = 0;
};

}  // namespace mapwright
