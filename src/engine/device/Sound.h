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

// How a sound is heard. All of it but the start can be changed while it plays.
struct SoundSettings {
    std::vector<std::string> groups;  // their levels add up
    float volume = 1;
    float pitch = 1;
    float pan = 0;  // -1 is left, 1 is right; clips with two channels ignore it and the place
    bool isLooping = false;
    float startAt = 0;  // seconds

    float spatialBlend = 0;  // 0 is heard alike everywhere, 1 comes from its place
    Vec3 position;
    float maxDistance = 100;
    // The volume for a distance given as a part of the greatest one; without it the volume falls in a straight line.
    std::function<float(float)> fallOff;
};

// A handle to a sound that was started, copied freely. When the sound is over, everything on it does nothing.
class PlayingSound {
public:
    PlayingSound() = default;

    bool IsPlaying() const;
    void Pause();
    // It is over at once, and fades for the ear alone.
    void Stop(float fadeSeconds = 0);
    // Changes are heard from the next step on, but for looping, which is settled when it starts.
    SoundSettings& Settings();

private:
    friend class Sound;
    struct Voice;
    explicit PlayingSound(std::shared_ptr<Voice> voice) : voice_(std::move(voice)) {}
    std::shared_ptr<Voice> voice_;
};

// Plays clips (OGG, WAV, FLAC) by address. A sound lasts as long as the loop's steps say, so tests need not listen. A
// clip is decoded on another thread; a sound that is played before starts a little later. Music is read while it plays.
class Sound {
public:
    enum class Output { Device, None };
    static constexpr float lowestLevel = -80, highestLevel = 20;  // decibels

    explicit Sound(const Files& files, Output output = Output::Device);
    ~Sound();

    PlayingSound Play(std::string_view address, SoundSettings settings = {});
    void StopAll();

    // A group that was never set stands at 0 decibels.
    void SetGroupLevel(std::string_view group, float decibels);
    std::optional<float> GroupLevel(std::string_view group) const;
    void SetListener(Vec3 position);

    void Step(float seconds);
    // For the time in which the game takes no steps.
    void SetPaused(bool isPaused);
    // The device that played until now was taken away and another one took over.
    Event<> OutputChanged;

    int VoiceCount() const;
    // Writes what a player would hear in the next steps to a WAV file, through the same mixer. False if it can't.
    [[nodiscard]] bool Record(const std::string& path, float seconds);

    // The addresses of the sounds played since the last call; only the latest ones are kept.
    std::vector<std::string> TakePlayed();

private:
    struct Hidden;
    std::unique_ptr<Hidden> hidden_;
};

}  // namespace mapwright
