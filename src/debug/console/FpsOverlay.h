#pragma once
#include "debug/FrameRate.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class RecordFields;
class Screen;

// Writes into its text how many frames per second are drawn, and the memory that the game uses and holds.
class FpsOverlay : public Component {
public:
    FpsOverlay(Node& owner, const Screen& screen) : Component(owner), screen_(screen) {}
    void Fields(RecordFields& field);

    float refreshTime = 0.5f;

    void AddFrame(float seconds);

    void OnActivated() override { Write(0); }
    void Draw(Painter&) override;

private:
    void Write(float framerate);

    const Screen& screen_;
    FrameRate rate_;
};

}  // namespace mapwright
