#include "features/events/secrets_of_the_sea/SecretsOfTheSeaAnalytics.h"

#include <fmt/format.h>

#include "features/events/secrets_of_the_sea/SecretsOfTheSeaAnalyticsNames.h"
#include "services/wrapper/AnalyticsManager.h"

namespace mapwright {
namespace {

namespace Names = Constants::Analytics::SecretsOfTheSea;

Json Parameters(int index) {
    return Json::Object(
        {{"event_name", fmt::format("{}_{}", Names::EVENT_NAME, index)}, {"event_type", Names::EVENT_NAME}});
}

}  // namespace

void SecretsOfTheSeaAnalytics::TrackEventIsAvailable(int index) {
    analytics_.TrackEvent(Names::IS_AVAILABLE, 0, 0, Parameters(index).Write(), "");
}

void SecretsOfTheSeaAnalytics::TrackEventScreenOpen(int index, int dayNumber, std::string_view screenName) {
    auto parameters = Parameters(index);
    parameters.Set("day_number", dayNumber);
    analytics_.TrackEvent(Names::SCREEN_OPEN, 0, 0, parameters.Write(), screenName);
}

void SecretsOfTheSeaAnalytics::TrackEventStarted(int index) {
    analytics_.TrackEvent(Names::STARTED, 0, 0, Parameters(index).Write(), "");
}

void SecretsOfTheSeaAnalytics::TrackEventMilestone(int index, int dayNumber, std::string_view milestoneName) {
    auto parameters = Parameters(index);
    parameters.Set("day_number", dayNumber);
    parameters.Set("milestone_name", milestoneName);
    analytics_.TrackEvent(Names::MILESTONE, 0, 0, parameters.Write(), "");
}

void SecretsOfTheSeaAnalytics::TrackEventResult(int index, std::string_view completionType, int dayNumber,
                                                int claimedMissions, int claimedChests) {
    auto parameters = Parameters(index);
    parameters.Set("completion_type", completionType);
    parameters.Set("day_number", dayNumber);
    parameters.Set("quests_count", claimedMissions);
    parameters.Set("chests_count", claimedChests);
    analytics_.TrackEvent(Names::RESULT, 0, 0, parameters.Write(), "");
}

}  // namespace mapwright
