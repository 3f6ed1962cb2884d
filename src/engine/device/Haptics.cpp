#include "engine/device/Haptics.h"

#include <SDL.h>

#include <array>

namespace mapwright {
namespace {

struct Pulse {
    float strength;
    Uint32 milliseconds;
};

// In the order of `HapticPreset`.
constexpr auto pulses = std::to_array<Pulse>({
    {0.3f, 10},  // Selection
    {0.6f, 40},  // Success
    {0.7f, 60},  // Warning
    {0.9f, 90},  // Failure
    {0.4f, 15},  // LightImpact
    {0.6f, 25},  // MediumImpact
    {1.0f, 35},  // HeavyImpact
    {1.0f, 10},  // RigidImpact
    {0.3f, 35},  // SoftImpact
});

constexpr std::size_t keptForChecks = 100;

std::shared_ptr<SDL_Haptic> OpenMotor() {
    if (SDL_InitSubSystem(SDL_INIT_HAPTIC) != 0) return nullptr;
    std::shared_ptr<SDL_Haptic> motor(SDL_HapticOpen(0), [](SDL_Haptic* opened) {
        if (opened) SDL_HapticClose(opened);
        SDL_QuitSubSystem(SDL_INIT_HAPTIC);
    });
    if (motor) SDL_HapticRumbleInit(motor.get());
    return motor;
}

}  // namespace

void Haptics::Play(HapticPreset preset) {
    if (!isEnabled_ || preset == HapticPreset::None) return;
    if (played_.size() == keptForChecks) played_.erase(played_.begin());
    played_.push_back(preset);

    // A null pointer with a deleter has a use count too, so a device without a motor is asked only once.
    if (motor_.use_count() == 0) motor_ = OpenMotor();
    auto [strength, milliseconds] = pulses.at(static_cast<std::size_t>(preset));
    if (motor_) SDL_HapticRumblePlay(motor_.get(), strength, milliseconds);
}

}  // namespace mapwright
