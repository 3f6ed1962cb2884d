#include "features/events/leaderboard/ui/LeaderboardWindows.h"

#include "features/events/RuntimeGameEventInfo.h"
#include "features/events/leaderboard/LeaderboardTexts.h"
#include "features/events/leaderboard/ui/ActiveLeaderboardWindow.h"
#include "features/events/ui/RewardItems.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

// The two places whose rewards are shown.
constexpr int topRank = 1, regularRank = 10;

Flow<> GoOnToTable(Navigator& navigator) { co_await navigator.ShowWindowAndCloseCurrent<ActiveLeaderboardWindow>(); }

}  // namespace

std::string RankText(const Leaderboard& board) {
    return fmt::format("{}\n{}", Localized(Constants::Localization::Leaderboard::RANK), board.GetMyRank());
}

// --- Before

void IdleLeaderboardWindow::OnShow() {
    if (event_.HasUnclaimedReward()) return Close();  // the event ended while this window waited for a lesson
    auto& config = event_.Board().Config();
    rewards_.Fill(node.Find("TopReward"), config.GetRewardForRankOrDefault(topRank));
    rewards_.Fill(node.Find("RegularReward"), config.GetRewardForRankOrDefault(regularRank));
}

void IdleLeaderboardWindow::OnFocus() {
    node.Find<Text>("Cup").Set(RankText(event_.Board()));
    focused.Add(node.Find<Button>("Go").Clicked.Connect([this] { OnGoButtonClicked(); }));
    event_.TrackScreenOpen(Row().id);
}

void IdleLeaderboardWindow::OnGoButtonClicked() {
    event_.ClickGo();
    scene_.Start(GoOnToTable(navigator_));
}

// --- After

LeaderboardOutcome LeaderboardRewardWindow::Sample() {
    return {{.rank = 2, .points = 7'480'000},
            {{Constants::UserResource::Hub::SUMMONING_CRYSTAL, 3}, {Constants::UserResource::CRYSTAL, 200}}};
}

void LeaderboardRewardWindow::OnShow() {
    UpdateRemainingTime();
    shown.Add(ticks_.ClockTicked.Connect([this] { UpdateRemainingTime(); }));
}

void LeaderboardRewardWindow::OnFocus() {
    ShowOutcome();
    auto& cupRank = node.Find<Button>("CupRank");
    cupRank.node.interactable = event_.AreFinalStandingsKnown();
    StartOnClick(focused, {&cupRank}, [this] { return OnCupRankButtonClicked(); });
    focused.Add(node.Find<Button>("Claim").Clicked.Connect([this] {
        Close();
        event_.ClaimReward(node.StagePoint());
    }));
    event_.TrackScreenOpen(Row().id);
}

// The next leaderboard may have ended while the window was open. If so, the result that was shown here is already paid.
void LeaderboardRewardWindow::ShowOutcome() {
    if (event_.HasUnclaimedReward()) outcome_ = {*event_.Data().rewardData, event_.UnclaimedReward()};
    const auto& [result, rewards] = outcome_;
    node.Find<Text>("Rank").Set(std::to_string(result.rank));
    node.Find<Text>("Score").Set(ToKFormat(result.points));
    rewards_.Fill(node.Find("Reward"), rewards);
    node.Find("NoReward").SetActive(rewards.empty());
}

void LeaderboardRewardWindow::UpdateRemainingTime() {
    const auto start = calendar_.TryGetEventStartTime(event_.Id());
    auto& next = node.Find<Countdown>("Next");
    if (start) next.SetEndTime(*start);
    next.node.SetActive(start && next.SecondsLeft() > 0);
}

Flow<> LeaderboardRewardWindow::OnCupRankButtonClicked() {
    audio_.Play(Constants::Sound::UI::CLICK_ACTION);
    if (!event_.AreFinalStandingsKnown()) co_return;
    event_.ShowFinalStandings();
    co_await navigator_.ShowWindow<ActiveLeaderboardWindow>();
}

// --- The rules

void LeaderboardInfoWindow::OnFocus() {
    EventRuleWindow::OnFocus();
    node.Find<Text>("LevelOne").SetKey(Constants::Localization::Leaderboard::LVL, {"1"});
    node.Find<Text>("LevelSix").SetKey(Constants::Localization::Leaderboard::LVL, {"6"});
    event_.TrackScreenOpen(Row().id);
}

}  // namespace mapwright
