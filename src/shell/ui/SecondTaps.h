#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class Input;
class ScreenStack;
class Signals;

// A finger that taps twice by mistake must not buy twice, nor press what has just come under it. When a button has sold
// something, and when a window opens or closes, another touch at the same place counts for nothing for a moment. So
// buttons need no care of their own; those that sell nothing may be tapped as fast as the player likes.
class SecondTaps {
public:
    SecondTaps(Input& input, Signals& signals, ScreenStack& windows);

private:
    void IgnoreNext();
    void OnPurchase();

    Input& input_;
    bool isButton_ = false;  // what the latest finger went down on
    Scope scope_, ignoring_;
};

}  // namespace mapwright
