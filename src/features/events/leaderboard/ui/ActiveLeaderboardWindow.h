#pragma once
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Navigator;

// Shows everyone in a leaderboard, by place, with the player's own row below the list. Also shows how a leaderboard
// ended.
class ActiveLeaderboardWindow : public Window {
public:
    ActiveLeaderboardWindow(Node& view, LeaderboardEvent& event, Navigator& navigator)
        : Window(view), event_(event), navigator_(navigator) {}

private:
    void OnShow() override;
    void OnFocus() override;
    void OnLeaderboardDataUpdated();
    void OnEachInterval();
    Flow<> OnInfoButtonClicked();
    Flow<> OnEditProfileButtonClicked();

    LeaderboardEvent& event_;
    Navigator& navigator_;
};

}  // namespace mapwright
