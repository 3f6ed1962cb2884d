#include "features/events/battle_pass/ui/BattlePassUiInvoker.h"

#include "features/events/battle_pass/ui/BattlePassBuyWindows.h"
#include "features/events/battle_pass/ui/BattlePassEventWindows.h"
#include "features/events/battle_pass/ui/BattlePassWindow.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HandHintService.h"

namespace mapwright {
namespace {

constexpr float secondsBetweenHints = 5 * 60, hintSeconds = 5;
constexpr int rewardsWorthAHint = 5;

}  // namespace

BattlePassUiInvoker::BattlePassUiInvoker(BattlePassEvent& event, ActiveBattlePassState& state, BattlePassInfo& info,
                                         CoinBattlePass& coins, BattlePassAnalytics& analytics,
                                         const GuideStatus& guides, HandHintService& hands,
                                         FlyResourceController& flights, const Services& services)
    : EventUiInvoker(event, WelcomePriority::BattlePass, services),
      state_(state),
      info_(info),
      analytics_(analytics),
      guides_(guides),
      hands_(hands),
      flights_(flights) {
    scope.Add(event.StateChange.Connect([this] { RestartHints(); }));
    scope.Add(coins.CoinCounted.Connect([this](Hex hex, int progress) { FlyCoins(hex, progress); }));
    RestartHints();
}

int BattlePassUiInvoker::HudMarker() const {
    if (HasUnclaimedRewards()) return static_cast<int>(info_.Forgotten().size());
    return state_.IsRunning() ? state_.ClaimableCount() : 0;
}

void BattlePassUiInvoker::OnHudButtonClicked() {
    using enum BattlePassAnalytics::ClickState;
    EventUiInvoker::OnHudButtonClicked();
    if (auto& ended = info_.record->forgottenRewardsData; HasUnclaimedRewards())
        analytics_.TrackClick({.name = ended.passName, .boughtLines = ended.boughtLines}, ended.reachedStage,
                              ForgottenRewards);
    else
        analytics_.TrackClick(state_.ForAnalytics(), state_.LastTotalCompletedStageNumber(), Running);
}

// The lesson leads through the welcome, also when it begins a second time.
bool BattlePassUiInvoker::IsIntroduced() const {
    return guides_.IsGuideComplete(BATTLE_PASS_GUIDE) && state_.Data().isStartButtonClicked;
}

Flow<> BattlePassUiInvoker::ShowWelcomeWindow() { return navigator.Show<BattlePassWelcomeWindow>(); }

Flow<> BattlePassUiInvoker::ShowMainWindow() { return navigator.Show<BattlePassWindow>(); }

Flow<> BattlePassUiInvoker::ShowForgottenRewardsWindow() {
    co_await navigator.Show<BattlePassForgottenRewardsWindow>();
    RestartHints();
}

void BattlePassUiInvoker::OnEventFinished() {
    hints_.End();
    navigator.BackToAndClose<BattlePassWindow>();
    CloseWindows<BattlePassWelcomeWindow, BattlePassOfferWindow>();
}

void BattlePassUiInvoker::RestartHints() {
    hints_ = Scope();
    hints_.EndWith(scope);
    if (state_.IsRunning() && !HasUnclaimedRewards()) hints_.Start(HintAtHudButton());
}

// It makes way for a lesson, which has a hand of its own.
Flow<> BattlePassUiInvoker::HintAtHudButton() {
    const auto isTaught = [this] { return guides_.IsAnyGuideStarted(); };
    co_await Seconds(secondsBetweenHints);
    while (true) {
        auto hand = Hand();
        if (hudButton && state_.ClaimableCount() >= rewardsWorthAHint && !isTaught())
            hand = hands_.CreateTapHand(*hudButton, {.isMirrored = true});
        const auto claimed = state_.RewardClaimed.Connect([&hand] { hand = {}; });
        co_await Any(Seconds(hintSeconds), Until(isTaught));
        hand = {};
        co_await Seconds(secondsBetweenHints - hintSeconds);
    }
}

void BattlePassUiInvoker::FlyCoins(Hex from, int count) {
    if (hudButton)
        flights_.Fly(hands_.PointOf(from), hudButton->Find("Face").StageBounds().Center(),
                     Constants::UserResource::COIN, count);
}

}  // namespace mapwright
