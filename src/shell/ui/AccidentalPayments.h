#pragma once
#include "engine/device/Input.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

class Button;
class HintPopupService;
class ScreenStack;
class Signals;
struct PayingSignal;

// Stops players who keep tapping at one place, to get through cards or close a window, from paying crystals, tickets,
// hammers or stars for whatever appears under the finger. They have to pause first: a hint says so, and the action
// returns `NotMeant`. No pause is needed to buy the same thing again, or in a lesson, whose hand shows what to pay for.
class AccidentalPayments {
public:
    AccidentalPayments(Stage& stage, Signals& signals, ScreenStack& windows, HintPopupService& hints);

private:
    struct Tap {
        int finger;
        Vec2 place;
        Handle<Button> button;
        double seconds;            // when the finger went down
        bool isFollowing = false;  // follows another tap at this place, without a pause
    };
    struct Purchase {
        Tap tap;
        std::string ware;
        PriceAward price;
    };

    static bool AreAtOnePlace(const Tap& a, const Tap& b);
    void Follow(const Finger& finger);
    void OnPaying(const PayingSignal& paying);
    const Tap* PayingTap() const;
    bool IsBoughtOn(const Tap& tap, const PayingSignal& paying) const;

    Stage& stage_;
    HintPopupService& hints_;
    std::vector<Tap> taps_;  // the latest first
    std::vector<Purchase> purchases_;
    Scope scope_;
};

}  // namespace mapwright
