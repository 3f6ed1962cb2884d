#include "shell/ui/AccidentalPayments.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "engine/nodes/Canvas.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/ScreenStack.h"
#include "shell/ui/UiTexts.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

constexpr double secondsOfPause = 1, secondsToBuyOn = 5;
constexpr float scroll = 60;

bool IsDear(const PriceAward& price) {
    using namespace Constants::UserResource;
    const auto currency = price.currency;
    return price.amount > 0 &&
           (IsCrystal(currency) || IsSkipTicket(currency) || Hub::IsHammer(currency) || IsStar(currency));
}

// While a lesson points at a button, it locks everything else. A lesson that still waits for windows to close doesn't.
bool IsTaught(const Button* button) {
    const auto* canvas = button ? button->node.FindAbove<Canvas>() : nullptr;
    return canvas && canvas->IsLocked();
}

}  // namespace

AccidentalPayments::AccidentalPayments(Stage& stage, Signals& signals, ScreenStack& windows, HintPopupService& hints)
    : stage_(stage), hints_(hints) {
    scope_.Add(stage.input.FingerDown.Connect([this](const Finger& finger) { Follow(finger); }));
    scope_.Add(stage.input.FingerUp.Connect([this](const Finger& finger) {
        if (finger.farthest > scroll) taps_.clear();  // a player who scrolls or zooms is paying attention
    }));
    scope_.Add(windows.Changed.Connect([this] { purchases_.clear(); }));
    scope_.Add(signals.Get<PayingSignal>().Connect([this](auto& paying) { OnPaying(paying); }));
}

// Taps on the same button count as one place too, since a thumb's taps are spread out on a wide button.
bool AccidentalPayments::AreAtOnePlace(const Tap& a, const Tap& b) {
    return IsOnePlaceForThumbs(a.place, b.place) || (a.button && a.button == b.button);
}

void AccidentalPayments::Follow(const Finger& finger) {
    const double now = Loop::Current().Seconds();
    std::erase_if(taps_, [now](auto& tap) { return now - tap.seconds >= secondsOfPause; });
    std::erase_if(purchases_, [now](auto& purchase) { return now - purchase.tap.seconds >= secondsToBuyOn; });
    const auto* hit = stage_.HitTest(finger.start);
    Tap tap{finger.id, finger.start, hit ? hit->FindAbove<Button>() : nullptr, now};
    tap.isFollowing = std::ranges::any_of(taps_, [&](auto& before) { return AreAtOnePlace(before, tap); });
    taps_.insert(taps_.begin(), tap);
}

void AccidentalPayments::OnPaying(const PayingSignal& paying) {
    const auto* tap = IsDear(paying.price) ? PayingTap() : nullptr;
    if (!tap) return;
    if (!tap->isFollowing || IsTaught(tap->button.Get()) || IsBoughtOn(*tap, paying)) {
        purchases_.push_back({*tap, std::string(paying.nameWithdraw), paying.price});
        return;
    }
    paying.isMeant = false;
    if (tap->button)
        hints_.Show(Constants::Localization::PAUSE_TO_PAY, tap->button->node, HintTone::Info,
                    HintPopupService::secondsForSentence);
}

// Returns the tap of the finger that is being lifted. `Finger::tap` identifies this finger, except after a long press,
// which can pay too: then the latest finger is assumed.
const AccidentalPayments::Tap* AccidentalPayments::PayingTap() const {
    const auto& fingers = stage_.input.Fingers();
    if (fingers.empty()) return nullptr;
    const auto finger = std::ranges::find(fingers, true, &Finger::tap);
    const auto tap = std::ranges::find(taps_, finger == fingers.end() ? fingers.back().id : finger->id, &Tap::finger);
    return tap == taps_.end() ? nullptr : &*tap;
}

// Whether the player is buying the same ware again, at the same price; its button may have been rebuilt since. A
// different price means a different purchase, such as finishing the village's next upgrade.
bool AccidentalPayments::IsBoughtOn(const Tap& tap, const PayingSignal& paying) const {
    return std::ranges::any_of(purchases_, [&](auto& bought) {
        return AreAtOnePlace(bought.tap, tap) && bought.ware == paying.nameWithdraw && bought.price == paying.price;
    });
}

}  // namespace mapwright
