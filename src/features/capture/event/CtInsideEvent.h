#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class CtAnalyticsService;
class CtBattlePassEvent;
class GlobalEventTimer;
class LeaderboardEvent;
class OfflineIncomeService;
class SaveService;

// Keeps the run's ranking and pass going while the player is in its own scene. The scene of the main map ends the run.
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

    // The time is up, and all is saved, with what an absence had earned until then. What the map earns until it is left
    // counts for ranking and pass no more.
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
