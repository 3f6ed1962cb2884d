#include "shell/ui/SecondTaps.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/wrapper/IAdsManager.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/ScreenStack.h"
#include "shell/ui/UiTexts.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

constexpr float secondsBetweenTaps = 0.35f;
constexpr float reach = 40;  // two taps of one finger lie closer, and what else he may want lies farther away

// For what costs more than coins.
constexpr float drift = 60;  // of a finger that taps on without looking
constexpr double secondsToForget = 1.2, leastRest = 0.65, restByPause = 1.5;
constexpr int tapsInHaste = 5;  // on a button that a finger hasn't come for

bool IsDear(const PriceAward& price) {
    using namespace Constants::UserResource;
    const auto currency = price.currency;
    return price.amount > 0 &&
           (IsCrystal(currency) || IsSkipTicket(currency) || Hub::IsHammer(currency) || IsStar(currency));
}

// Takes back the taps of fingers that go down before the time is over. Those that are down already count too, since two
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

SecondTaps::SecondTaps(Stage& stage, Signals& signals, IAdsManager& ads, ScreenStack& windows, HintPopupService& hints,
                       const GuideStatus& guides)
    : stage_(stage), hints_(hints), guides_(guides) {
    scope_.Add(stage.input.FingerDown.Connect([this](const Finger& finger) {
        isButton_ = finger.overInterface;
        Follow(finger);
    }));
    scope_.Add(stage.input.FingerUp.Connect([this](const Finger& finger) {
        if (finger.tap) SpareTheMap(finger.start);
        if (finger.farthest > drift) series_.clear();  // who scrolls looks
        if (finger.cancelled) OnTakenBack(finger);
    }));
    scope_.Add(signals.Get<PayingSignal>().Connect([this](auto& paying) { OnPaying(paying); }));
    scope_.Add(signals.Get<WithdrawCurrencySignal>().Connect([this](auto& paid) { OnPurchase(paid); }));
    scope_.Add(signals.Get<OfferPurchaseSuccessSignal>().Connect([this] {
        if (isButton_) IgnoreNext();
    }));
    scope_.Add(ads.OnRewardedStateClose.Connect([this] { IgnoreNext(); }));
    scope_.Add(ads.OnInterstitialClose.Connect([this] { IgnoreNext(); }));
    scope_.Add(windows.Changed.Connect([this] { IgnoreNext(); }));
}

// A hex is sold once, and the finger that has opened it may draw a line from there at once.
void SecondTaps::OnPurchase(const WithdrawCurrencySignal& paid) {
    if (!isButton_) return;
    const bool isSoldAgain = paid.nameWithdraw == Constants::Analytics::Withdraw::MAP_UPGRADE_BUILDING;
    IgnoreNext(isSoldAgain ? stage_.HitTest(stage_.input.Pointer()) : nullptr);
}

bool SecondTaps::IsHasty(const Finger& finger) const {
    return Loop::Current().Seconds() < endOfHaste_ && (finger.start - lastTap_).Length() < reach;
}

// What was tapped may have gone, a popup or a coin, and below it lie lines and land that costs coins.
void SecondTaps::SpareTheMap(Vec2 place) {
    lastTap_ = place;
    endOfHaste_ = Loop::Current().Seconds() + secondsBetweenTaps;
    sparing_ = Scope();
    sparing_.Start(TakeBackTaps(stage_.input, secondsBetweenTaps, [place](const Finger& finger) {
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

SecondTaps::Series* SecondTaps::SeriesAt(Vec2 place) {
    const auto found =
        std::ranges::find_if(series_, [&](auto& series) { return (place - series.place).Length() < drift; });
    return found == series_.end() ? nullptr : &*found;
}

void SecondTaps::Follow(const Finger& finger) {
    const double now = Loop::Current().Seconds();
    std::erase_if(series_, [now](auto& series) { return now - series.seconds >= secondsToForget; });
    const auto* hit = stage_.HitTest(finger.start);
    const Handle<Button> button(hit ? hit->FindAbove<Button>() : nullptr);
    auto* series = SeriesAt(finger.start);
    if (!series) {
        series_.push_back({finger.start, button, now, secondsToForget});
        return;
    }
    const double pause = now - std::exchange(series->seconds, now);
    const bool hasRested = pause >= std::max(leastRest, restByPause * std::exchange(series->pause, pause));
    series->place = finger.start;
    series->hasPaid = false;
    if (std::exchange(series->button, button) != button) {
        series->isMeant = false;
        series->taps = 1;
    } else if (!series->isMeant && (++series->taps > tapsInHaste || hasRested)) {
        series->isMeant = true;
        series->bought.clear();
    }
}

// That was too soon after a change for the finger to have come for what lies there now.
void SecondTaps::OnTakenBack(const Finger& finger) {
    auto* series = SeriesAt(finger.start);
    if (series && series->bought.empty() && std::exchange(series->isMeant, false)) series->pause = 0;
}

// Who has just bought something may buy it again, also when its button has been drawn anew or its price has risen.
void SecondTaps::OnPaying(const PayingSignal& paying) {
    const auto& fingers = stage_.input.Fingers();
    const auto finger = std::ranges::find_if(fingers, [&](auto& each) { return each.tap || fingers.size() == 1; });
    auto* series = finger == fingers.end() ? nullptr : SeriesAt(finger->start);
    if (!series || series->hasPaid || paying.price.amount == 0) return;
    const bool isAgain = series->bought == paying.nameWithdraw && series->price.currency == paying.price.currency &&
                         (series->isMeant || series->price == paying.price);
    const bool isTaught = !guides_.Guide().empty();
    if (IsDear(paying.price) && !isAgain && !isTaught && !(series->isMeant && series->bought.empty())) {
        if (std::exchange(series->isMeant, false)) series->taps = 1;
        series->bought.clear();
        if (series->button)
            hints_.Show(Constants::Localization::PAUSE_TO_PAY, series->button->node, HintTone::Tells,
                        HintPopupService::secondsForSentence);
        paying.isMeant = false;
        return;
    }
    series->bought = paying.nameWithdraw;
    series->price = paying.price;
    series->isMeant = series->hasPaid = true;
}

Flow<> LetHastyTapsPass(Node& node, float seconds) {
    return TakeBackTaps(node.GetStage().input, seconds, [&node](const Finger& finger) {
        const auto* hit = node.GetStage().HitTest(finger.start);
        return hit && hit->IsBelow(node);
    });
}

}  // namespace mapwright
