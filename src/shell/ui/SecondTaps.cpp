#include "shell/ui/SecondTaps.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "services/wrapper/IAdsManager.h"
#include "shell/ui/ScreenStack.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

constexpr float secondsBetweenTaps = 0.35f;
constexpr float reach = 40;  // double taps lie closer together, and other things to tap are farther away

enum class Ending { OnTime, AfterPause };

// Cancels taps of fingers that go down before the time is over, or before a pause of that length. Fingers that are down
// already count too, since two thumbs take turns, and so does one that goes up in this very step.
Flow<> TakeBackTaps(Input& input, float seconds, std::function<bool(const Finger&)> isHasty,
                    Ending ending = Ending::OnTime) {
    double end = Loop::Current().Seconds() + seconds;
    const auto takeBack = [&](const Finger& finger) {
        const double now = Loop::Current().Seconds();
        if (!finger.tap || now - finger.seconds >= end) return;
        if (ending == Ending::AfterPause) end = now + seconds;
        if (isHasty(finger)) input.Cancel(finger.id);
    };
    for (auto& finger : input.Fingers()) takeBack(finger);
    const auto ups = input.FingerUpdate.Connect(takeBack);
    co_await Until([&] { return Loop::Current().Seconds() >= end + input.settings.tapSeconds; });
}

// The map lies below the stage's root.
bool IsOn(const Node& node, const Finger& finger) {
    auto& stage = node.GetStage();
    const auto* hit = stage.HitTest(finger.start);
    return (hit ? *hit : stage.Root()).IsBelow(node);
}

// Whether the finger taps on the node again, at the place of the tap before this call.
auto IsAgainOn(const Node& node) {
    return [&node, place = node.GetStage().input.Pointer()](const Finger& finger) {
        return IsOnePlaceForThumbs(finger.start, place) && IsOn(node, finger);
    };
}

}  // namespace

SecondTaps::SecondTaps(Stage& stage, Signals& signals, IAdsManager& ads, ScreenStack& windows) : stage_(stage) {
    scope_.Add(stage.input.FingerDown.Connect([this](const Finger& finger) {
        isOnInterface_ = finger.overInterface;
        Follow(finger);
    }));
    scope_.Add(stage.input.FingerUpdate.Connect([this](const Finger& finger) {
        if (finger.tap && std::erase(hastyFingers_, finger.id)) stage_.input.Cancel(finger.id);
    }));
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

// Quick taps at one place press what the first one met, or its like, such as "Claim" in the next row of a list. Another
// button has just appeared there, so it counts only after a moment. Taps that meet no button in a window change
// nothing: the player is waiting for the next row.
void SecondTaps::Follow(const Finger& finger) {
    std::erase(hastyFingers_, finger.id);
    const double now = Loop::Current().Seconds();
    const bool isQuick = now - std::exchange(lastTouchTime_, now) < secondsBetweenTaps;
    if ((finger.start - std::exchange(lastTouch_, finger.start)).Length() >= reach || !isQuick) met_.clear();
    const auto* hit = stage_.HitTest(finger.start);
    const auto* button = hit ? hit->FindAbove<Button>() : nullptr;
    if (hit && !button) return;
    const double countsFrom = met_.empty() ? now : now + secondsBetweenTaps;
    const auto met = met_.try_emplace(button ? button->node.name : "", countsFrom).first;
    if (button && now < met->second) hastyFingers_.push_back(finger.id);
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
    return TakeBackTaps(node.GetStage().input, seconds, [&node](const Finger& finger) { return IsOn(node, finger); });
}

Flow<> IgnoreTapsUnderFinger(Node& node) { return TakeBackTaps(node.GetStage().input, 0.8f, IsAgainOn(node)); }
Flow<> IgnoreTapsUntilPause(Node& node) {
    return TakeBackTaps(node.GetStage().input, 1, IsAgainOn(node), Ending::AfterPause);
}
Flow<> IgnoreFurtherTaps(Node& node) { co_await Any(IgnoreTapsUntilPause(node), Seconds(2)); }

}  // namespace mapwright
