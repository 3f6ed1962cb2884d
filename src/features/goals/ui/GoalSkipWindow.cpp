#include "features/goals/ui/GoalSkipWindow.h"

#include "features/goals/GoalSkip.h"
#include "features/goals/ui/GoalHintRunner.h"
#include "features/goals/ui/GoalItemViewProvider.h"
#include "features/goals/ui/IGoalWindowController.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/ui/WindowTaps.h"
#include "services/core/texts/HintTexts.h"
#include "services/core/texts/LocalizationKeys.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Texts = Constants::Localization;

GoalSkipWindow::GoalSkipWindow(Node& view, const Services& services)
    : Window(view), services_(services), chain_(services.goals.Chain()) {}

void GoalSkipWindow::OnCreate() {
    CloseOnBackground(*this);
    node.Find<Text>("GemSkipButton/Label").style.pictureOutline = Color();
}

void GoalSkipWindow::OnShow() {
    if (!goal_ && chain_.FirstGoal()) goal_ = chain_.FirstGoal()->shared_from_this();
    if (!goal_) return;
    isSkipped_ = false;
    ShowGoal();
    ShowButtons();
    shown.Add(goal_->Changed.Connect([this] { OnGoalChanged(); }));
    shown.Add(services_.skip.Skipping.Connect([this] { isSkipped_ = true; }));
    shown.Add(chain_.GoalFinished.Connect([this](const GoalItem& goal) { OnGoalFinished(goal); }));
    shown.Start(IgnoreHastyTaps(node.Find("Buttons")));
}

void GoalSkipWindow::ShowGoal() {
    auto& row = node.Find<GoalItemViewProvider>("Goal");
    row.Show(*goal_, {});
    shown.Add(row.FinishClicked.Connect([this] { chain_.FinishGoal(*goal_); }));
    shown.Add(row.HintClicked.Connect([services = services_, goal = goal_] {
        services.navigator.CloseAll();
        services.hints.ShowHint(*goal);
    }));

    auto& bar = node.Find<RoundedProgressBar>("GoalProgress");
    bar.SetFillAmount(0, Fill::AtOnce);
    bar.SetProgress(goal_->Primary().CurrentProgress(), goal_->Primary().TargetProgress());
    const auto award = goal_->GetGoalReward().AsAward();
    node.Find<RewardItem>("RewardItemIcon").Set(services_.rewards.GetInfo({award.currency, award.amount}));
}

void GoalSkipWindow::ShowButtons() {
    const auto skip = Localized(Texts::Global::SKIP_KEY);
    auto &forAd = node.Find("AdsSkipButton"), &forCrystals = node.Find("GemSkipButton");
    forAd.Find<Text>("Label").Set(fmt::format("{} {}", skip, services_.ads.Sign()));
    forCrystals.Find<Text>("Label").Set(fmt::format("{} {} {}", skip, GoalSkip::GEM_PRICE, Constants::Icons::CRYSTAL));
    forCrystals.Get<Shape>().muted = services_.skip.Check(*goal_) == Refusal::NotEnoughCurrency;

    StartOnClick(shown, {&forAd.Get<Button>()}, [this, &forAd] { return SkipForAd(forAd); });
    shown.Add(forCrystals.Get<Button>().Clicked.Connect([this, &forCrystals] {
        if (services_.skip.TrySkipForCrystals(*goal_) == Refusal::NotEnoughCurrency)
            services_.popups.Show(Texts::Hint::NOT_ENOUGH_CURRENCY, forCrystals);
    }));
}

Flow<> GoalSkipWindow::SkipForAd(const Node& button) {
    co_await services_.skip.SkipForAd(goal_, services_.ads.MakeUnavailableHint(button));
}

void GoalSkipWindow::OnGoalChanged() {
    node.Find<RoundedProgressBar>("GoalProgress")
        .SetProgress(goal_->Primary().CurrentProgress(), goal_->Primary().TargetProgress());
    if (goal_->IsPrimaryStrategyCompleted()) chain_.FinishGoal(*goal_);
}

void GoalSkipWindow::OnGoalFinished(const GoalItem& goal) {
    if (&goal != goal_.get()) return;
    auto& navigator = services_.navigator;
    const auto list = std::dynamic_pointer_cast<Window>(navigator.TryGetControllerInHistory<IGoalWindowController>());
    Close();
    if (isSkipped_ && list) list->Close();
}

}  // namespace mapwright
