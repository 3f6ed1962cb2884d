#include "features/events/battle_pass/BattlePassAnalytics.h"

#include <fmt/ranges.h>

#include "features/events/battle_pass/BattlePassAnalyticsNames.h"
#include "services/wrapper/AnalyticsManager.h"

namespace mapwright {
namespace {

namespace Names = Constants::Analytics::BattlePass;

std::string ConcatBoughtLines(const BattlePassAnalytics::Pass& pass) {
    return fmt::format("{}", fmt::join(pass.boughtLines, ","));
}

}  // namespace

void BattlePassAnalytics::TrackUnlocked(const Pass& pass) { analytics_.TrackEvent(Names::UNLOCKED, pass.name); }

void BattlePassAnalytics::TrackStarted(const Pass& pass) { analytics_.TrackEvent(Names::STARTED, pass.name); }

void BattlePassAnalytics::TrackUpgrade(const Pass& pass, int stage, std::string_view line) {
    analytics_.TrackEvent(Names::UPGRADE, stage, pass.minutesSinceStart, pass.name, line);
}

void BattlePassAnalytics::TrackClick(const Pass& pass, int stage, ClickState state) {
    analytics_.TrackEvent(Names::CLICK, stage, static_cast<int>(state), pass.name, ConcatBoughtLines(pass));
}

void BattlePassAnalytics::TrackRewardTaken(const Pass& pass, int stage, std::string_view line, int index) {
    const auto data = Json::Object({{"reward_line", ConcatBoughtLines(pass)}, {"reward_for", line}, {"index", index}});
    analytics_.TrackEvent(Names::REWARD_TAKEN, stage, pass.minutesSinceStart, pass.name, data.Write());
}

void BattlePassAnalytics::TrackProgress(const Pass& pass, int completedStage) {
    analytics_.TrackEvent(Names::PROGRESS, completedStage, pass.minutesSinceStart, pass.name, ConcatBoughtLines(pass));
}

void BattlePassAnalytics::TrackResult(const Pass& pass, int lastCompletedStage, const ResultEventInfo& result) {
    const auto data = Json::Object({{"lvl", result.completedStageCount},
                                    {"renew_lvl", result.completedCycledStageCount},
                                    {"reward_line", ConcatBoughtLines(pass)},
                                    {"active_days", result.activeDays},
                                    {"total_days", result.totalDays}});
    analytics_.TrackEvent(Names::RESULT, lastCompletedStage, 0, pass.name, data.Write());
}

void BattlePassAnalytics::TrackCoinCollected(const Pass& pass, int lastCompletedStage,
                                             const CoinCollectedEventInfo& coin) {
    const auto data = Json::Object({{"coins_collected", coin.coinsCollected},
                                    {"max_coins_on_step", coin.maxCoinsOnStep},
                                    {"total_coins_collected", coin.totalCoinsCollected}});
    analytics_.TrackEvent(Names::COIN_COLLECTED, lastCompletedStage, pass.minutesSinceStart, pass.name, data.Write());
}

}  // namespace mapwright
