#pragma once
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/ui/EventWindows.h"

namespace mapwright {

class IAudioService;
class Navigator;
class RewardItems;
class RuntimeGameEventInfo;

// Returns the word "Place" with the player's rank below it.
std::string RankText(const Leaderboard& board);

// Shows what there is to win, before the player has joined.
class IdleLeaderboardWindow : public Window {
public:
    IdleLeaderboardWindow(Node& view, LeaderboardEvent& event, const RewardItems& rewards, Navigator& navigator,
                          Scope& scene)
        : Window(view), event_(event), rewards_(rewards), navigator_(navigator), scene_(scene) {}

private:
    void OnShow() override;
    void OnFocus() override;
    void OnGoButtonClicked();

    LeaderboardEvent& event_;
    const RewardItems& rewards_;
    Navigator& navigator_;
    Scope& scene_;
};

// How a leaderboard ended for the player, and what they get for it.
struct LeaderboardOutcome {
    LeaderBoardRewardData result;
    std::vector<RewardData> rewards;
};

// Shows the result that waits to be claimed.
class LeaderboardRewardWindow : public Window {
public:
    LeaderboardRewardWindow(Node& view, LeaderboardEvent& event, const RuntimeGameEventInfo& calendar,
                            IntervalTickService& ticks, const RewardItems& rewards, Navigator& navigator,
                            IAudioService& audio)
        : Window(view),
          event_(event),
          calendar_(calendar),
          ticks_(ticks),
          rewards_(rewards),
          navigator_(navigator),
          audio_(audio) {}

    void SetData(LeaderboardOutcome outcome) { outcome_ = std::move(outcome); }  // shown if no result waits
    static LeaderboardOutcome Sample();

private:
    void OnShow() override;
    void OnFocus() override;
    void ShowOutcome();
    void UpdateRemainingTime();
    Flow<> OnCupRankButtonClicked();

    LeaderboardEvent& event_;
    const RuntimeGameEventInfo& calendar_;
    IntervalTickService& ticks_;
    const RewardItems& rewards_;
    Navigator& navigator_;
    IAudioService& audio_;
    LeaderboardOutcome outcome_;
};

class LeaderboardInfoWindow : public EventRuleWindow {
public:
    LeaderboardInfoWindow(Node& view, const LeaderboardEvent& event) : EventRuleWindow(view), event_(event) {}

private:
    void OnFocus() override;

    const LeaderboardEvent& event_;
};

}  // namespace mapwright
