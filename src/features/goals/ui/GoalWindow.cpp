#include "features/goals/ui/GoalWindow.h"

#include "features/goals/GoalSkip.h"
#include "features/goals/ui/GoalList.h"
#include "features/goals/ui/GoalSkipWindow.h"
#include "features/goals/ui/GoalWindowsTexts.h"
#include "features/goals/ui/LeaveLevel.h"
#include "features/rewards/ui/ChestSprites.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/GreyButton.h"
#include "shell/ui/ILevelMapWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

namespace Global = Constants::Localization::Global;

Flow<> Jump(Node& chest) {
    auto& height = chest.place.position.y;
    while (true) {
        co_await Animate(chest, height, 0, 30, 0.22f, {.ease = Ease::OutQuad});
        co_await Animate(chest, height, 0, 0.4f, {.ease = Ease::OutBounce});
        co_await Seconds(0.6f);
    }
}

}  // namespace

GoalWindow::GoalWindow(Node& view, GoalService& goals, const GoalSkip& skip, const GuideStatus& guides,
                       Navigator& navigator, HintPopupService& hints)
    : Window(view),
      goals_(goals),
      skip_(skip),
      guides_(guides),
      navigator_(navigator),
      hints_(hints),
      list_(view.Find<GoalList>("Goals/Content")) {}

void GoalWindow::OnCreate() { CloseOnBackground(*this); }

void GoalWindow::OnShow() {
    // The first skip ticket flies at the end of its own lesson, not from here.
    const auto mayFly = [this](const GoalReward& reward) {
        return reward.ResourceGuid() != Constants::UserResource::SKIP_TICKET ||
               guides_.IsGuideComplete(SKIP_TICKET_GUIDE);
    };
    list_.Follow(goals_.Chain(), shown, {.rows = {.isSkipEnabled = skip_.IsEnabled()}, .mayFly = mayFly});
    shown.Add(list_.SkipClicked.Connect([this](GoalItem& goal) {
        shown.Start(navigator_.Show<GoalSkipWindow>(GoalSkipWindow::Data{goal.shared_from_this()}));
    }));

    shown.Add(goals_.Chain().GoalFinished.Connect([this] { UpdateVisuals(); }));
    shown.Add(goals_.Chain().GoalChanged.Connect([this] { UpdateNextLevelButton(); }));
    StartOnClick(shown, {&node.Find<Button>("NextLevelButton")}, [this] { return OnNextLevelButtonClicked(); });
    shown.Add(AnswerWhileGrey(node.Find<Button>("NextLevelButton"), hints_,
                              Constants::Localization::LeaveLevel::ROCKET_NOT_READY));
    shown.Add(node.Find<Button>("GoalChestButton").Clicked.Connect([this] { OpenChest(); }));
    StartOnClick(shown, {&node.Find<Button>("OpenLevelMapButton")},
                 [this] { return navigator_.Show<ILevelMapWindow>(); });
    UpdateVisuals();
}

void GoalWindow::UpdateVisuals() {
    node.Find("AllGoalsCompletedText").SetActive(goals_.AreAllGoalsCompleted());
    node.Find<RoundedProgressBar>("LevelProgress")
        .SetProgress(goals_.CompletedGoalsCount(), goals_.TotalGoalsCount(), ProgressText::Numbers, Fill::AtOnce);
    UpdateNextLevelButton();
    UpdateRewardHolder();
}

bool GoalWindow::CanClaimBeforeLeaving() const {
    return goals_.IsChestReadyToOpen() || (goals_.IsNextLevelAvailable() && goals_.Chain().IsAnyGoalCompleted());
}

void GoalWindow::UpdateNextLevelButton() {
    const bool canClaim = CanClaimBeforeLeaving(), isUsable = canClaim || goals_.IsNextLevelAvailable();
    node.Find("NextLevelButton").interactable = isUsable;
    node.Find("NextLevelButtonLock").SetActive(!isUsable);
    node.Find<Text>("NextLevelText").SetKey(canClaim ? Global::CLAIM_KEY : Global::NEXT_LEVEL);
}

void GoalWindow::UpdateRewardHolder() {
    const bool isChestReady = goals_.IsChestReadyToOpen();
    node.Find("Shine").SetActive(isChestReady);
    node.Find("Checkmark").SetActive(goals_.IsChestOpened());
    auto& button = node.Find("GoalChestButton");
    button.SetActive(!goals_.IsChestOpened());
    button.catchesTouches = isChestReady;

    auto& chest = button.Find<ChestSprites>("Chest");
    chest.SetSprites(goals_.LevelChest().isEpicChest ? ChestKind::Epic : ChestKind::Common);
    jumping_ = Scope();
    jumping_.EndWith(shown);
    if (isChestReady) jumping_.Start(Jump(chest.node));
}

Flow<> GoalWindow::OnNextLevelButtonClicked() {
    if (goals_.IsChestReadyToOpen())
        OpenChest();
    else if (CanClaimBeforeLeaving())
        list_.ClaimFirst();
    else if (goals_.IsNextLevelAvailable() && co_await LeaveLevel(navigator_, goals_))
        Close();
}

void GoalWindow::OpenChest() {
    if (goals_.TryOpenChest().IsDone()) UpdateVisuals();
}

}  // namespace mapwright
