#include "engine/device/Sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <sndfile.h>

#include <cstring>
#include <map>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

constexpr std::size_t keptForChecks = 200;
constexpr float secondsBetweenDeviceChecks = 1;

struct Clip {
    enum State { Decoding, Ready, Unplayable } state = Decoding;
    std::vector<short> samples = {};
    int channels = 1;
    int rate = 1;
    ALuint buffer = 0;  // 0 until the present device has played it
    float Seconds() const { return static_cast<float>(samples.size()) / static_cast<float>(channels * rate); }
};

// A file in memory, as the decoder wants to read it.
struct Reader {
    std::string_view data;
    sf_count_t at = 0;

    static Reader& Of(void* self) { return *static_cast<Reader*>(self); }
    static sf_count_t Length(void* self) { return std::ssize(Of(self).data); }
    static sf_count_t Tell(void* self) { return Of(self).at; }
    static sf_count_t Seek(sf_count_t offset, int whence, void* self) {
        auto from = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? Tell(self) : Length(self);
        return Of(self).at = std::clamp<sf_count_t>(from + offset, 0, Length(self));
    }
    static sf_count_t Read(void* target, sf_count_t count, void* self) {
        count = std::min(count, Length(self) - Tell(self));
        std::memcpy(target, Of(self).data.data() + Tell(self), static_cast<std::size_t>(count));
        Of(self).at += count;
        return count;
    }
};

Clip Decode(const std::string& data) {
    Reader reader{data};
    SF_VIRTUAL_IO access{Reader::Length, Reader::Seek, Reader::Read, nullptr, Reader::Tell};
    SF_INFO info{};
    std::unique_ptr<SNDFILE, decltype(&sf_close)> file(sf_open_virtual(&access, SFM_READ, &info, &reader), sf_close);
    if (!file || info.channels > 2 || info.frames <= 0) return {Clip::Unplayable};
    Clip clip{.state = Clip::Ready, .channels = info.channels, .rate = info.samplerate};
    clip.samples.resize(static_cast<std::size_t>(info.frames * info.channels));
    const auto frames = sf_readf_short(file.get(), clip.samples.data(), info.frames);
    clip.samples.resize(static_cast<std::size_t>(std::max<sf_count_t>(frames, 0) * info.channels));
    return clip.samples.empty() ? Clip{Clip::Unplayable} : clip;
}

float GainOf(float decibels) { return std::pow(10.f, decibels / 20); }

// Sources can't be louder than their clips, but the listener can: all sources stay below by as much as it is above.
const float headroom = GainOf(Sound::highestLevel);

}  // namespace

struct PlayingSound::Voice {
    SoundSettings settings;
    Clip* clip = nullptr;
    ALuint source = 0;
    float at = 0;  // seconds
    bool isPaused = false;
    bool isOver = false;

    void End() {
        isOver = true;
        if (source) alDeleteSources(1, &source);
        source = 0;
    }
};

struct Sound::Hidden {
    using Voice = PlayingSound::Voice;

    const Files& files;
    std::map<std::string, Clip, std::less<>> clips;  // an unplayable one stays, to be named only once
    std::vector<std::shared_ptr<Voice>> voices;
    std::map<std::string, float, std::less<>> levels;
    std::vector<std::string> played;
    Vec3 listener;

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::vector<ALuint> fadingSources;  // over for the game, not yet for the ear
    float sinceDeviceCheck = 0;
    bool hasHadDevice = false;
    Scope decoding;

    explicit Hidden(const Files& files) : files(files) {}

    bool Connect() {
        device = alcOpenDevice(nullptr);
        context = device ? alcCreateContext(device, nullptr) : nullptr;
        if (!context) {
            Disconnect();
            return false;
        }
        hasHadDevice = true;
        alcMakeContextCurrent(context);
        alDistanceModel(AL_NONE);
        alListenerf(AL_GAIN, headroom);
        Log::Info("Sound", "Playing on {}", alcGetString(device, ALC_DEVICE_SPECIFIER));
        return true;
    }

    void Disconnect() {
        for (auto& voice : voices) LetFade(*voice);
        if (!fadingSources.empty()) alDeleteSources(static_cast<int>(fadingSources.size()), fadingSources.data());
        fadingSources.clear();
        for (auto& [address, clip] : clips)
            if (clip.buffer) alDeleteBuffers(1, &clip.buffer), clip.buffer = 0;
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(std::exchange(context, nullptr));
        if (device) alcCloseDevice(std::exchange(device, nullptr));
    }

    bool LostItsDevice() const {
        ALCint isConnected = ALC_TRUE;
        if (alcIsExtensionPresent(device, "ALC_EXT_disconnect")) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        return !isConnected;
    }

    Clip& Find(std::string_view address) {
        auto found = clips.find(address);
        if (found != clips.end()) return found->second;
        auto& clip = clips[std::string(address)];
        if (auto data = files.Read(address, "Sound"))
            decoding.Start(DecodeInto(clip, *std::move(data), std::string(address)));
        else
            clip.state = Clip::Unplayable;
        return clip;
    }

    static Flow<> DecodeInto(Clip& clip, std::string data, std::string address) {
        auto decoded = OnWorker([data = std::move(data)] { return Decode(data); });
        clip = co_await std::move(decoded);
        if (clip.state == Clip::Unplayable) Log::Warning("Sound", "{} is no sound that can be played", address);
    }

    void Start(Voice& voice) {
        auto& clip = *voice.clip;
        if (!clip.buffer) {
            alGenBuffers(1, &clip.buffer);
            alBufferData(clip.buffer, clip.channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, clip.samples.data(),
                         static_cast<ALsizei>(clip.samples.size() * sizeof(short)), clip.rate);
        }
        alGenSources(1, &voice.source);
        alSourcei(voice.source, AL_BUFFER, static_cast<ALint>(clip.buffer));
        alSourcei(voice.source, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(voice.source, AL_SEC_OFFSET, voice.at);
        Apply(voice);
        if (!voice.isPaused) alSourcePlay(voice.source);
    }

    // The clip's own distance to the ear and its direction are worked out here, because a sound can stand anywhere
    // between flat and positional.
    void Apply(const Voice& voice) const {
        auto& settings = voice.settings;
        auto way = settings.position - listener;
        const float distance = way.Length();
        const float part = std::clamp(distance / std::max(settings.maxDistance, 1e-3f), 0.f, 1.f);
        float gain = settings.volume;
        gain *= Lerp(1.f, settings.fallOff ? settings.fallOff(part) : 1 - part, settings.spatialBlend);
        for (auto& group : settings.groups)
            if (auto level = levels.find(group); level != levels.end()) gain *= GainOf(level->second);

        const Vec3 flat{settings.pan, 0, std::sqrt(std::max(0.f, 1 - settings.pan * settings.pan))};
        const auto direction = Lerp(flat, distance > 0 ? way * (1 / distance) : flat, settings.spatialBlend);
        alSourcef(voice.source, AL_GAIN, std::clamp(gain / headroom, 0.f, 1.f));
        alSource3f(voice.source, AL_POSITION, direction.x, direction.y, -direction.z);
        alSourcef(voice.source, AL_PITCH, std::max(settings.pitch, 0.01f));
        alSourcei(voice.source, AL_LOOPING, settings.isLooping);
    }

    void Advance(Voice& voice, float seconds) {
        if (voice.clip->state == Clip::Unplayable) voice.isOver = true;
        if (voice.isOver || voice.isPaused || voice.clip->state == Clip::Decoding) return;
        if (context && !voice.source) Start(voice);
        voice.at += seconds * voice.settings.pitch;
        if (const float length = voice.clip->Seconds(); voice.at >= length) {
            voice.at = std::fmod(voice.at, length);
            voice.isOver = !voice.settings.isLooping;
        }
        if (voice.isOver)
            LetFade(voice);
        else if (voice.source)
            Apply(voice);
    }

    void Step(float seconds) {
        for (auto& voice : voices) Advance(*voice, seconds);
        std::erase_if(voices, [](auto& voice) { return voice->isOver; });
        DropSilentSources();
    }

    // Tells whether another device took over. As long as none does, it is looked for again and again.
    bool ReplaceLostDevice(float seconds) {
        sinceDeviceCheck += seconds;
        if (!hasHadDevice || sinceDeviceCheck < secondsBetweenDeviceChecks) return false;
        sinceDeviceCheck = 0;
        if (!device) return Connect();
        if (!LostItsDevice()) return false;
        Disconnect();
        if (Connect()) return true;
        Log::Info("Sound", "The sound device is gone");
        return false;
    }

    // The device runs a little behind the game, so the last notes may still sound.
    void LetFade(Voice& voice) {
        if (voice.source) fadingSources.push_back(std::exchange(voice.source, 0));
    }

    void DropSilentSources() {
        std::erase_if(fadingSources, [](ALuint source) {
            ALint state = AL_STOPPED;
            alGetSourcei(source, AL_SOURCE_STATE, &state);
            if (state != AL_PLAYING) alDeleteSources(1, &source);
            return state != AL_PLAYING;
        });
    }
};

bool PlayingSound::IsPlaying() const { return voice_ && !voice_->isOver && !voice_->isPaused; }

void PlayingSound::Pause() {
    if (!IsPlaying()) return;
    voice_->isPaused = true;
    if (voice_->source) alSourcePause(voice_->source);
}

void PlayingSound::Stop() {
    if (voice_) voice_->End();
}

SoundSettings& PlayingSound::Settings() {
    if (!voice_) {
        voice_ = std::make_shared<Voice>();
        voice_->isOver = true;
    }
    return voice_->settings;
}

Sound::Sound(const Files& files, Output output) : hidden_(std::make_unique<Hidden>(files)) {
    if (output == Output::Device && !hidden_->Connect()) Log::Info("Sound", "No sound device");
}

Sound::~Sound() {
    StopAll();
    hidden_->Disconnect();
}

PlayingSound Sound::Play(std::string_view address, SoundSettings settings) {
    PlayingSound sound;
    auto& clip = hidden_->Find(address);
    if (clip.state == Clip::Unplayable) return sound;
    if (hidden_->played.size() == keptForChecks) hidden_->played.erase(hidden_->played.begin());
    hidden_->played.emplace_back(address);

    sound.voice_ = std::make_shared<PlayingSound::Voice>();
    sound.voice_->at = std::max(settings.startAt, 0.f);
    sound.voice_->settings = std::move(settings);
    sound.voice_->clip = &clip;
    hidden_->voices.push_back(sound.voice_);
    hidden_->Advance(*sound.voice_, 0);
    return sound;
}

void Sound::StopAll() {
    for (auto& voice : hidden_->voices) voice->End();
    hidden_->voices.clear();
}

void Sound::SetGroupLevel(std::string_view group, float decibels) {
    hidden_->levels.insert_or_assign(std::string(group), std::clamp(decibels, lowestLevel, highestLevel));
}

std::optional<float> Sound::GroupLevel(std::string_view group) const {
    auto found = hidden_->levels.find(group);
    return found == hidden_->levels.end() ? std::nullopt : std::optional(found->second);
}

void Sound::SetListener(Vec3 position) { hidden_->listener = position; }

void Sound::Step(float seconds) {
    hidden_->Step(seconds);
    if (hidden_->ReplaceLostDevice(seconds)) OutputChanged.Raise();
}

void Sound::SetPaused(bool isPaused) {
    if (!hidden_->device || !alcIsExtensionPresent(hidden_->device, "ALC_SOFT_pause_device")) return;
    auto* name = isPaused ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
    reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(hidden_->device, name))(hidden_->device);
}

std::vector<std::string> Sound::TakePlayed() { return std::exchange(hidden_->played, {}); }

}  // namespace mapwright
