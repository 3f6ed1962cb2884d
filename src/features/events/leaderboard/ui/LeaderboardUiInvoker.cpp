#include "features/events/leaderboard/ui/LeaderboardUiInvoker.h"

#include "features/events/leaderboard/ui/ActiveLeaderboardWindow.h"
#include "features/events/leaderboard/ui/LeaderboardWindows.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

LeaderboardUiInvoker::LeaderboardUiInvoker(LeaderboardEvent& event, const GuideStatus& guides, const Services& services)
    : EventUiInvoker(event, WelcomePriority::Leaderboard, services), event_(event), guides_(guides) {
    scope.Add(event.DataUpdate.Connect([this] { RedrawHudButton(); }));
}

// Before the lesson, the welcome window doesn't open by itself: the lesson begins with the button that opens it.
bool LeaderboardUiInvoker::MayWelcome() const {
    return guides_.IsGuideComplete(LEADERBOARD_GUIDE) && !event_.Data().hasClickedGoButton;
}

bool LeaderboardUiInvoker::IsIntroduced() const {
    return event_.Data().hasClickedGoButton && guides_.IsGuideComplete(LEADERBOARD_GUIDE);
}

Flow<> LeaderboardUiInvoker::ShowWelcomeWindow() { return navigator.Show<IdleLeaderboardWindow>(); }

Flow<> LeaderboardUiInvoker::ShowMainWindow() { return navigator.Show<ActiveLeaderboardWindow>(); }

Flow<> LeaderboardUiInvoker::ShowForgottenRewardsWindow() { return navigator.Show<LeaderboardRewardWindow>(); }

void LeaderboardUiInvoker::OnEventFinished() {
    navigator.BackToAndClose<ActiveLeaderboardWindow>();
    if (auto idle = navigator.TryGetControllerInHistory<IdleLeaderboardWindow>()) idle->Close();
}

void LeaderboardUiInvoker::RedrawHudButton() {
    if (hudButton) hudButton->Find<Text>("Rank").Set(RankText(event_.Board()));
}

}  // namespace mapwright
