#include "features/events/leaderboard/ui/ActiveLeaderboardWindow.h"

#include <numeric>

#include "features/events/leaderboard/ui/LeaderboardContestantItem.h"
#include "features/events/leaderboard/ui/LeaderboardWindows.h"
#include "features/events/leaderboard/ui/UserProfileWindow.h"
#include "features/events/ui/RowsInSight.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

// When the next run begins, the standings that this window shows are gone.
void ActiveLeaderboardWindow::OnShow() {
    shown.Add(event_.DataUpdate.Connect([this, run = event_.Data().leaderBoardId] {
        if (event_.Data().leaderBoardId != run) Close();
    }));
}

void ActiveLeaderboardWindow::OnFocus() {
    std::vector<int> ranks(event_.Board().Count());
    std::iota(ranks.begin(), ranks.end(), 1);
    FillLongList(node.Find("Contestant"), std::move(ranks), [this](Node& row, int rank) {
        row.Get<LeaderboardContestantItem>().UpdateVisuals(event_.Board(), rank);
    });
    node.Find<ScrollView>("Contestants").SetNormalizedPosition({0, 1});
    OnLeaderboardDataUpdated();
    OnEachInterval();
    focused.Add(event_.DataUpdate.Connect([this] { OnLeaderboardDataUpdated(); }));
    focused.Add(event_.TimerUpdate.Connect([this] { OnEachInterval(); }));
    StartOnClick(focused, {&node.Find<Button>("Info")}, [this] { return OnInfoButtonClicked(); });
    StartOnClick(focused, {&node.Find<Button>("Edit")}, [this] { return OnEditProfileButtonClicked(); });
    event_.TrackScreenOpen(Row().id);
}

void ActiveLeaderboardWindow::OnLeaderboardDataUpdated() {
    const auto& board = event_.Board();
    ForEachRowInSight(node.Find("Contestant"), [&](Node& row, int place) {
        row.Get<LeaderboardContestantItem>().UpdateVisuals(board, place + 1);
    });
    if (board.HasMembers()) node.Find<LeaderboardContestantItem>("Player").UpdateVisuals(board, board.GetMyRank());
}

void ActiveLeaderboardWindow::OnEachInterval() {
    node.Find<Countdown>("Timer").SetEndTime(event_.EndTime);
    node.Find("Timer").SetActive(!event_.AreFinalStandingsKnown());
}

Flow<> ActiveLeaderboardWindow::OnInfoButtonClicked() { co_await navigator_.ShowWindow<LeaderboardInfoWindow>(); }

Flow<> ActiveLeaderboardWindow::OnEditProfileButtonClicked() { co_await navigator_.ShowWindow<UserProfileWindow>(); }

}  // namespace mapwright
