#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/flow/Flow.h"
#include "engine/math/Geometry.h"

namespace mapwright {

class Files;

// How a sound is played. Everything except `isLooping` and `startAt` can be changed while it plays.
struct SoundSettings {
    std::vector<std::string> groups;  // their levels add up
    float volume = 1;
    float pitch = 1;
    float pan = 0;  // -1 is left, 1 is right; stereo clips ignore this and the direction of `position`
    bool isLooping = false;
    float startAt = 0;  // seconds

    float spatialBlend = 0;  // 0 sounds the same everywhere, 1 comes from `position`
    Vec3 position;
    float maxDistance = 100;
    // Returns the volume at a distance, which is given as a fraction of `maxDistance`. By default, it falls linearly.
    std::function<float(float)> fallOff;
};

// A handle to a sound that was started, which can be copied freely. Once the sound is over, its functions do nothing.
class PlayingSound {
public:
    PlayingSound() = default;

    bool IsPlaying() const;
    void Pause();
    // `IsPlaying` is false at once, while the sound still fades out.
    void Stop(float fadeSeconds = 0);
    // Changes are heard from the next step on.
    SoundSettings& Settings();

private:
    friend class Sound;
    struct Voice;
    explicit PlayingSound(std::shared_ptr<Voice> voice) : voice_(std::move(voice)) {}
    std::shared_ptr<Voice> voice_;
};

// Plays clips (OGG, WAV, FLAC) by address. The loop's steps decide when a sound is over, so tests need no sound device.
// Clips are decoded on another thread; a sound that is played before its clip is ready starts a little later. Long
// clips, such as music, are decoded while they play.
class Sound {
public:
    enum class Output { Device, None };
    static constexpr float lowestLevel = -80, highestLevel = 20;  // decibels

    explicit Sound(const Files& files, Output output = Output::Device);
    ~Sound();

    PlayingSound Play(std::string_view address, SoundSettings settings = {});
    void StopAll();

    // Until a group's level is set, it plays at 0 decibels.
    void SetGroupLevel(std::string_view group, float decibels);
    std::optional<float> GroupLevel(std::string_view group) const;
    void SetListener(Vec3 position);

    void Step(float seconds);
    // Pauses or resumes the device, for times when the game takes no steps.
    void SetPaused(bool isPaused);
    // Raised when another sound device takes over, because the last one was removed or there was none.
    Event<> OutputChanged;

    int VoiceCount() const;
    // Records what a player would hear in the next steps to a WAV file, through the same mixer. Returns false if it
    // can't.
    [[nodiscard]] bool Record(const std::string& path, float seconds);

    // The addresses of the sounds played since the last call; only the latest ones are kept.
    std::vector<std::string> TakePlayed();

private:
    struct Hidden;
    std::unique_ptr<Hidden> hidden_;
};

}  // namespace mapwright
