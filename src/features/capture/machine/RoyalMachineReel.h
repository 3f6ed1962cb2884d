#pragma once
#include <deque>

#include "features/capture/machine/RoyalMachineSymbols.h"

namespace mapwright {

// One reel: a ring of symbols that runs downwards past a window. Each symbol that comes round again is replaced by a
// random one, until the reel is told where to stop.
//
//     reel.Start();
//     reel.RunTo(30);  // symbols
//     reel.StopOn(type);
//     reel.RunTo(30 + RoyalMachineReel::wayToStop);  // now the wanted symbol is on the line
class RoyalMachineReel {
public:
    static constexpr int line = 1;  // the place in the window that counts
    static constexpr int wayToStop = line + 1;

    RoyalMachineReel();

    void Start();
    void RunTo(float distance);  // from the start, in symbols
    void StopOn(RoyalMachineRollCombinationType type);

    // The symbol at a place in the window, counted from the top; -1 is the symbol that comes in next.
    RoyalMachineRollCombinationType At(int place) const { return items_.at(place + 1); }
    float Offset() const { return distance_ - static_cast<float>(passed_); }  // how far symbols are below their places

private:
    static constexpr int size = 5;

    std::deque<RoyalMachineRollCombinationType> items_;
    float distance_ = 0;
    int passed_ = 0;
    bool randomRollMode_ = true;
};

}  // namespace mapwright
