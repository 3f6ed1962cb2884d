#pragma once
#include <map>

#include "engine/draw/Picture.h"
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "features/capture/machine/RoyalMachineReel.h"

namespace mapwright {

// Draws a reel as the front of a drum, and spins it.
class CtRoyalMachineScroll : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    static constexpr float MAIN_ROLL_TIME = 2, FINISH_ROLL_TIME = 0.7f, ITEM_HEIGHT = 200;
    static constexpr float AnimationTime() { return MAIN_ROLL_TIME + FINISH_ROLL_TIME; }

    // Speeds up while `count` symbols pass, then lands on the wanted one.
    Flow<> Roll(int count, RoyalMachineRollCombinationType type);
    const RoyalMachineReel& Reel() const { return reel_; }

    void OnActivated() override;
    void Draw(Painter& painter) override;

private:
    void RunTo(float distance);

    RoyalMachineReel reel_;
    std::map<RoyalMachineRollCombinationType, Picture> pictures_;
    float distance_ = 0, speed_ = 0;  // in symbols, and in symbols per second
};

}  // namespace mapwright
