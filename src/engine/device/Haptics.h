#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/EnumNames.h"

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
constexpr auto NamesOf(HapticPreset) {
    using enum HapticPreset;
    return EnumNames<HapticPreset>({{None, "None"},
                                    {Selection, "Selection"},
                                    {Success, "Success"},
                                    {Warning, "Warning"},
                                    {Failure, "Failure"},
                                    {LightImpact, "LightImpact"},
                                    {MediumImpact, "MediumImpact"},
                                    {HeavyImpact, "HeavyImpact"},
                                    {RigidImpact, "RigidImpact"},
                                    {SoftImpact, "SoftImpact"}});
}

// Plays short vibrations, on devices that can vibrate.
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
