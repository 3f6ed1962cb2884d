#pragma once
#include "features/events/leaderboard/LeaderboardData.h"
#include "features/rewards/RewardService.h"

namespace mapwright {

class CtDataLayer;
class LeaderboardEvent;
struct CtUserData;

// The rewards that past runs of the territory event still owe the player: for their place in the ranking, and from the
// pass.
struct CtOwedRewards {
    std::optional<LeaderBoardRewardData> result;
    std::vector<RewardData> ofLeaderboard, ofBattlePass;

    static CtOwedRewards In(const CtUserData& record, const LeaderboardEvent& leaderboard);
};

class CtForgottenRewards {
public:
    CtForgottenRewards(CtDataLayer& event, const LeaderboardEvent& leaderboard, RewardService& rewards)
        : event_(event), leaderboard_(leaderboard), rewards_(rewards) {}

    // Gives everything to the player and removes it from the record in one commit, so a second claim finds nothing.
    void Claim();

private:
    CtDataLayer& event_;
    const LeaderboardEvent& leaderboard_;
    RewardService& rewards_;
};

}  // namespace mapwright
