#pragma once
#include "engine/draw/Picture.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Announces a booster in the middle of the screen, for as long as its particles play.
class X2EffectWorld : public Component {
public:
    using Component::Component;

    // Starts over if the effect is still playing.
    void PlayEffect(std::string_view coefficient, std::string_view name, const Picture& icon);

private:
    // A window that hides the HUD ends the effect, which would otherwise be frozen on the screen afterwards.
    void OnDeactivated() override { node.SetActive(false); }
    Flow<> Play();
};

}  // namespace mapwright
