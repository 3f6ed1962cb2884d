#pragma once
#include "engine/nodes/Node.h"
#include "features/events/leaderboard/Leaderboard.h"

namespace mapwright {

class LeaderboardSettings;
class RewardItems;
class UserProfileService;

// One row of a leaderboard: the place, who holds it, their points and the reward. The layout is
// `LeaderboardContestantItem`. A tap shows how the points are made up, until the next tap anywhere.
class LeaderboardContestantItem : public Component {
public:
    LeaderboardContestantItem(Node& owner, const LeaderboardSettings& settings, const UserProfileService& profile,
                              const RewardItems& rewards)
        : Component(owner), settings_(settings), profile_(profile), rewards_(rewards) {}
    void Fields(RecordFields&) {}

    // A contestant who is still at the same place isn't redrawn, even if their points have changed.
    void UpdateVisuals(const Leaderboard& board, int rank);
    // Shows only the reward for the place, before a leaderboard begins.
    void ShowUnknown(const LeaderboardConfig& config, int rank);

    void OnActivated() override;

private:
    struct Shown {
        int rank = 0;
        std::string id;
        bool operator==(const Shown&) const = default;
    };
    void ShowMember(const LeaderboardMember& member);
    void ShowPlace(const LeaderboardConfig& config, int rank, bool isPlayer);
    void ShowName(const Leaderboard& board, const LeaderboardMember& member, bool isPlayer);
    Flow<> ShowInfoBubble();

    const LeaderboardSettings& settings_;
    const UserProfileService& profile_;
    const RewardItems& rewards_;
    Shown shown_;
};

}  // namespace mapwright
