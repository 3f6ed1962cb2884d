#include "services/audio/AudioService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/data/PlaceOfName.h"
#include "engine/flow/Loop.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

namespace Groups = Constants::Sound::MixerGroups;
constexpr std::string_view musicLevelKey = "@AUDIO_SERVICE/CURRENT_MUSIC_LEVEL";
constexpr std::string_view sfxLevelKey = "@AUDIO_SERVICE/CURRENT_SFX_LEVEL";

float Decibels(float level) { return Lerp(Sound::lowestLevel, Sound::highestLevel, std::clamp(level, 0.f, 1.f)); }

}  // namespace

AudioService::AudioService(Sound& sound, AudioConfig config, Preferences& preferences, const PlayerPrefsService& player,
                           const KwoWrapperGameConfig& game)
    : sound_(sound), config_(std::move(config)), preferences_(preferences), game_(game) {
    const bool hasMusic = game.musicFeatureEnabled == 1, hasSound = game.soundFeatureEnabled == 1;
    const bool wantsMusic = !player.IsMusicSetByUser || player.IsMusicEnabled;
    const bool wantsSound = !player.IsSoundsSetByUser || player.IsSoundsEnabled;
    SetMusicLevel(hasMusic && wantsMusic ? config_.defaultMusicVolume : 0, Keep::ForNextStart);
    SetSfxLevel(hasSound && wantsSound ? config_.defaultSfxVolume : 0, Keep::ForNextStart);

    isOn_ = config_.isAudioEnabled && (hasMusic || hasSound);
    scope_.Add(Loop::Current().On(StepPhase::LateTick, [this] { Hear(); }));
    if (IsMusicEnabled()) PlayBackground();
}

void AudioService::SetMusicLevel(float level, Keep keep) {
    musicLevel_ = std::clamp(level, 0.f, 1.f);
    sound_.SetGroupLevel(Groups::MUSIC, Decibels(musicLevel_));
    if (keep == Keep::ForNextStart) preferences_.SetFloat(musicLevelKey, musicLevel_);
    MusicLevelChanged.Raise(musicLevel_);
}

void AudioService::SetSfxLevel(float level, Keep keep) {
    sfxLevel_ = std::clamp(level, 0.f, 1.f);
    sound_.SetGroupLevel(Groups::SFX, Decibels(sfxLevel_));
    if (keep == Keep::ForNextStart) preferences_.SetFloat(sfxLevelKey, sfxLevel_);
    SfxLevelChanged.Raise(sfxLevel_);
}

AudioService::Track* AudioService::FindTrack(std::string_view sample) {
    ForgetFinished();
    return From(tracks_).FirstOrDefault([=](auto& track) { return track.sample->id == sample; });
}

AudioService::Track* AudioService::TrackFor(std::string_view id) {
    if (auto* track = FindTrack(id)) return track;
    auto* sample = config_.GetAudioSample(id);
    if (sample) return &tracks_.emplace_back(sample);
    if (!id.empty() && id != Constants::Sound::EMPTY && unknown_.emplace(id).second)
        Log::Warning("AudioService", "There is no sound \"{}\"{}", id, SeePlaceOf(id));
    return nullptr;
}

AudioService::Voice* AudioService::Start(std::string_view id) {
    auto* track = isOn_ && (IsMusicEnabled() || IsSfxEnabled()) ? TrackFor(id) : nullptr;
    if (!track) return nullptr;
    auto& sample = *track->sample;
    if (!sample.canPlayMultiple && !track->voices.empty()) return nullptr;
    if (sample.playEach > 0 && track->playCount++ % sample.playEach != 0) return nullptr;
    if (!MakeRoomFor(sample)) return nullptr;

    auto sound = PlayClip(*track, sample.volume);
    if (!sound.IsPlaying()) return nullptr;
    return &track->voices.emplace_back(std::move(sound), sample.volume);
}

PlayingSound AudioService::PlayClip(Track& track, float volume) {
    auto& sample = *track.sample;
    return sound_.Play(fmt::format("Assets/Sounds/{}.ogg", TakeNextClip(track)),
                       {.groups = sample.mixerGroups,
                        .volume = volume,
                        .pitch = Random::Range(sample.pitch.x, sample.pitch.y),
                        .pan = sample.stereoPan,
                        .isLooping = sample.loop && !sample.PlaysInTurn(),
                        .startAt = sample.startFrom});
}

// Reshuffles clips that play in turn for each round, so that visits don't all begin alike. None plays twice in a row.
std::string AudioService::TakeNextClip(Track& track) {
    auto& clips = track.sample->clips;
    if (clips.empty()) return track.sample->id;
    if (!track.sample->PlaysInTurn()) return Random::Pick(clips);
    if (track.round.empty()) {
        track.round = clips;
        std::ranges::shuffle(track.round, Random::Generator());
        if (track.round.back() == track.lastClip) std::swap(track.round.front(), track.round.back());
    }
    track.lastClip = std::move(track.round.back());
    track.round.pop_back();
    return track.lastClip;
}

// If too many sounds play, stops one with a lower priority. A sound of equal priority is never stopped.
bool AudioService::MakeRoomFor(const AudioSample& sample) {
    auto isHeard = [](const Voice& voice) { return voice.sound.IsPlaying(); };
    std::ptrdiff_t count = 0;
    for (auto& track : tracks_) count += std::ranges::count_if(track.voices, isHeard);
    if (count < config_.maxPlaybackAudioSamplesCount) return true;
    for (auto& track : tracks_) {
        auto oldest = std::ranges::find_if(track.voices, isHeard);
        if (track.sample->priority >= sample.priority || oldest == track.voices.end()) continue;
        End(*oldest);
        track.voices.erase(oldest);
        return true;
    }
    return false;
}

void AudioService::ForgetFinished() {
    for (auto& track : tracks_)
        std::erase_if(track.voices, [&](Voice& voice) {
            if (voice.isPaused || voice.sound.IsPlaying()) return false;
            if (track.sample->PlaysInTurn()) voice.sound = PlayClip(track, voice.sound.Settings().volume);
            if (voice.sound.IsPlaying()) return false;
            End(voice);
            return true;
        });
}

void AudioService::End(Voice& voice) {
    voice.fade.Stop();
    voice.sound.Stop();
}

void AudioService::End(Track& track) {
    for (auto& voice : track.voices) End(voice);
    track.voices.clear();
}

void AudioService::Pause(std::string_view sample) {
    if (auto* track = FindTrack(sample))
        for (auto& voice : track->voices) voice.sound.Pause(), voice.isPaused = true;
}

void AudioService::Stop(std::string_view sample) {
    if (auto* track = FindTrack(sample)) End(*track);
}

void AudioService::StopAll() {
    for (auto& track : tracks_) End(track);
}

AudioService::Voice* AudioService::FadingVoice(Track& track) {
    return From(track.voices).FirstOrDefault([](auto& voice) { return voice.fade.IsPlaying(); });
}

Tween AudioService::Fade(Voice& voice, float from, float to, float seconds) {
    voice.fade.Stop();
    voice.sound.Settings().volume = from;
    auto follow = [sound = voice.sound](float volume) mutable { sound.Settings().volume = volume; };
    return voice.fade = Animate(scope_, follow, from, to, seconds, {.ease = Ease::Linear});
}

PlayingSound AudioService::PlayWithFadeIn(std::string_view sample, float seconds) {
    auto* track = FindTrack(sample);
    auto* voice = track ? FadingVoice(*track) : nullptr;
    if (!voice) voice = Start(sample);
    if (!voice) return {};
    Fade(*voice, 0, voice->fullVolume, seconds);
    return voice->sound;
}

void AudioService::StopWithFadeOut(std::string_view sample, float secondsFromFull) {
    auto* track = FindTrack(sample);
    if (!track || track->voices.empty()) return;
    auto* fading = FadingVoice(*track);
    auto& voice = fading ? *fading : track->voices.front();
    const float volume = voice.sound.Settings().volume;
    Fade(voice, volume, 0, volume * secondsFromFull).OnComplete([this, id = track->sample->id] { Stop(id); });
}

void AudioService::PlayBackground() {
    FadeInBackground(config_.mainBackgroundMusic);
    FadeOutBackground(config_.backgroundAmbientMusic);
}

void AudioService::StopBackground() {
    FadeOutBackground(config_.mainBackgroundMusic);
    if (game_.soundFeatureEnabled == 1 && IsSfxEnabled()) FadeInBackground(config_.backgroundAmbientMusic);
}

void AudioService::FadeInBackground(std::string_view sample) {
    if (auto* track = FindTrack(sample); !track || track->voices.empty())
        PlayWithFadeIn(sample, config_.backgroundFade);
}

// The track ends at once, so that a new map can start the next clip while this one still fades out.
void AudioService::FadeOutBackground(std::string_view sample) {
    auto* track = FindTrack(sample);
    if (!track) return;
    for (auto& voice : track->voices) voice.sound.Stop(config_.backgroundFade);
    End(*track);
}

void AudioService::SetCamera(const Camera& camera, Vec2 nearAndFarSize) {
    camera_ = &camera;
    nearAndFarSize_ = nearAndFarSize;
    Hear();
}

void AudioService::InitializeLevelSounds() {
    if (IsMusicEnabled())
        PlayBackground();
    else
        StopBackground();
}

void AudioService::ReleaseAllSounds() {
    for (auto& background : {config_.mainBackgroundMusic, config_.backgroundAmbientMusic})
        FadeOutBackground(background);
    StopAll();
    buildingsFade_.Stop();
    buildingsLimit_ = 1;
    camera_ = nullptr;
}

PlayingSound AudioService::PlaySpatial(std::string_view sample, Vec3 place) {
    auto* track = FindTrack(sample);
    if (track && std::ssize(track->voices) >= config_.simultaneousObjectSound) return {};
    auto* voice = Start(sample);
    if (!voice) return {};
    voice->isSpatial = true;
    auto& settings = voice->sound.Settings();
    settings.spatialBlend = 1;
    settings.position = place;
    settings.maxDistance = HearingRadius();
    if (!config_.spatialCurve.points.empty()) settings.fallOff = config_.spatialCurve;
    return voice->sound;
}

// Lets a player who looks at a city hear its sales even while those of a distant city still sound: voices more than
// twice as far away don't keep the sample from playing. Samples that play only now and then don't need this.
void AudioService::PlayIfNear(std::string_view sample, Vec3 place) {
    if (!IsNear(place)) return;
    if (auto* track = FindTrack(sample); track && !track->sample->canPlayMultiple && track->sample->playEach <= 1)
        std::erase_if(track->voices, [&](Voice& voice) {
            return DistanceTo(voice.sound.Settings().position) > 2 * DistanceTo(place);
        });
    PlaySpatial(sample, place);
}

void AudioService::SetBuildingsLevel(float level, float secondsFromFull) {
    const float from = BuildingsLevel(), to = std::min(level, ZoomLevel());
    buildingsFade_.Stop();
    buildingsFade_ =
        Animate(scope_, buildingsLimit_, from, to, std::abs(to - from) * secondsFromFull, {.ease = Ease::Linear})
            .OnComplete([this, level] { buildingsLimit_ = level; });
}

// Returns 0 close up and 1 far out.
float AudioService::Zoom() const {
    if (!camera_) return 0;
    return std::clamp((camera_->size - nearAndFarSize_.x) / (nearAndFarSize_.y - nearAndFarSize_.x), 0.f, 1.f);
}

float AudioService::ZoomLevel() const {
    auto [lowest, highest] = config_.buildingGroupMinMaxVolume;
    return std::clamp(config_.buildingGroupSoundCurve(Zoom()), lowest, highest);
}

float AudioService::HearingRadius() const {
    auto [nearest, farthest] = config_.buildingGroupMinMaxRadius;
    return Lerp(nearest, farthest, std::clamp(config_.buildingGroupSoundRadiusCurve(Zoom()), 0.f, 1.f));
}

void AudioService::Hear() {
    ForgetFinished();
    sound_.SetGroupLevel(Groups::BUILDINGS, Decibels(BuildingsLevel()));
    if (!camera_) return;
    ear_ = camera_->ScreenToGround(camera_->screen / 2);
    sound_.SetListener(ear_);
    const float radius = HearingRadius();
    for (auto& track : tracks_)
        for (auto& voice : track.voices)
            if (voice.isSpatial) voice.sound.Settings().maxDistance = radius;
}

ResourceAudio AudioService::GetDefaultResourceAudioKey(ResourceId resource) const {
    auto found = std::ranges::find(config_.resourceAudio, resource, &ResourceAudio::resourceType);
    return found == config_.resourceAudio.end() ? ResourceAudio() : *found;
}

}  // namespace mapwright
