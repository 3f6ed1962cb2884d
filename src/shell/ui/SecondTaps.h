#pragma once
#include "engine/device/Input.h"
#include "engine/flow/Flow.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class IAdsManager;
class ScreenStack;
class Signals;
struct WithdrawCurrencySignal;

// A finger that taps twice by mistake must not buy twice, nor press what has just come under it. When a button has sold
// something, when an ad ends, and when a window opens or closes, another tap at the same place counts for nothing for a
// moment; after any tap none there reaches the map. So buttons need no care of their own; those that sell nothing may
// be tapped as fast as the player likes, and so may the one that upgrades a building, since it goes on selling the
// same. The finger still moves what it touches: a button sinks, a list or the map is dragged.
class SecondTaps {
public:
    SecondTaps(Stage& stage, Signals& signals, IAdsManager& ads, ScreenStack& windows);

    // Whether a finger that has just gone down may be the second half of a tap.
    bool IsHasty(const Finger& finger) const;

private:
    void OnPurchase(const WithdrawCurrencySignal& paid);
    void SpareTheMap(Vec2 place);
    void IgnoreNext(const Node* meantAgain = nullptr);

    Stage& stage_;
    bool isButton_ = false;  // what the latest finger went down on
    Vec2 lastTap_;
    double endOfHaste_ = 0;
    Scope scope_, ignoring_, sparing_;
};

// For a moment no tap on the node counts: one that was meant for what was there before must not spend or close
// anything.
Flow<> LetHastyTapsPass(Node& node, float seconds = 0.35f);

}  // namespace mapwright
