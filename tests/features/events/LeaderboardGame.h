#pragma once
#include <fstream>

#include "EventGame.h"
#include "engine/flow/Signals.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/AdsService.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

class LeaderboardGame : public EventGame {
protected:
    LeaderboardGame() { PlayOnly(LeaderboardEvent::ID); }

    // Launches the game for a player who has just unlocked the leaderboard and sees its welcome.
    void Begin() {
        Launch();
        OpenSectors(4);
        ASSERT_EQ(TopWindow(), "IdleLeaderboardWindow");
    }
    void Earn(Amount coins) { Get<WalletService>().Accrue(PriceAward{Constants::UserResource::COIN, coins}, "test"); }

    LeaderboardEvent& Board() { return Get<LeaderboardEvent>(); }
    const LeaderboardMember& Strongest() {
        auto& board = Board().Board();
        int best = 1;
        for (int rank = 2; rank <= board.Count(); ++rank)
            if (board.GetMemberByRank(rank).personalCoefficient > board.GetMemberByRank(best).personalCoefficient)
                best = rank;
        return board.GetMemberByRank(best);
    }
    Json Of(std::string_view key) { return State("leaderboard")[key]; }
};

}  // namespace mapwright
