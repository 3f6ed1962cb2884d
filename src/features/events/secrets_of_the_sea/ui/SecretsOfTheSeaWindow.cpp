#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaWindow.h"

#include "engine/device/Haptics.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaEventWindows.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalWindow.h"
#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaWindowChest.h"
#include "features/events/ui/Milestones.h"
#include "features/goals/ui/GoalFormatting.h"
#include "features/rewards/RewardService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using SeaGrid = SecretsOfTheSeaGrid;

constexpr float secondsToUncover = 0.35f;

}  // namespace

SecretsOfTheSeaWindow::SecretsOfTheSeaWindow(Node& view, SecretsOfTheSeaEvent& event, const GoalFormatting& formatting,
                                             const RewardService& rewards, Navigator& navigator, Haptics& haptics)
    : Window(view),
      event_(event),
      formatting_(formatting),
      rewards_(rewards),
      navigator_(navigator),
      haptics_(haptics),
      cellTemplate_(view.Find("Mission")) {}

// --- What it shows

void SecretsOfTheSeaWindow::OnShow() {
    cachedGpm_ = event_.Income();
    node.Find<Countdown>("Timer").SetEndTime(event_.EndTime);
    SetupMissions();
    SetupChests();
    drawn_.reset();
    Refresh();
    shown.Add(Loop::Current().On(StepPhase::LateTick, [this] { Refresh(); }));
    StartOnClick(shown, {&node.Find<Button>("Rules")}, [this] { return OnInfoClicked(); });
    event_.TrackFirstLook();
    event_.TrackScreenOpen(Row().id);
}

void SecretsOfTheSeaWindow::OnBlur() { node.Find("Hint").SetActive(false); }

void SecretsOfTheSeaWindow::SetupMissions() {
    FillList(cellTemplate_, std::views::iota(1, SeaGrid::MISSION_COUNT + 1), [this](Node& cell, int missionId) {
        if (auto* goal = event_.ActiveGoal(missionId)) {
            cell.Find<Image>("Icon").Set(formatting_.GetIconForGoal(*goal));
            FollowProgress(cell.Find("Progress"), *goal);
        }
        StartOnClick(shown, {&cell.Find<Button>("Tile")}, [this, missionId] { return OnCellClicked(missionId); });
    });
}

// The map keeps running behind the window, so missions can progress.
void SecretsOfTheSeaWindow::FollowProgress(Node& view, GoalItem& goal) {
    auto show = [&bar = view.Get<RoundedProgressBar>(), &goal] {
        bar.SetProgress(goal.ShownProgress(), goal.Target());
    };
    show();
    shown.Add(goal.Changed.Connect(show));
}

void SecretsOfTheSeaWindow::SetupChests() {
    for (int chest = 0; chest < SeaGrid::CHEST_COUNT; ++chest)
        shown.Add(ChestView(chest).Get<Button>().Clicked.Connect([this, chest] { OnChestClicked(chest); }));
    for (auto* button : {"FinalChest", "FinalClaim"})
        shown.Add(node.Find<Button>(button).Clicked.Connect([this] { OnFinalChestClaimClicked(); }));
    FillList(node.Find("FinalReward"), event_.GetRewardForFinalChest(cachedGpm_),
             [this](Node& cell, const RewardData& reward) { cell.Get<RewardCell>().Set(rewards_.GetInfo(reward)); });
}

void SecretsOfTheSeaWindow::Refresh() {
    const auto grid = event_.Grid();
    if (drawn_ == grid) return;
    for (int id = 1; id <= SeaGrid::MISSION_COUNT; ++id) UpdateCell(id, grid);
    for (int chest = 0; chest < SeaGrid::CHEST_COUNT; ++chest) UpdateChestVisuals(chest, grid);
    UpdateFinalChestVisuals(grid);
    drawn_ = grid;
}

// Missions that were claimed before the window opened are hidden at once; one that is claimed now shrinks away.
void SecretsOfTheSeaWindow::UpdateCell(int missionId, const SecretsOfTheSeaGrid& grid) {
    auto& tile = RowList::Of(cellTemplate_).At(missionId - 1).Find("Tile");
    tile.Find("Ready").SetActive(grid.IsMissionReady(missionId));
    tile.Find("Progress").SetActive(!grid.IsMissionReady(missionId));
    if (event_.ActiveGoal(missionId)) return;
    if (!drawn_) return tile.SetActive(false);
    if (drawn_->IsMissionClaimed(missionId)) return;
    tile.catchesTouches = false;
    Animate(tile, tile.place.scale, {}, secondsToUncover, {.ease = Ease::InBack}).OnComplete([&tile] {
        tile.SetActive(false);
    });
}

void SecretsOfTheSeaWindow::UpdateChestVisuals(int chest, const SecretsOfTheSeaGrid& grid) {
    auto& view = ChestView(chest).Get<SecretsOfTheSeaWindowChest>();
    if (grid.IsChestClaimed(chest))
        view.SetAsClaimed();
    else if (grid.CanClaimChest(chest))
        view.SetAsReadyToClaim();
    else
        view.SetAsDefault();
    view.node.catchesTouches = !grid.IsChestClaimed(chest);
}

void SecretsOfTheSeaWindow::UpdateFinalChestVisuals(const SecretsOfTheSeaGrid& grid) {
    auto& view = node.Find<SecretsOfTheSeaWindowChest>("FinalChest");
    if (grid.CanClaimFinalChest())
        view.SetAsReadyToClaim();
    else if (grid.isFinalChestClaimed)
        view.SetAsClaimed();
    else
        view.SetAsDefault();
    view.node.catchesTouches = grid.CanClaimFinalChest();
    node.Find("FinalClaim").interactable = grid.CanClaimFinalChest();
    node.Find("FinalClaim").SetActive(!grid.isFinalChestClaimed);
    node.Find("FinalDone").SetActive(grid.isFinalChestClaimed);
}

// --- What the player does

Flow<> SecretsOfTheSeaWindow::OnCellClicked(int missionId) {
    return navigator_.Show<SecretsOfTheSeaGoalWindow>(
        SecretsOfTheSeaGoalWindow::Data{.id = missionId, .cachedGpm = cachedGpm_});
}

void SecretsOfTheSeaWindow::OnChestClicked(int chest) {
    if (event_.Grid().IsChestClaimed(chest)) return;
    if (event_.TryClaimChest(chest, {cachedGpm_, ChestView(chest).StagePoint()}).IsRefused()) return ShowHint(chest);
    haptics_.Play(HapticPreset::Success);
}

void SecretsOfTheSeaWindow::ShowHint(int chest) {
    node.Find<MilestoneRewardsPanel>("Hint").Show(event_.GetRewardForChest(chest, cachedGpm_), ChestView(chest),
                                                  chest >= SeaGrid::ROWS);
}

void SecretsOfTheSeaWindow::OnFinalChestClaimClicked() {
    std::ignore = event_.TryClaimFinalChest({cachedGpm_, node.Find("FinalChest").StagePoint()});
}

Flow<> SecretsOfTheSeaWindow::OnInfoClicked() {
    const auto rules = co_await navigator_.ShowWindow<SecretsOfTheSeaRuleWindow>();
    event_.TrackScreenOpen(rules->Row().id);
}

}  // namespace mapwright
