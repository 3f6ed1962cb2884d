#pragma once
#include "engine/device/Input.h"
#include "engine/flow/Flow.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class IAdsManager;
class ScreenStack;
class Signals;
struct WithdrawCurrencySignal;

// Keeps an accidental double tap from buying twice or pressing whatever has just appeared under the finger. When a
// button has sold something, an ad has ended, or a window has opened or closed, further taps at the same place are
// ignored for a moment. After any tap, a quick second one there doesn't reach the map. So buttons needn't deal with
// this themselves. Buttons that sell nothing can be tapped as fast as the player likes, and so can the one that
// upgrades a building, since it keeps selling the same thing. An ignored finger still moves what it touches: a button
// sinks, a list or the map is dragged.
class SecondTaps {
public:
    SecondTaps(Stage& stage, Signals& signals, IAdsManager& ads, ScreenStack& windows);

    // Whether a finger that has just gone down may be tapping for the second time by mistake.
    bool IsHasty(const Finger& finger) const;

private:
    void OnPurchase(const WithdrawCurrencySignal& paid);
    void IgnoreNextOnMap(Vec2 place);
    void IgnoreNext(const Node* meantAgain = nullptr);

    Stage& stage_;
    bool isOnInterface_ = false;  // whether the latest finger went down on the interface
    Vec2 lastTap_;
    double endOfHaste_ = 0;
    Scope scope_, ignoring_, ignoringOnMap_;
};

// Ignores taps on the node for a moment: a tap that was meant for what was there before must not spend or close
// anything.
Flow<> IgnoreHastyTaps(Node& node, float seconds = 0.35f);

}  // namespace mapwright
