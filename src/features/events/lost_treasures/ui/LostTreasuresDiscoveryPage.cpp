#include "features/events/lost_treasures/ui/LostTreasuresDiscoveryPage.h"

#include "features/events/lost_treasures/LostTreasuresTexts.h"
#include "features/events/lost_treasures/ui/LostTreasuresExcavationPanel.h"
#include "features/events/lost_treasures/ui/LostTreasuresRewardItem.h"
#include "features/events/lost_treasures/ui/LostTreasuresRewardPanels.h"
#include "features/events/lost_treasures/ui/LostTreasuresWindow.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

constexpr float transitionSeconds = 0.4f, preTransitionScale = 1.5f;

}  // namespace

LostTreasuresDiscoveryPage::LostTreasuresDiscoveryPage(Node& owner, LostTreasuresExcavationService& excavation,
                                                       LostTreasuresInfo& info, const RewardService& rewards,
                                                       const GuideStatus& guides)
    : Component(owner), excavation_(excavation), info_(info), rewards_(rewards), guides_(guides) {}

void LostTreasuresDiscoveryPage::OnActivated() {
    if (!panels_) {
        panels_.emplace(node.Find("Panels"));
        ListenToPanels();
    }
    node.ActiveScope().Add(excavation_.StageChanged.Connect([this] {
        if (!IsOpeningStone()) ShowNextPanel();
    }));
    ShowTopReward();
    const std::string_view shown = panels_->Shown() ? panels_->Shown()->name : excavationPanel;
    ShowPanel(DuePanel().value_or(shown), 0);
}

void LostTreasuresDiscoveryPage::ListenToPanels() {
    auto& scope = node.LifeScope();
    auto onClick = [&](std::string_view button, auto action) {
        scope.Add(node.Find<Button>(button).Clicked.Connect(action));
    };
    auto showOnClick = [&](std::string_view button, std::string_view panel) {
        onClick(button, [this, panel] { ShowPanel(panel, transitionSeconds); });
    };
    onClick("Excavation/Reset", [this] { OnResetClicked(); });
    showOnClick("Excavation/Rewards", roundRewardPanel);
    showOnClick("RoundReward/Close", excavationPanel);
    showOnClick("TopReward/Close", excavationPanel);
    onClick("PreTransition/Next", [this] { LeavePreTransition(topRewardPanel); });
    onClick("PreTransition/Continue", [this] { LeavePreTransition(excavationPanel); });

    auto& excavation = node.Find<LostTreasuresExcavationPanel>(excavationPanel);
    scope.Add(excavation.StoneOpened.Connect([this] { ShowNextPanel(); }));
    scope.Add(excavation.StoneRefused.Connect([this](std::string_view reason) { OnStoneRefused(reason); }));
    scope.Add(node.Find<LostTreasuresTopRewardPanel>(topRewardPanel).Chosen.Connect([this] {
        ShowTopReward();
        ShowPanel(excavationPanel, transitionSeconds);
    }));
}

bool LostTreasuresDiscoveryPage::IsOpeningStone() const {
    return node.Find<LostTreasuresExcavationPanel>(excavationPanel).IsOpeningStone();
}

bool LostTreasuresDiscoveryPage::IsBoardReady() const {
    const auto& excavation = node.Find<LostTreasuresExcavationPanel>(excavationPanel);
    return panels_ && panels_->Shown() == &excavation.node && excavation.IsReady();
}

std::vector<Handle<Node>> LostTreasuresDiscoveryPage::TopRewards() const {
    return node.Find<LostTreasuresTopRewardPanel>(topRewardPanel).Items();
}

std::vector<Handle<Node>> LostTreasuresDiscoveryPage::ClosedStones() const {
    std::vector<Handle<Node>> stones;
    node.Find(excavationPanel).ForEach<ExcavationStone>([&](ExcavationStone& stone) {
        if (stone.node.Active() && stone.node.catchesTouches) stones.emplace_back(stone.node);
    });
    return stones;
}

// Returns the panel that the player needs next, if any. For the very first choice of a top reward, the lesson opens the
// panel.
std::optional<std::string_view> LostTreasuresDiscoveryPage::DuePanel() const {
    if (excavation_.SelectedTopRewardIndex() < 0 && guides_.IsGuideComplete(LOST_TREASURES_GUIDE))
        return topRewardPanel;
    if (excavation_.WasTopRewardClaimedLast() && !info_.record->eventData.isPreTransitionWindowShowed)
        return preTransitionPanel;
    return std::nullopt;
}

void LostTreasuresDiscoveryPage::ShowNextPanel() {
    ShowTopReward();
    if (auto panel = DuePanel()) ShowPanel(*panel, transitionSeconds);
}

// The view zooms in while the player decides how to continue.
void LostTreasuresDiscoveryPage::ShowPanel(std::string_view panel, float seconds) {
    auto& site = Window().node.Find("Site");
    const float scale = panel == preTransitionPanel ? preTransitionScale : 1;
    Animate(site, site.place.scale, {scale, scale}, seconds);
    panels_->Show(node.Find("Panels").Find(panel), seconds);
}

void LostTreasuresDiscoveryPage::ShowTopReward() {
    const auto reward = excavation_.SelectedTopReward();
    auto& item = node.Find<LostTreasuresRewardItem>("MainReward");
    item.node.SetActive(reward.has_value());
    if (!reward) return;
    const bool isClaimed = excavation_.IsTopRewardClaimed();
    item.Setup({reward->Guid, reward->Amount * (isClaimed ? 1 : excavation_.CurrentMultiplier())}, rewards_);
    item.SetClaimed(isClaimed);
}

void LostTreasuresDiscoveryPage::OnResetClicked() {
    if (excavation_.CheckTopReward().IsRefused())
        Window().ShowPage(LostTreasuresPage::Shop);
    else
        ShowPanel(topRewardPanel, transitionSeconds);
}

void LostTreasuresDiscoveryPage::OnStoneRefused(std::string_view reason) {
    if (reason == Constants::Localization::Hint::CHOOSE_REWARD) return ShowPanel(topRewardPanel, transitionSeconds);
    Window().ShowPage(LostTreasuresPage::Shop);
    // The player may already be tapping the next stone.
    node.LifeScope().Start(IgnoreHastyTaps(Window().node.Find("Pages/Shop"), 1));
}

void LostTreasuresDiscoveryPage::LeavePreTransition(std::string_view panel) {
    info_.record->eventData.isPreTransitionWindowShowed = true;
    ShowPanel(panel, transitionSeconds);
}

LostTreasuresWindow& LostTreasuresDiscoveryPage::Window() const { return *node.FindAbove<LostTreasuresWindow>(); }

}  // namespace mapwright
