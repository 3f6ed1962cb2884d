#include "features/events/leaderboard/ui/LeaderboardContestantItem.h"

#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/events/leaderboard/LeaderboardTexts.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "features/events/ui/RewardItems.h"
#include "shell/ui/StateView.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

namespace Texts = Constants::Localization::Leaderboard;

constexpr int placesWithMedal = 3;

}  // namespace

void LeaderboardContestantItem::OnActivated() {
    node.Find("InfoBubble").SetActive(false);
    StartOnClick(node.ActiveScope(), {&node.Get<Button>()}, [this] { return ShowInfoBubble(); });
}

void LeaderboardContestantItem::UpdateVisuals(const Leaderboard& board, int rank) {
    const auto& member = board.GetMemberByRank(rank);
    const bool isPlayer = rank == board.GetMyRank();
    const bool isSame = shown_ == Shown{rank, member.id};
    if (isSame && !isPlayer) return;
    if (!isSame) ShowPlace(board.Config(), rank, isPlayer);
    shown_ = {rank, member.id};
    ShowName(board, member, isPlayer);
    ShowMember(member);
}

void LeaderboardContestantItem::ShowUnknown(const LeaderboardConfig& config, int rank) {
    ShowPlace(config, rank, false);
    shown_ = {rank};
    node.Find<Image>("Avatar").Set("Assets/Pictures/Avatars/unknown.svg");
    node.Find<Text>("Name").Set("");
    node.Find<Text>("Level").Set("");
    node.Find<Text>("Points").Set("???");
    node.catchesTouches = false;
}

void LeaderboardContestantItem::ShowPlace(const LeaderboardConfig& config, int rank, bool isPlayer) {
    const std::string_view others = isPlayer ? "Player" : "Contestant";
    node.Get<StateView>().SetCurrent(others);
    node.Find<StateView>("Place").SetCurrent(rank <= placesWithMedal ? std::to_string(rank) : others);
    node.Find<Text>("Rank").Set(std::to_string(rank));
    rewards_.Fill(node.Find("Reward"), config.GetRewardForRankOrDefault(rank));
}

// The name is shown exactly as it was typed: tags in it have no effect.
void LeaderboardContestantItem::ShowName(const Leaderboard& board, const LeaderboardMember& member, bool isPlayer) {
    node.Find<Image>("Avatar").Set(settings_.GetAvatar(isPlayer ? profile_.AvatarId() : member.avatarId));
    auto& name = node.Find<Text>("Name");
    name.style.hasTags = false;
    name.Set(isPlayer ? profile_.Name() : member.name);
    if (LeaderboardEvent::IsDebugEnabled)
        name.Set(fmt::format("{} {} {} {} {}", name.text, member.personalCoefficient, member.difficultyType,
                             board.MinimalCoefficient(member), board.EffectiveCoefficient(member)));
}

void LeaderboardContestantItem::ShowMember(const LeaderboardMember& member) {
    const bool isDetailed = LeaderboardEvent::IsDebugEnabled;
    const auto coins = isDetailed ? member.TotalCollectedCoins() : member.collectedCoins;
    const auto points =
        ToKFormat(isDetailed ? MultiplySaturated(coins, member.runtimeCompletedLevels) : member.Points());
    const auto level = Localized(Texts::LVL, {std::to_string(member.CountedLevels())});
    node.Find<Text>("Points").Set(points);
    node.Find<Text>("Level").Set(level);

    auto& bubble = node.Find("InfoBubble");
    bubble.Find<Text>("Coins").Set(ToKFormat(coins));
    bubble.Find<Text>("Levels").Set(fmt::format("{}\n<size=60%>{}", level, Localized(Texts::COMPLETED)));
    bubble.Find<Text>("Product").Set(points);
}

Flow<> LeaderboardContestantItem::ShowInfoBubble() {
    auto& bubble = node.Find("InfoBubble");
    bubble.SetActive(true);
    co_await AwaitScreenTap(node.GetStage().input);
    bubble.SetActive(false);
}

}  // namespace mapwright
