#include "features/events/leaderboard/LeaderboardAnalytics.h"

#include <fmt/format.h>

#include "features/events/leaderboard/LeaderboardAnalyticsNames.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/WrapperAnalyticsNames.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {
namespace {

namespace Names = Constants::Analytics::Leaderboard;
using namespace Constants::Analytics::Event;

std::string EventName(int id) { return fmt::format(Names::EVENT_NAME, id); }

}  // namespace

void LeaderboardAnalytics::TrackEventIsAvailable(int id, int difficulty) {
    Track(EVENT_IS_AVAILABLE, {{"event_name", EventName(id)}, {"difficulty", difficulty}});
}

void LeaderboardAnalytics::TrackEventScreenOpen(int id, std::string_view windowName, int difficulty) {
    const auto parameters = Json::Object({{"event_name", EventName(id)}, {"difficulty", difficulty}});
    analytics_.TrackEvent(EVENT_SCREEN_OPEN, 0, 0, parameters.Write(), windowName);
}

void LeaderboardAnalytics::TrackEventStarted(int id, int difficulty) {
    Track(EVENT_STARTED, {{"event_name", EventName(id)}, {"difficulty", difficulty}});
}

void LeaderboardAnalytics::TrackEventMilestone(const MilestoneData& milestone) {
    Track(EVENT_MILESTONE, {{"event_name", EventName(milestone.id)},
                            {"milestone_name", fmt::format(Names::MILESTONE_NAME, milestone.day)},
                            {"place", milestone.place},
                            {"lvl_count", milestone.dailyCompletedLevels},
                            {"score", milestone.dailyEventPoints},
                            {"active_time", milestone.dailyActiveTime},
                            {"difficulty", milestone.difficulty}});
}

void LeaderboardAnalytics::TrackEventResult(const ResultData& result) {
    Track(EVENT_RESULT, {{"event_name", EventName(result.id)},
                         {"place", result.place},
                         {"lvl_count", result.totalCompletedLevels},
                         {"score", result.totalPoints},
                         {"active_time", result.totalActiveTime},
                         {"difficulty", result.difficulty}});
}

void LeaderboardAnalytics::Track(std::string_view event, Json::Members parameters) {
    analytics_.TrackEvent(event, 0, 0, Json::Object(std::move(parameters)).Write(), progress_.GetLevelDataJson());
}

}  // namespace mapwright
