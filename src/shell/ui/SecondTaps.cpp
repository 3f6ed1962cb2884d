#include "shell/ui/SecondTaps.h"

#include "engine/device/Input.h"
#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "shell/ui/ScreenStack.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

constexpr float seconds = 0.35f;
constexpr float reach = 40;  // two taps of one finger lie closer, and what else he may want lies farther away

Flow<> IgnoreTouchesAt(Vec2 place, Input& input) {
    const auto ignoring = input.FingerDown.Connect([place, &input](const Finger& finger) {
        if ((finger.start - place).Length() < reach) input.Cancel(finger.id);
    });
    co_await Seconds(seconds);
}

}  // namespace

SecondTaps::SecondTaps(Input& input, Signals& signals, ScreenStack& windows) : input_(input) {
    scope_.Add(input.FingerDown.Connect([this](const Finger& finger) { isButton_ = finger.overInterface; }));
    scope_.Add(signals.Get<WithdrawCurrencySignal>().Connect([this] { OnPurchase(); }));
    scope_.Add(signals.Get<OfferPurchaseSuccessSignal>().Connect([this] { OnPurchase(); }));
    scope_.Add(windows.Changed.Connect([this] { IgnoreNext(); }));
}

// A hex is sold once, and the finger that has opened it may draw a line from there at once.
void SecondTaps::OnPurchase() {
    if (isButton_) IgnoreNext();
}

void SecondTaps::IgnoreNext() {
    ignoring_ = Scope();
    ignoring_.Start(IgnoreTouchesAt(input_.Pointer(), input_));
}

}  // namespace mapwright
