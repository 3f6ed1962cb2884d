#include "features/events/lost_treasures/LostTreasuresAnalytics.h"

#include <fmt/format.h>

#include "features/events/lost_treasures/LostTreasuresAnalyticsNames.h"
#include "features/events/lost_treasures/LostTreasuresInfo.h"
#include "services/core/session/TimeService.h"
#include "services/wrapper/AnalyticsManager.h"

namespace mapwright {
namespace {

namespace Names = Constants::Analytics::LostTreasures;

void Add(Json& parameters, std::string_view nameOfStones, const LostTreasuresAnalyticsData::Counters& counters) {
    parameters.Set(nameOfStones, counters.stonesOpened);
    parameters.Set("pickaxes_obtained", counters.pickaxesEarned);
    parameters.Set("pickaxes_spent", counters.pickaxesSpent);
    parameters.Set("goals", counters.completedGoals);
}

}  // namespace

int LostTreasuresAnalytics::DaysSinceStart() const {
    if (startTime_ == 0) return 0;
    return static_cast<int>((time_.GetCurrentTimeStamp() - startTime_) / secondsPerDay) + 1;
}

int LostTreasuresAnalytics::Stage() const { return info_.record->excavationPassProgress.stageIndex; }

Json LostTreasuresAnalytics::Parameters() const {
    return Json::Object(
        {{"event_name", fmt::format("{}_{}", Names::EVENT, info_.CurrentPassIndex())}, {"event_type", Names::EVENT}});
}

void LostTreasuresAnalytics::TrackEventAvailable() {
    analytics_.TrackEvent("event_is_available", 0, 0, Parameters().Write());
}

void LostTreasuresAnalytics::TrackScreenOpen(std::string_view screenName) {
    analytics_.TrackEvent("event_screen_open", DaysSinceStart(), Stage(), Parameters().Write(), screenName);
}

void LostTreasuresAnalytics::TrackEventStarted() {
    analytics_.TrackEvent("event_started", DaysSinceStart(), 0, Parameters().Write());
}

void LostTreasuresAnalytics::TrackEventMilestone(std::string_view how) {
    auto& stage = info_.record->analyticsData.stage;
    const bool isFullyOpened = stage.stonesOpened == info_.record->excavationPassProgress.stageNeededProgress;
    auto parameters = Parameters();
    parameters.Set("milestone_name", isFullyOpened ? Names::FULL_COMPLETE : how);
    Add(parameters, "stones_broken", stage);
    parameters.Set("milestone_chests_opened", stage.milestonesClaimed);
    analytics_.TrackEvent("event_milestone", DaysSinceStart(), Stage(), parameters.Write());
    stage = {};
}

void LostTreasuresAnalytics::TrackEventResult() {
    auto& total = info_.record->analyticsData.total;
    auto parameters = Parameters();
    Add(parameters, "stones_opened", total);
    parameters.Set("rounds", Stage());
    parameters.Set("milestone_chests_opened", total.milestonesClaimed);
    analytics_.TrackEvent("event_result", 0, Stage(), parameters.Write());
}

void LostTreasuresAnalytics::OnStoneOpened() {
    auto& [total, stage] = info_.record->analyticsData;
    ++total.stonesOpened;
    ++stage.stonesOpened;
}

void LostTreasuresAnalytics::OnGoalFinished() {
    auto& [total, stage] = info_.record->analyticsData;
    ++total.completedGoals;
    ++stage.completedGoals;
}

void LostTreasuresAnalytics::OnMilestoneCollected() {
    auto& [total, stage] = info_.record->analyticsData;
    ++total.milestonesClaimed;
    ++stage.milestonesClaimed;
}

void LostTreasuresAnalytics::TrackMilestoneCollected(const LostTreasuresMilestone& milestone) {
    auto& total = info_.record->analyticsData.total;
    auto parameters = Parameters();
    parameters.Set("milestone_name", fmt::format("milestone_chest_{}", milestone.pickaxeCount));
    Add(parameters, "stones_opened", total);
    parameters.Set("milestone_chests_opened", total.milestonesClaimed);
    analytics_.TrackEvent("event_milestone_2", DaysSinceStart(), Stage(), parameters.Write());
}

void LostTreasuresAnalytics::TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance,
                                                 std::string_view place) {
    auto& [total, stage] = info_.record->analyticsData;
    total.pickaxesEarned = AddSaturated(total.pickaxesEarned, amount);
    stage.pickaxesEarned = AddSaturated(stage.pickaxesEarned, amount);
    ReportCurrency(name, amount, balance - amount, place);
}

void LostTreasuresAnalytics::TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance,
                                                  std::string_view place) {
    auto& [total, stage] = info_.record->analyticsData;
    total.pickaxesSpent = AddSaturated(total.pickaxesSpent, amount);
    stage.pickaxesSpent = AddSaturated(stage.pickaxesSpent, amount);
    ReportCurrency(name, amount, balance + amount, place);
}

void LostTreasuresAnalytics::ReportCurrency(std::string_view name, Amount amount, Amount before,
                                            std::string_view place) {
    auto parameters = Parameters();
    parameters.Set("round_number", Stage());
    if (startTime_ > 0) parameters.Set("day_number", DaysSinceStart());
    analytics_.TrackEvent(name, Low32(amount), Low32(before), place, parameters.Write());
}

}  // namespace mapwright
