#pragma once
#include <string>
#include <vector>

namespace mapwright {

class AnalyticsManager;

class BattlePassAnalytics {
public:
    // The pass that a report is about.
    struct Pass {
        std::string name;
        int minutesSinceStart = 0;
        std::vector<std::string> boughtLines;
    };
    enum class ClickState { Running, ForgottenRewards };
    struct ResultEventInfo {
        int completedStageCount, completedCycledStageCount, activeDays, totalDays;
    };
    struct CoinCollectedEventInfo {
        int coinsCollected, maxCoinsOnStep, totalCoinsCollected;
    };

    explicit BattlePassAnalytics(AnalyticsManager& analytics) : analytics_(analytics) {}

    void TrackUnlocked(const Pass& pass);
    void TrackStarted(const Pass& pass);
    void TrackUpgrade(const Pass& pass, int stage, std::string_view line);
    void TrackClick(const Pass& pass, int stage, ClickState state);
    void TrackRewardTaken(const Pass& pass, int stage, std::string_view line, int index);
    void TrackProgress(const Pass& pass, int completedStage);
    void TrackResult(const Pass& pass, int lastCompletedStage, const ResultEventInfo& result);
    void TrackCoinCollected(const Pass& pass, int lastCompletedStage, const CoinCollectedEventInfo& coin);

private:
    AnalyticsManager& analytics_;
};

}  // namespace mapwright
