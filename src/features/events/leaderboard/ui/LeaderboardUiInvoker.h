#pragma once
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/ui/EventUiInvoker.h"

namespace mapwright {

class GuideStatus;

// The leaderboard's button shows the player's rank instead of the time left.
class LeaderboardUiInvoker : public EventUiInvoker {
public:
    LeaderboardUiInvoker(LeaderboardEvent& event, const GuideStatus& guides, const Services& services);

    bool HasUnclaimedRewards() const override { return event_.HasUnclaimedReward(); }
    int HudMarker() const override { return 0; }

private:
    bool MayWelcome() const override;
    bool IsIntroduced() const override;
    Flow<> ShowWelcomeWindow() override;
    Flow<> ShowMainWindow() override;
    Flow<> ShowForgottenRewardsWindow() override;
    void OnEventFinished() override;
    void RedrawHudButton() override;

    LeaderboardEvent& event_;
    const GuideStatus& guides_;
};

}  // namespace mapwright
