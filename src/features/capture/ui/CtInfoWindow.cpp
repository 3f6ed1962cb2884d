#include "features/capture/ui/CtInfoWindow.h"

#include <numeric>

#include "engine/device/Haptics.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/analytics/CtAnalyticsService.h"
#include "features/capture/event/GlobalEventTimer.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/ui/CtPremiumWindow.h"
#include "features/capture/ui/CtRunWindows.h"
#include "features/capture/ui/CtUiInvoker.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/leaderboard/ui/LeaderboardContestantItem.h"
#include "features/events/leaderboard/ui/UserProfileWindow.h"
#include "features/events/ui/BattlePassWindowRewardElement.h"
#include "features/events/ui/RowsInSight.h"
#include "features/rewards/RewardService.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/TabButton.h"
#include "shell/ui/WindowKit.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

namespace Placements = CtConstants::AnalyticsPlacements;

constexpr float scrollSeconds = 0.5f;

std::vector<int> Indices(int count) {
    std::vector<int> indices(count);
    std::iota(indices.begin(), indices.end(), 0);
    return indices;
}

}  // namespace

void BaseCtInfoWindow::OnShow() {
    ListenToRun();
    ListenToButtons();
    FillBattlePass();
    UpdateVisuals();
    OpenPage(firstPage_);
}

void BaseCtInfoWindow::ListenToRun() {
    auto& pass = services.battlePass;
    for (auto* event : {&pass.StageUnlock, &pass.ProgressChange, &pass.PremiumBought, &pass.RewardClaim})
        shown.Add(event->Connect([this] {
            UpdateHeader();
            UpdateBattlePass();
        }));
    shown.Add(services.leaderboard.DataUpdate.Connect([this] { UpdateLeaderboard(); }));
}

void BaseCtInfoWindow::ListenToButtons() {
    auto& navigator = services.navigator;
    StartOnClick(shown, {&node.Find<Button>("Rules")}, [&] { return navigator.Show<CtRuleWindow>(); });
    StartOnClick(shown, {&node.Find<Button>("Edit")}, [&] { return navigator.Show<UserProfileWindow>(); });
    StartOnClick(shown, {&node.Find<Button>("Premium")},
                 [this] { return OnPremiumButtonClicked(Placements::BP_SCREEN); });
    shown.Add(node.Find<Button>("LeaderboardTab").Clicked.Connect([this] { OpenPage(CtInfoPage::Leaderboard); }));
    shown.Add(node.Find<Button>("BattlePassTab").Clicked.Connect([this] { OpenPage(CtInfoPage::BattlePass); }));
}

void BaseCtInfoWindow::UpdateVisuals() {
    node.Find<Countdown>("Timer").SetEndTime(CountdownEnd());
    UpdateHeader();
    FillLeaderboard();
    UpdateBattlePass();
}

void BaseCtInfoWindow::UpdateHeader() {
    auto& pass = services.battlePass;
    const int reached = pass.ReachedStageNumber() - 1;
    auto& progress = node.Find("Progress");
    progress.SetActive(IsEventActive());
    progress.Find("ToNextStage").SetActive(pass.HasNextStage());
    if (IsEventActive() && pass.HasNextStage()) {
        progress.Find<RoundedProgressBar>("Bar").SetProgress(pass.GetStageProgress(reached),
                                                             pass.GetTargetStageProgress(reached));
        progress.Find<Text>("NextStage").Set(std::to_string(pass.ReachedStageNumber() + 1));
    }
    progress.Find("Premium").SetActive(!pass.HasPremium());
    progress.Find("BoughtPremium").SetActive(pass.HasPremium());
}

// --- The pages

void BaseCtInfoWindow::OpenPage(CtInfoPage page) {
    const bool isPass = page == CtInfoPage::BattlePass;
    (isPass ? services.event->hasSeenBattlePass : services.event->hasSeenLeaderboard) = true;
    node.Find("LeaderboardPage").SetActive(!isPass);
    node.Find("BattlePassPage").SetActive(isPass);
    SetTabActive(node.Find("LeaderboardTab"), !isPass);
    SetTabActive(node.Find("BattlePassTab"), isPass);
    UpdateMarkers();
    if (!IsEventActive()) return;
    services.analytics.TrackScreenOpen(isPass ? Placements::BATTLE_PASS_PAGE : Placements::LEADERBOARD_PAGE);
    if (isPass) ScrollToCurrentStage();
}

void BaseCtInfoWindow::UpdateMarkers() {
    node.Find<Badge>("LeaderboardTab/Badge").SetActive(!services.event->hasSeenLeaderboard);
    node.Find<Badge>("BattlePassTab/Badge").SetActive(IsEventActive() && services.battlePass.IsMarkerVisible());
}

// --- The ranking

// The player has a separate row below the list. Before a run, the list only shows the reward for each place.
void BaseCtInfoWindow::FillLeaderboard() {
    const auto& board = services.leaderboard.Board();
    const bool isRunning = IsEventActive() && board.HasMembers();
    const auto places = isRunning ? board.Count() - 1 : static_cast<int>(board.Config().placeReward.size());
    FillLongList(node.Find("Contestant"), Indices(places), [this, &board, isRunning](Node& row, int index) {
        auto& contestant = row.Get<LeaderboardContestantItem>();
        if (isRunning)
            contestant.UpdateVisuals(board, RankOfRow(index));
        else
            contestant.ShowUnknown(board.Config(), index + 1);
    });
    node.Find("Pinned").SetActive(isRunning);
    UpdateLeaderboard();
}

int BaseCtInfoWindow::RankOfRow(int index) const {
    const int rank = index + 1;
    return rank < services.leaderboard.Board().GetMyRank() ? rank : rank + 1;
}

void BaseCtInfoWindow::UpdateLeaderboard() {
    const auto& board = services.leaderboard.Board();
    if (!IsEventActive() || !board.HasMembers()) return;
    ForEachRowInSight(node.Find("Contestant"), [&](Node& row, int index) {
        row.Get<LeaderboardContestantItem>().UpdateVisuals(board, RankOfRow(index));
    });
    node.Find<LeaderboardContestantItem>("Player").UpdateVisuals(board, board.GetMyRank());
}

// --- The pass

void BaseCtInfoWindow::FillBattlePass() {
    FillLongList(node.Find("Stage"), Indices(services.battlePass.Rewards().StageCount()),
                 [this](Node& row, int stage) { ShowStage(row, stage); });
}

void BaseCtInfoWindow::UpdateBattlePass() {
    ForEachRowInSight(node.Find("Stage"), [this](Node& row, int stage) { ShowStage(row, stage); });
    UpdateMarkers();
}

void BaseCtInfoWindow::ShowStage(Node& row, int stage) {
    const auto& pass = services.battlePass;
    const bool isReached = IsEventActive() && stage < pass.ReachedStageNumber();
    row.Find<Text>("Number").Set(std::to_string(stage + 1));
    for (auto* sign : {"Reached", "ReachedGem"}) row.Find(sign).SetActive(isReached);
    for (auto [name, column] :
         {std::pair("Free", CtBattlePassData::Free), {"PremiumCell", CtBattlePassData::Premium}}) {
        const PassCell cell{stage, column};
        row.Find<BattlePassWindowRewardElement>(name).UpdateVisuals(
            {.isRewardReadyToClaim = IsEventActive() && pass.IsRewardReadyToClaim(cell),
             .isRewardClaimed = IsEventActive() && pass.Data().collectedRewardIds.Has(cell),
             .rewardInfo = services.rewards.GetInfo(pass.Rewards().RewardOf(cell)),
             .buttonClick = [this, cell](Node& view) { OnRewardClicked(cell, view); }});
    }
}

// Scrolls to the first stage with a reward to claim, or else to the next one to reach.
void BaseCtInfoWindow::ScrollToCurrentStage() {
    auto& stages = RowList::Of(node.Find("Stage"));
    const int current =
        services.battlePass.TryGetFirstUncollectedIndex().value_or(services.battlePass.ReachedStageNumber());
    if (current >= stages.Count()) return;
    auto scroll = [](ScrollView& list, Node& row) -> Flow<> { co_await list.ScrollTo(row, scrollSeconds); };
    shown.Start(scroll(node.Find<ScrollView>("Stages"), stages.At(current)));
}

void BaseCtInfoWindow::OnRewardClicked(PassCell cell, const Node& view) {
    if (!IsEventActive()) return;
    services.audio.Play(Constants::Sound::UI::CLICK_ACTION);
    if (cell.column == CtBattlePassData::Premium && !services.battlePass.HasPremium()) {
        shown.Start(OnPremiumButtonClicked(Placements::BP_POPUP));
    } else if (services.battlePass.IsRewardReadyToClaim(cell)) {
        services.haptics.Play(HapticPreset::Success);
        std::ignore = services.battlePass.TryClaimReward(cell, view.StagePoint());
    }
}

Flow<> BaseCtInfoWindow::OnPremiumButtonClicked(KeptText placement) {
    if (!IsEventActive()) co_return;
    services.haptics.Play(HapticPreset::LightImpact);
    co_await services.navigator.ShowWindowIfNotOpen<CtPremiumWindow>(CtPremiumWindow::Data{.placement = placement});
}

// --- On the main map

void CtInfoWindow::OnShow() {
    BaseCtInfoWindow::OnShow();
    UpdateGoButton();
    shown.Add(features_.FeatureEnable.Connect([this] {
        UpdateVisuals();
        UpdateGoButton();
    }));
    shown.Add(node.Find<Button>("Go").Clicked.Connect(
        [this] { scenes_.LoadNextSceneWithTransitionScene(Constants::Scene::CAPTURE_TERRITORIES); }));
}

bool CtInfoWindow::IsEventActive() const { return invoker_.IsEventActive(); }
std::int64_t CtInfoWindow::CountdownEnd() const { return invoker_.HudTime(); }

void CtInfoWindow::UpdateGoButton() {
    namespace Keys = Constants::Localization;
    auto& button = node.Find("Go");
    button.interactable = IsEventActive();
    button.Find<Text>("Label").SetKey(IsEventActive() ? Keys::Global::GO_KEY : Keys::Global::SOON);
}

// --- On the event's own map

std::int64_t CtInsideInfoWindow::CountdownEnd() const { return timer_.EndTime; }

}  // namespace mapwright
