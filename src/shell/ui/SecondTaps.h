#pragma once
#include <map>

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
// ignored for a moment. After any tap, quick ones there reach neither the map nor a button with another name. So
// buttons needn't deal with this themselves. Buttons that sell nothing can be tapped as fast as the player likes, row
// after row of a list too, and so can the one that upgrades a building, since it keeps selling the same thing. An
// ignored finger still moves what it touches: a button sinks, a list or the map is dragged.
class SecondTaps {
public:
    SecondTaps(Stage& stage, Signals& signals, IAdsManager& ads, ScreenStack& windows);

    // Whether a finger that has just gone down may be tapping for the second time by mistake.
    bool IsHasty(const Finger& finger) const;

private:
    void Follow(const Finger& finger);
    void OnPurchase(const WithdrawCurrencySignal& paid);
    void IgnoreNextOnMap(Vec2 place);
    void IgnoreNext(const Node* meantAgain = nullptr);

    Stage& stage_;
    bool isOnInterface_ = false;  // whether the latest finger went down on the interface
    Vec2 lastTouch_;
    double lastTouchTime_ = 0;
    std::map<std::string, double> met_;  // buttons that quick taps have met at one place, and since when each counts
    std::vector<int> hastyFingers_;      // their taps won't count
    Vec2 lastTap_;
    double endOfHaste_ = 0;
    Scope scope_, ignoring_, ignoringOnMap_;
};

// Ignores taps on the node for a moment: a tap that was meant for what was there before must not spend or close
// anything.
Flow<> IgnoreHastyTaps(Node& node, float seconds = 0.35f);

// Ignores taps on the node at the place of the latest one for 0.8 seconds, so that players see what has appeared there.
// The stage's root stands for everything, the map included.
Flow<> IgnoreTapsUnderFinger(Node& node);

// The same, but until the player has paused for a second. For nodes that give something up for good.
Flow<> IgnoreTapsUntilPause(Node& node);

// Like IgnoreTapsUntilPause, but for two seconds at most: a player who still keeps tapping there then means it.
Flow<> IgnoreFurtherTaps(Node& node);

}  // namespace mapwright
