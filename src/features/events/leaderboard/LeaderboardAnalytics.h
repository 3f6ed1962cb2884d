#pragma once
#include "engine/data/Json.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class AnalyticsDataAggregator;
class AnalyticsManager;

// Reports the leaderboard. The difficulty in these reports is the index of the settings entry.
class LeaderboardAnalytics {
public:
    struct MilestoneData {
        int id, day, place, dailyCompletedLevels;
        Amount dailyEventPoints;
        std::int64_t dailyActiveTime;
        int difficulty;
    };
    struct ResultData {
        int id, place, totalCompletedLevels;
        std::int64_t totalActiveTime;
        Amount totalPoints;
        int difficulty;
    };

    LeaderboardAnalytics(AnalyticsManager& analytics, const AnalyticsDataAggregator& progress)
        : analytics_(analytics), progress_(progress) {}

    void TrackEventIsAvailable(int id, int difficulty);
    void TrackEventScreenOpen(int id, std::string_view windowName, int difficulty);
    void TrackEventStarted(int id, int difficulty);
    void TrackEventMilestone(const MilestoneData& milestone);
    void TrackEventResult(const ResultData& result);

private:
    void Track(std::string_view event, Json::Members parameters);

    AnalyticsManager& analytics_;
    const AnalyticsDataAggregator& progress_;
};

}  // namespace mapwright
