#pragma once
#include "engine/device/Input.h"
#include "engine/flow/Flow.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

class Button;
class GuideStatus;
class HintPopupService;
class IAdsManager;
class ScreenStack;
class Signals;
struct PayingSignal;
struct WithdrawCurrencySignal;

// A finger that taps twice by mistake must not buy twice, nor press what has just come under it. When a button has sold
// something, when an ad ends, and when a window opens or closes, another tap at the same place counts for nothing for a
// moment; after any tap none there reaches the map. So buttons need no care of their own; those that sell nothing may
// be tapped as fast as the player likes, and so may the one that upgrades a building, since it goes on selling the
// same. The finger still moves what it touches: a button sinks, a list or the map is dragged.
//
// What costs crystals, tickets, hammers or stars is sold only to a finger that has come for it. One that taps on, and
// under which something else lay a moment ago, pays nothing: the button sinks, a hint asks for a pause, and the action
// answers `NotMeant`. Who taps on keeps his pace, however slow, and who wants the button looks first. So after that a
// pause is enough that is clearly longer than the one before, and so are some more taps, or the button would seem dead
// to who never pauses. A lesson's hand shows what to pay for, and goes on with the tap, so there nobody is asked.
class SecondTaps {
public:
    SecondTaps(Stage& stage, Signals& signals, IAdsManager& ads, ScreenStack& windows, HintPopupService& hints,
               const GuideStatus& guides);

    // Whether a finger that has just gone down may be the second half of a tap.
    bool IsHasty(const Finger& finger) const;

private:
    // Taps that follow each other at one place, and what the latest is for.
    struct Series {
        Vec2 place;
        Handle<Button> button;
        double seconds = 0;    // when it went down
        double pause = 0;      // before that
        int taps = 1;          // on this button
        bool isMeant = true;   // the finger has come for this button
        bool hasPaid = false;  // this time, and what else that costs belongs to it
        std::string bought{};
        PriceAward price{};
    };

    void OnPurchase(const WithdrawCurrencySignal& paid);
    void SpareTheMap(Vec2 place);
    void IgnoreNext(const Node* meantAgain = nullptr);
    Series* SeriesAt(Vec2 place);
    void Follow(const Finger& finger);
    void OnTakenBack(const Finger& finger);
    void OnPaying(const PayingSignal& paying);

    Stage& stage_;
    HintPopupService& hints_;
    const GuideStatus& guides_;
    bool isButton_ = false;  // what the latest finger went down on
    Vec2 lastTap_;
    double endOfHaste_ = 0;
    std::vector<Series> series_;
    Scope scope_, ignoring_, sparing_;
};

// For a moment no tap on the node counts: one that was meant for what was there before must not spend or close
// anything.
Flow<> LetHastyTapsPass(Node& node, float seconds = 0.35f);

}  // namespace mapwright
