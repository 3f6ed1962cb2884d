#pragma once
#include "engine/flow/Scope.h"
#include "services/wrapper/IAnalyticsService.h"

namespace mapwright {

class AnalyticsDataAggregator;
class AnalyticsManager;
class CtAnalyticsService;
class CtBattlePassEvent;
class GameStateDataLayer;
class LeaderboardEvent;
class Signals;
class SoftUpgradesService;

// Tells CtAnalyticsService what happens on the event's map, and sends the reports that every map sends.
class CtMapAnalytics final : public IAnalyticsService {
public:
    CtMapAnalytics(AnalyticsManager& manager, const AnalyticsDataAggregator& progress, CtAnalyticsService& run,
                   GameStateDataLayer& gameState)
        : manager_(manager), progress_(progress), run_(run), gameState_(gameState) {}

    void Subscribe(Signals& signals, LeaderboardEvent& leaderboard, CtBattlePassEvent& battlePass,
                   SoftUpgradesService& upgrades);
    void Tick();

    void TrackIapOffer(std::string_view productId, std::string_view placement, OfferOpenedBy openedBy) override;
    void TrackRewardedOffer(std::string_view placement) override;
    void TrackSoftIncome(std::string_view name, Amount amount, Amount balanceAfter) override;
    void TrackSoftOutcome(std::string_view name, Amount amount, Amount balanceAfter) override;

private:
    AnalyticsManager& manager_;
    const AnalyticsDataAggregator& progress_;
    CtAnalyticsService& run_;
    GameStateDataLayer& gameState_;
    double secondsToSnapshot_ = 0;
    Scope listeners_;
};

}  // namespace mapwright
