#pragma once
#include "engine/device/Haptics.h"
#include "engine/nodes/Stage.h"
#include "services/audio/AudioService.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// Gives its node a sound and a vibration of its own when pressed, in place of a button's. For layout files.
class FeedbackItem : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::string audioFeedbackKey{Constants::Sound::EMPTY};
    HapticPreset hapticFeedbackKey = HapticPreset::None;
};

// Plays a sound and a vibration when a window opens and when the player presses something.
class FeedbackService {
public:
    FeedbackService(IAudioService& audio, Haptics& haptics, Navigator& navigator, Stage& stage);

private:
    void OnPress(Node& pressed);

    IAudioService& audio_;
    Haptics& haptics_;
    Connection windowOpen_, pressed_;
};

class BuildingSoundService {
public:
    BuildingSoundService(AudioService& audio, Navigator& navigator);

private:
    Connection windowOpen_, windowClose_;
};

}  // namespace mapwright
