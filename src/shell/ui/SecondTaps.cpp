#include "shell/ui/SecondTaps.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "engine/nodes/Stage.h"
#include "services/wrapper/IAdsManager.h"
#include "shell/ui/ScreenStack.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

constexpr float secondsBetweenTaps = 0.35f;
constexpr float reach = 40;  // double taps lie closer together, and other things to tap are farther away

// Cancels the taps of fingers that go down before the time is over. Fingers that are down already count too, since two
// thumbs take turns, and so does one that goes up in this very step.
Flow<> TakeBackTaps(Input& input, float seconds, std::function<bool(const Finger&)> isHasty) {
    const double end = Loop::Current().Seconds() + seconds;
    const auto takeBack = [&](const Finger& finger) {
        const bool wasInTime = Loop::Current().Seconds() - finger.seconds < end;
        if (finger.tap && wasInTime && isHasty(finger)) input.Cancel(finger.id);
    };
    for (auto& finger : input.Fingers()) takeBack(finger);
    const auto ups = input.FingerUpdate.Connect(takeBack);
    co_await Seconds(seconds + input.settings.tapSeconds);
}

}  // namespace

SecondTaps::SecondTaps(Stage& stage, Signals& signals, IAdsManager& ads, ScreenStack& windows) : stage_(stage) {
    scope_.Add(stage.input.FingerDown.Connect([this](const Finger& finger) { isOnInterface_ = finger.overInterface; }));
    scope_.Add(stage.input.FingerUp.Connect([this](const Finger& finger) {
        if (finger.tap) IgnoreNextOnMap(finger.start);
    }));
    scope_.Add(signals.Get<WithdrawCurrencySignal>().Connect([this](auto& paid) { OnPurchase(paid); }));
    scope_.Add(signals.Get<OfferPurchaseSuccessSignal>().Connect([this] {
        if (isOnInterface_) IgnoreNext();
    }));
    scope_.Add(ads.OnRewardedStateClose.Connect([this] { IgnoreNext(); }));
    scope_.Add(ads.OnInterstitialClose.Connect([this] { IgnoreNext(); }));
    scope_.Add(windows.Changed.Connect([this] { IgnoreNext(); }));
}

// Ignores no tap after a purchase on the map: a hex is sold only once, and the finger that has opened it may draw a
// line from there at once.
void SecondTaps::OnPurchase(const WithdrawCurrencySignal& paid) {
    if (!isOnInterface_) return;
    const bool isSoldAgain = paid.nameWithdraw == Constants::Analytics::Withdraw::MAP_UPGRADE_BUILDING;
    IgnoreNext(isSoldAgain ? stage_.HitTest(stage_.input.Pointer()) : nullptr);
}

bool SecondTaps::IsHasty(const Finger& finger) const {
    return Loop::Current().Seconds() < endOfHaste_ && (finger.start - lastTap_).Length() < reach;
}

// The popup or coin that was tapped may be gone, and below it there may be a line or land that costs coins.
void SecondTaps::IgnoreNextOnMap(Vec2 place) {
    lastTap_ = place;
    endOfHaste_ = Loop::Current().Seconds() + secondsBetweenTaps;
    ignoringOnMap_ = Scope();
    ignoringOnMap_.Start(TakeBackTaps(stage_.input, secondsBetweenTaps, [place](const Finger& finger) {
        return !finger.overInterface && (finger.start - place).Length() < reach;
    }));
}

void SecondTaps::IgnoreNext(const Node* meantAgain) {
    const auto isHasty = [this, place = stage_.input.Pointer(), meantAgain](const Finger& finger) {
        return (finger.start - place).Length() < reach && (!meantAgain || stage_.HitTest(finger.start) != meantAgain);
    };
    ignoring_ = Scope();
    ignoring_.Start(TakeBackTaps(stage_.input, secondsBetweenTaps, isHasty));
}

Flow<> IgnoreHastyTaps(Node& node, float seconds) {
    return TakeBackTaps(node.GetStage().input, seconds, [&node](const Finger& finger) {
        const auto* hit = node.GetStage().HitTest(finger.start);
        return hit && hit->IsBelow(node);
    });
}

}  // namespace mapwright
