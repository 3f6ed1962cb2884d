#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// The bulbs around the machine. They glow, run round while the machine works, and flash together when it pays.
class RoyalMachineLights : public Component {
public:
    enum class Game { Glow, Run, Flash };

    using Component::Component;
    void Fields(RecordFields& field);

    float distance = 58, radius = 11;  // between bulbs, and of a bulb

    void Play(Game game);
    void Draw(Painter& painter) override;

private:
    float BrightnessOf(int bulb) const;

    Game game_ = Game::Glow;
    float step_ = 0;  // counts bulbs or flashes
    Tween steps_;
};

}  // namespace mapwright
