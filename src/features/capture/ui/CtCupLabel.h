#pragma once
#include "engine/data/Record.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class LeaderboardEvent;

// Shows the player's current place in the run's ranking.
class CtCupLabel : public Component {
public:
    CtCupLabel(Node& owner, LeaderboardEvent& leaderboard) : Component(owner), leaderboard_(leaderboard) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    LeaderboardEvent& leaderboard_;
};

}  // namespace mapwright
