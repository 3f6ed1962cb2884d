#include "features/events/battle_pass/ui/BattlePassWindow.h"

#include <numbers>
#include <numeric>

#include "engine/device/Haptics.h"
#include "features/events/battle_pass/BattlePassTexts.h"
#include "features/events/battle_pass/ui/BattlePassBuyWindows.h"
#include "features/events/battle_pass/ui/BattlePassEventWindows.h"
#include "features/events/ui/RowsInSight.h"
#include "services/audio/IAudioService.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/HandHintService.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/UiTexts.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr std::array paidLanes{Lane::Silver, Lane::Gold};
constexpr float scrollSeconds = 0.5f;
constexpr float shakeDegrees = 20, shakeSeconds = 0.5f, secondsBetweenShakes = 5;

// Swings to both sides, a little less each time, and ends where it began.
float Wobble(float time) { return std::sin(time * 4 * std::numbers::pi_v<float>) * (1 - time); }

}  // namespace

BattlePassWindow::BattlePassWindow(Node& view, const Services& services)
    : Window(view),
      services_(services),
      elements_(services.state, services.info, services.rewards),
      stageTemplate_(view.Find("Stage")) {}

// --- What it shows

void BattlePassWindow::OnShow() {
    if (services_.state.Data().isFinished) return Close();  // the pass ended while this window waited for a lesson
    shown.Start(PlayLaneIconShakeAnimation());
    ShowHeader();
    ShowProgress();
    SetupRewardContainer();
    ListenToButtons();
    shown.Add(services_.state.RewardClaimed.Connect([this] { RedrawRewardsContainer(); }));
    shown.Add(services_.state.ProgressUpdate.Connect([this] {
        ShowProgress();
        RedrawRewardsContainer();
    }));
    shown.Add(services_.state.LineBuy.Connect([this] {
        RedrawRewardsContainer();
        ScrollToLastCompleted();
    }));
}

void BattlePassWindow::ShowHeader() {
    auto& settings = services_.info.Settings();
    auto& header = node.Find("Header");
    header.Find<Countdown>("Timer").SetEndTime(services_.event.EndTime);
    header.Find<Image>("Picture").Set(settings.icon);
    header.Find<Text>("Title").SetKey(settings.nameKey);
    header.Find<Text>("Description").SetKey(settings.descriptionKey);
    LaneButton(Lane::Silver).Find<Image>("Icon").Set(services_.info.repository.silverLaneIcon);
    LaneButton(Lane::Gold).Find<Image>("Icon").Set(services_.info.repository.goldLaneIcon);
}

void BattlePassWindow::ShowProgress() {
    const auto next = services_.state.NextStage();
    const bool isCycled = next.stageIndex >= services_.info.config.Table().StageCount();
    auto& progress = node.Find("Progress");
    progress.Find<RoundedProgressBar>("Bar").SetProgress(next.stageProgress, next.stageNeededProgress,
                                                         ProgressText::Numbers, Fill::AtOnce);
    progress.Find<Text>("Level").SetKey(Constants::Localization::Global::LV_KEY,
                                        {fmt::format("{}{}", next.StageNumber(), isCycled ? "+" : "")});
    node.Find<Text>("Tip/Label").SetKey(services_.info.Settings().tipKey);
}

void BattlePassWindow::SetupRewardContainer() {
    std::vector<int> stages(services_.info.config.Table().StageCount());
    std::iota(stages.begin(), stages.end(), 0);
    FillLongList(stageTemplate_, std::move(stages), [this](Node& row, int stage) { ShowStage(row, stage); });
    RedrawRewardsContainer();
    ScrollToLastCompleted();
}

void BattlePassWindow::ShowStage(Node& row, int stage) {
    elements_.UpdateStageElementVisuals(row, stage, [this](PassCell cell, Node& view) { OnRewardClicked(cell, view); });
}

void BattlePassWindow::RedrawRewardsContainer() {
    auto& stages = RowList::Of(stageTemplate_);
    ForEachRowInSight(stageTemplate_, [this](Node& row, int stage) { ShowStage(row, stage); });
    elements_.UpdateCycledRewardVisuals(node.Find("Cycled"));

    const int completed = services_.state.Standing().completedStages;
    const int nextStageIndex = completed < stages.Count() ? completed : services_.state.CycledStage().stageIndex;
    node.Find<Text>("Lanes/Completed").Set(std::to_string(nextStageIndex));
    for (auto lane : paidLanes) {
        auto& button = LaneButton(lane);
        button.catchesTouches = !services_.state.IsBought(lane);  // not disabled, so an owned lane keeps its colour
        for (auto* sign : {"Lock", "Glow"}) button.Find(sign).SetActive(!services_.state.IsBought(lane));
    }
    node.Find("CollectAllContainer").SetActive(!services_.state.AvailableRewards().empty());
}

void BattlePassWindow::ScrollToLastCompleted() {
    const int completed = services_.state.Standing().completedStages;
    if (completed == 0) return;
    auto scroll = [](ScrollView& list, Node& row) -> Flow<> { co_await list.ScrollTo(row, scrollSeconds); };
    shown.Start(scroll(node.Find<ScrollView>("Stages"), RowList::Of(stageTemplate_).At(completed - 1)));
}

Flow<> BattlePassWindow::PlayLaneIconShakeAnimation() {
    while (true) {
        for (auto lane : paidLanes) {
            if (services_.state.IsBought(lane)) continue;
            auto& icon = LaneButton(lane).Find("Icon");
            auto turn = [&icon](float time) { icon.place.rotation = shakeDegrees * Wobble(time); };
            co_await Animate(icon, turn, 0, 1, shakeSeconds, {.ease = Ease::Linear}).Ended();
            co_await Seconds(secondsBetweenShakes);
        }
        co_await NextFrame();
    }
}

Node& BattlePassWindow::LaneButton(Lane lane) { return node.Find(lane == Lane::Gold ? "GoldLane" : "SilverLane"); }

// --- What the player does

void BattlePassWindow::ListenToButtons() {
    StartOnClick(shown, {&node.Find<Button>("Rules")}, [this] { return ShowRules(); });
    StartOnClick(shown, {&node.Find<Button>("Chest")}, [this] { return OnChestClicked(); });
    for (auto lane : paidLanes)
        StartOnClick(shown, {&LaneButton(lane).Get<Button>()}, [this, lane] { return OnLaneButtonClicked(lane); });
    shown.Add(node.Find<Button>("CollectAll").Clicked.Connect([this] { OnCollectAllClicked(); }));

    auto &tip = node.Find("Tip"), &tipButton = node.Find("TipButton");
    tip.SetActive(false);
    shown.Add(node.GetStage().Pressed.Connect([&](Node& pressed) { tip.SetActive(pressed.IsBelow(tipButton)); }));
}

void BattlePassWindow::OnRewardClicked(PassCell cell, Node& view) {
    services_.audio.Play(Constants::Sound::UI::CLICK_ACTION);
    services_.haptics.Play(HapticPreset::Success);
    if (const auto lane = LaneOf(cell).lane; !services_.state.IsBought(lane))
        shown.Start(OnLaneButtonClicked(lane));
    else if (services_.state.TryClaim(cell, view.StagePoint()).IsDone())  // if refused, the cell shows why
        services_.audio.Play(Constants::Sound::UI::REWARD_CARD_SHOW);
}

void BattlePassWindow::OnCollectAllClicked() {
    if (services_.state.TryClaimAll(node.Find("CollectAll").StagePoint()).IsRefused()) return;
    services_.audio.Play(Constants::Sound::UI::REWARD_CARD_SHOW);
    ScrollToLastCompleted();
}

Flow<> BattlePassWindow::OnChestClicked() {
    if (services_.state.TryClaimChests(node.Find("Chest").StagePoint()).IsDone()) co_return;
    auto& bubble = node.Find("Cycled/Bubble");
    bubble.SetActive(true);
    co_await AwaitScreenTap(node.GetStage().input);
    bubble.SetActive(false);
}

Flow<> BattlePassWindow::OnLaneButtonClicked(Lane lane) {
    if (lane == Lane::Silver || services_.state.IsBought(Lane::Silver) ||
        services_.info.config.CanBuyLanesSeparately()) {
        co_await services_.navigator.ShowWindow<BattlePassLineBuyWindow>(lane);
        co_return;
    }
    auto pointAtSilver = [&hands = services_.hands, point = LaneButton(Lane::Silver).StageBounds().Center()] {
        hands.ShowTapHandOnScreen(point, {.destroyOnTap = true}).Release();
    };
    const GenericMessageWindow::Data message{
        .headerKey = std::string(Constants::Localization::GenericMessage::CONFIRMATION),
        .bodyKey = std::string(Constants::Localization::BattlePass::NEED_SILVER_LANE),
        .okAction = pointAtSilver};
    co_await services_.navigator.ShowWindow<GenericMessageWindow>(message);
}

Flow<> BattlePassWindow::ShowRules() { co_await services_.navigator.ShowWindow<BattlePassRuleWindow>(); }

}  // namespace mapwright
