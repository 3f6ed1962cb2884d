#pragma once
#include <algorithm>
#include <deque>
#include <set>

#include "engine/device/Sound.h"
#include "engine/flow/Tween.h"
#include "engine/math/Camera.h"
#include "services/audio/AudioConfig.h"
#include "services/audio/IAudioService.h"

namespace mapwright {

class PlayerPrefsService;
class Preferences;
struct KwoWrapperGameConfig;

enum class Keep { ForNow, ForNextStart };

// Plays the game's sounds by the ids of their samples: a few at a time, the important ones first. A sound that is
// refused or unknown just doesn't play. On the map, a building's sounds come from where it stands, and get louder as
// the camera comes closer.
class AudioService final : public IAudioService {
public:
    AudioService(Sound& sound, AudioConfig config, Preferences& preferences, const PlayerPrefsService& player,
                 const KwoWrapperGameConfig& game);

    const AudioConfig& Config() const { return config_; }

    // Levels go from 0 to 1.
    float CurrentMusicLevel() const { return musicLevel_; }
    float CurrentSfxLevel() const { return sfxLevel_; }
    bool IsMusicEnabled() const { return musicLevel_ > 0; }
    bool IsSfxEnabled() const { return sfxLevel_ > 0; }
    void SetMusicLevel(float level, Keep keep);
    void SetSfxLevel(float level, Keep keep);
    Event<float> MusicLevelChanged, SfxLevelChanged;

    void Play(std::string_view sample) override { Start(sample); }
    void Pause(std::string_view sample);
    void Stop(std::string_view sample) override;
    void StopAll();
    PlayingSound PlayWithFadeIn(std::string_view sample, float seconds);
    void StopWithFadeOut(std::string_view sample, float secondsFromFull);

    // Start and stop the music. While it is stopped, sounds of nature play instead, unless sounds are off.
    void PlayBackground();
    void StopBackground();

    // From SetCamera until ReleaseAllSounds, the map's sounds are heard from where its camera looks.
    void SetCamera(const Camera& camera, Vec2 nearAndFarSize);
    void InitializeLevelSounds();
    void ReleaseAllSounds();
    PlayingSound PlaySpatial(std::string_view sample, Vec3 place);
    void PlayIfNear(std::string_view sample, Vec3 place);
    float HearingRadius() const;
    float DistanceTo(Vec3 place) const { return (place - ear_).Length(); }
    bool IsNear(Vec3 place) const { return DistanceTo(place) < HearingRadius(); }
    // Sets how loud buildings may be. The zoom can make them quieter, but never louder.
    void SetBuildingsLevel(float level, float secondsFromFull);
    float BuildingsLevel() const { return std::min(buildingsLimit_, ZoomLevel()); }

    ResourceAudio GetDefaultResourceAudioKey(ResourceId resource) const;

private:
    struct Voice {
        PlayingSound sound;
        float fullVolume;
        bool isPaused = false;
        bool isSpatial = false;
        Tween fade = {};
    };
    // A sample that has been played, and its voices that are still playing. Tracks stay in the order of their first
    // play.
    struct Track {
        const AudioSample* sample;
        int playCount = 0;
        std::vector<std::string> round = {};  // clips that are still to come, the next one last
        std::string lastClip = {};
        std::vector<Voice> voices = {};
    };

    Track* FindTrack(std::string_view sample);
    Track* TrackFor(std::string_view sample);
    Voice* Start(std::string_view sample);
    PlayingSound PlayClip(Track& track, float volume);
    static std::string TakeNextClip(Track& track);
    bool MakeRoomFor(const AudioSample& sample);
    void ForgetFinished();
    void FadeInBackground(std::string_view sample);
    void FadeOutBackground(std::string_view sample);
    static void End(Voice& voice);
    static void End(Track& track);
    static Voice* FadingVoice(Track& track);
    Tween Fade(Voice& voice, float from, float to, float seconds);
    void Hear();
    float Zoom() const;
    float ZoomLevel() const;

    Sound& sound_;
    AudioConfig config_;
    Preferences& preferences_;
    const KwoWrapperGameConfig& game_;
    bool isOn_ = false;
    float musicLevel_ = 0, sfxLevel_ = 0;
    std::deque<Track> tracks_;
    std::set<std::string, std::less<>> unknown_;  // ids without a sample, each logged once

    const Camera* camera_ = nullptr;
    Vec2 nearAndFarSize_{0, 1};
    Vec3 ear_;  // on the ground, in the middle of the view
    float buildingsLimit_ = 1;
    Tween buildingsFade_;
    Scope scope_;
};

}  // namespace mapwright
