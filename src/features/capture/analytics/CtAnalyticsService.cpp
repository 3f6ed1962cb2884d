#include "features/capture/analytics/CtAnalyticsService.h"

#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/goals/GoalItem.h"
#include "features/level_features/soft_upgrades/SoftUpgradeItem.h"
#include "features/rewards/inventory/InventoryItem.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/session/TimeService.h"
#include "services/core/texts/LowerCase.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/EconomyAnalyticsNames.h"

namespace mapwright {
namespace {

namespace Placements = CtConstants::AnalyticsPlacements;

constexpr std::string_view CAPTURE_TERRITORIES_TEXT = "capture_territories";

std::string PlacementOf(std::string_view name) { return ToLowerCase(Placements::EventPlacement(name)); }

}  // namespace

void CtAnalyticsService::SetTime(std::int64_t startTime, std::int64_t endTime) {
    startTime_ = startTime;
    endTime_ = endTime;
}

int CtAnalyticsService::DaysSinceStart() const {
    return static_cast<int>((time_.GetCurrentTimeStamp() - startTime_) / secondsPerDay) + 1;
}

CtAnalyticsData& CtAnalyticsService::Data() { return event_->run.ctAnalyticsData; }

std::string CtAnalyticsService::Parameters(Day day, Json::Members more) {
    auto parameters =
        Json::Object({{"event_name", fmt::format("{}_{}", CAPTURE_TERRITORIES_TEXT, Data().currentEventNumber)},
                      {"event_type", CAPTURE_TERRITORIES_TEXT}});
    if (day == Day::Included && startTime_ > 0) parameters.Set("day_number", DaysSinceStart());
    for (auto& [name, value] : more) parameters.Set(name, std::move(value));
    return parameters.Write();
}

// --- The run

void CtAnalyticsService::TrackEventAvailable() {
    manager_.TrackEvent("event_is_available", 0, 0, Parameters(Day::LeftOut));
}

void CtAnalyticsService::TrackEventStarted() {
    manager_.TrackEvent("event_started", DaysSinceStart(), 0, Parameters(Day::LeftOut));
}

void CtAnalyticsService::TrackScreenOpen(std::string_view screenName) {
    if (time_.GetCurrentTimeStamp() >= endTime_) return;
    manager_.TrackEvent("event_screen_open", 0, 0, Parameters(Day::Included), PlacementOf(screenName));
}

void CtAnalyticsService::TrackEventResult() {
    auto& data = Data();
    manager_.TrackEvent("event_result", 0, 0,
                        Parameters(Day::LeftOut, {{"leaderboard_place", data.leaderboardPlace},
                                                  {"goals_count", data.completedGoalsCount},
                                                  {"enemy_hex_captured", data.countCapturedEnemyHexes},
                                                  {"total_hex_captured", data.countCapturedHexes},
                                                  {"upgrades_count", data.softUpgradesCount},
                                                  {"battle_pass_max_stage", data.battlePassMaxStage},
                                                  {"battle_pass_premium", data.battlePassPremiumIndex},
                                                  {"playtime", event_->run.leaderboardData.totalActiveTime}}));
}

// --- Its milestones

void CtAnalyticsService::TrackMilestone(int number, Json::Members more) {
    manager_.TrackEvent(fmt::format("event_milestone_{}", number), 0, 0, Parameters(Day::Included, std::move(more)));
}

void CtAnalyticsService::OnStageReached(int stageNumber) {
    while (Data().battlePassMaxStage < stageNumber)
        TrackMilestone(1, {{"battle_pass_stage", ++Data().battlePassMaxStage}});
}

void CtAnalyticsService::OnLeaderboardPlace(int place) {
    if (std::exchange(Data().leaderboardPlace, place) != place) TrackMilestone(2, {{"leaderboard_place", place}});
}

void CtAnalyticsService::OnHexCaptured(std::string_view previousOwner) {
    ++Data().countCapturedHexes;
    if (!previousOwner.empty()) TrackMilestone(3, {{"enemy_hex_captured", ++Data().countCapturedEnemyHexes}});
}

void CtAnalyticsService::OnSoftUpgradeBought(const SoftUpgradeItem& upgrade) {
    ++Data().softUpgradesCount;
    const float part = static_cast<float>(upgrade.currentStage) / static_cast<float>(upgrade.MaxStage());
    TrackMilestone(
        4, {{"upgrade_name", fmt::format("{}_{}", NameOf(upgrade.type), IdToGuidConverter::GetId(upgrade.resourceId))},
            {"upgrade_progress", Truncate<int>(part * 100)}});
}

void CtAnalyticsService::OnGoalFinished(const GoalItem& goal) {
    ++Data().completedGoalsCount;
    TrackMilestone(5, {{"goal_name", fmt::format("{}_{}", goal.Info().type, goal.Id())}});
}

void CtAnalyticsService::OnAdvisorUpgraded(const InventoryItem& advisor) {
    TrackMilestone(6, {{"advisor_name", advisor.settings.title}, {"advisor_lvl", advisor.Level()}});
}

// --- Its currencies

void CtAnalyticsService::TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance,
                                             std::string_view place) {
    if (name == Placements::TOKENS) place = PlacementOfTokens(place);
    manager_.TrackEvent(fmt::format("event_{}_income", name), Low32(amount), Low32(balance - amount),
                        PlacementOf(place), Parameters(Day::Included));
}

void CtAnalyticsService::TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance,
                                              std::string_view place) {
    manager_.TrackEvent(fmt::format("event_{}_outcome", name), Low32(amount), Low32(balance + amount),
                        PlacementOf(place), Parameters(Day::Included));
}

// The first pack of an interval is free and starts a clock. While the clock runs, further packs cost an ad.
std::string_view CtAnalyticsService::PlacementOfTokens(std::string_view source) const {
    using namespace CtConstants::Resource;
    const ResourceId pack = IdToGuidConverter::GetGuid(source);
    if (pack == TOKEN_PACK_2 || pack == TOKEN_PACK_3) return "shop_hard";
    if (pack != TOKEN_PACK_1) return source;
    return clocks_.TryGetAlarmClock(CtConstants::Database::FREE_PACK_ALARM_CLOCK_KEY) ? "shop_ads" : "shop_free";
}

}  // namespace mapwright
