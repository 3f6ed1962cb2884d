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

BattlePassUiInvoker::BattlePassUiInvoker(const Services& services)
    : EventUiInvoker(services.event, WelcomePriority::BattlePass, services.common), services_(services) {
    scope.Add(services.event.StateChange.Connect([this] { RestartHints(); }));
    scope.Add(services.coins.CoinCounted.Connect([this](Hex hex, int progress) { FlyCoins(hex, progress); }));
    RestartHints();
}

int BattlePassUiInvoker::HudMarker() const {
    if (HasUnclaimedRewards()) return static_cast<int>(services_.info.Forgotten().size());
    return services_.state.IsRunning() ? services_.state.ClaimableCount() : 0;
}

void BattlePassUiInvoker::OnHudButtonClicked() {
    using enum BattlePassAnalytics::ClickState;
    EventUiInvoker::OnHudButtonClicked();
    if (auto& ended = services_.info.record->forgottenRewardsData; HasUnclaimedRewards())
        services_.analytics.TrackClick({.name = ended.passName, .boughtLines = ended.boughtLines}, ended.reachedStage,
                                       ForgottenRewards);
    else
        services_.analytics.TrackClick(services_.state.ForAnalytics(), services_.state.LastTotalCompletedStageNumber(),
                                       Running);
}

// Until the lesson is complete, the button opens the welcome window: an interrupted lesson leads through it again.
bool BattlePassUiInvoker::IsIntroduced() const {
    return services_.guides.IsGuideComplete(BATTLE_PASS_GUIDE) && services_.state.Data().isStartButtonClicked;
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
    if (services_.state.IsRunning() && !HasUnclaimedRewards()) hints_.Start(HintAtHudButton());
}

// The hint gives way to lessons, which have a hand of their own.
Flow<> BattlePassUiInvoker::HintAtHudButton() {
    const auto isTaught = [this] { return services_.guides.IsAnyGuideStarted(); };
    co_await Seconds(secondsBetweenHints);
    while (true) {
        auto hand = Hand();
        if (hudButton && services_.state.ClaimableCount() >= rewardsWorthAHint && !isTaught())
            hand = services_.hands.CreateTapHand(*hudButton, {.isMirrored = true});
        const auto claimed = services_.state.RewardClaimed.Connect([&hand] { hand = {}; });
        co_await Any(Seconds(hintSeconds), Until(isTaught));
        hand = {};
        co_await Seconds(secondsBetweenHints - hintSeconds);
    }
}

void BattlePassUiInvoker::FlyCoins(Hex from, int count) {
    if (hudButton)
        services_.flights.Fly(services_.hands.PointOf(from), hudButton->Find("Face").StageBounds().Center(),
                              Constants::UserResource::COIN, count);
}

}  // namespace mapwright
