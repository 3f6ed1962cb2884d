#include "features/capture/ui/CtCupLabel.h"

#include "engine/widgets/Visuals.h"
#include "features/events/leaderboard/LeaderboardEvent.h"

namespace mapwright {

void CtCupLabel::OnActivated() {
    auto show = [this] { node.Get<Text>().Set(std::to_string(leaderboard_.Board().GetMyRank())); };
    show();
    node.ActiveScope().Add(leaderboard_.DataUpdate.Connect(show));
}

}  // namespace mapwright
