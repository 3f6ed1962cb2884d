#pragma once
#include <string_view>

namespace mapwright {

class AnalyticsManager;

// Reports the runs of the event. The index is the run's number, from 1.
class SecretsOfTheSeaAnalytics {
public:
    explicit SecretsOfTheSeaAnalytics(AnalyticsManager& analytics) : analytics_(analytics) {}

    void TrackEventIsAvailable(int index);
    void TrackEventScreenOpen(int index, int dayNumber, std::string_view screenName);
    void TrackEventStarted(int index);
    void TrackEventMilestone(int index, int dayNumber, std::string_view milestoneName);
    void TrackEventResult(int index, std::string_view completionType, int dayNumber, int claimedMissions,
                          int claimedChests);

private:
    AnalyticsManager& analytics_;
};

}  // namespace mapwright
