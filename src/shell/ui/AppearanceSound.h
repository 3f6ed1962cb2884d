#pragma once
#include "engine/nodes/Node.h"
#include "services/audio/IAudioService.h"

namespace mapwright {

// Plays a sound whenever its node appears.
class AppearanceSound : public Component {
public:
    AppearanceSound(Node& owner, IAudioService& audio) : Component(owner), audio_(audio) {}
    void Fields(RecordFields& field) { field("sample", sample); }

    std::string sample;

private:
    void OnActivated() override { audio_.Play(sample); }

    IAudioService& audio_;
};

}  // namespace mapwright
