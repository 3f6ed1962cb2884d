#include "features/capture/machine/RoyalMachineReel.h"

namespace mapwright {

RoyalMachineReel::RoyalMachineReel() {
    for (int i = 0; i < size; ++i) items_.push_back(GetRandomValueExcept());
}

void RoyalMachineReel::Start() {
    distance_ = 0;
    passed_ = 0;
    randomRollMode_ = true;
}

void RoyalMachineReel::RunTo(float distance) {
    distance_ = distance;
    for (; Offset() >= 1; ++passed_) {
        items_.push_front(randomRollMode_ ? GetRandomValueExcept() : items_.back());
        items_.pop_back();
    }
}

// The wanted symbol comes in next, followed by a random one.
void RoyalMachineReel::StopOn(RoyalMachineRollCombinationType type) {
    items_.front() = type;
    items_.back() = GetRandomValueExcept();
    randomRollMode_ = false;
}

}  // namespace mapwright
