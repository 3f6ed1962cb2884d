#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class CtAnalyticsService;
class CtBattlePassEvent;
class GlobalEventTimer;
class LeaderboardEvent;
class OfflineIncomeService;
class SaveService;

// Keeps the run's ranking and pass going while the player is in the event's own scene. Only the scene of the main map
// ends the run itself.
class CtInsideEvent {
public:
    CtInsideEvent(GlobalEventTimer& timer, LeaderboardEvent& leaderboard, CtBattlePassEvent& battlePass,
                  CtAnalyticsService& analytics, OfflineIncomeService& income, SaveService& saves)
        : timer_(timer),
          leaderboard_(leaderboard),
          battlePass_(battlePass),
          analytics_(analytics),
          income_(income),
          saves_(saves) {}

    void Initialize();

    // Raised when the time is up, once unclaimed earnings from an absence have been collected and everything is saved.
    // What the map still earns until the player leaves no longer counts for the ranking and the pass.
    Event<> Ended;

private:
    GlobalEventTimer& timer_;
    LeaderboardEvent& leaderboard_;
    CtBattlePassEvent& battlePass_;
    CtAnalyticsService& analytics_;
    OfflineIncomeService& income_;
    SaveService& saves_;
    Connection end_;
};

}  // namespace mapwright
