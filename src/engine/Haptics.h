#pragma once
#include <memory>
#include <utility>
#include <vector>

struct _SDL_Haptic;

namespace mapwright {

enum class HapticPreset {
    None = -1,
    Selection,
    Success,
    Warning,
    Failure,
    LightImpact,
    MediumImpact,
    HeavyImpact,
    RigidImpact,
    SoftImpact
};

// Short vibrations. Silent where the device has none.
class Haptics {
public:
    void SetEnabled(bool isEnabled) { isEnabled_ = isEnabled; }
    void Play(HapticPreset preset);

    // The presets played since the last call; only the latest ones are kept.
    std::vector<HapticPreset> TakePlayed() { return std::exchange(played_, {}); }

private:
    bool isEnabled_ = true;
    std::vector<HapticPreset> played_;
    std::shared_ptr<_SDL_Haptic> motor_;
};

}  // namespace mapwright
