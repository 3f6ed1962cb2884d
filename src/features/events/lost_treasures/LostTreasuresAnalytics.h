#pragma once
#include "services/wrapper/IAnalyticsService.h"

namespace mapwright {

class AnalyticsManager;
class Json;
class LostTreasuresInfo;
class TimeService;
struct LostTreasuresMilestone;

// Reports the event, and counts for its reports what happened since the last one and in the whole event. Of pickaxes it
// hears by itself.
class LostTreasuresAnalytics : public ILostTreasuresAnalytics {
public:
    LostTreasuresAnalytics(LostTreasuresInfo& info, AnalyticsManager& analytics, const TimeService& time)
        : info_(info), analytics_(analytics), time_(time) {}

    void SetStartTime(std::int64_t startTime) { startTime_ = startTime; }

    void TrackEventAvailable();
    void TrackScreenOpen(std::string_view screenName);
    void TrackEventStarted();
    // The player has chosen a top reward: how he got there.
    void TrackEventMilestone(std::string_view how);
    void TrackMilestoneCollected(const LostTreasuresMilestone& milestone);
    void TrackEventResult();

    void OnStoneOpened();
    void OnGoalFinished();        // its last stage was claimed
    void OnMilestoneCollected();  // before its chest is granted, whose pickaxes belong to what is told of it

    void TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance, std::string_view place) override;
    void TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance, std::string_view place) override;

private:
    int DaysSinceStart() const;  // the first day is 1, and 0 is between two events
    int Stage() const;
    Json Parameters() const;
    void ReportCurrency(std::string_view name, Amount amount, Amount before, std::string_view place);

    LostTreasuresInfo& info_;
    AnalyticsManager& analytics_;
    const TimeService& time_;
    std::int64_t startTime_ = 0;
};

}  // namespace mapwright
