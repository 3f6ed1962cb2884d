#include "engine/device/Sound.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <SDL_loadso.h>
#include <SDL_stdinc.h>
#include <sndfile.h>

#include <map>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/device/SoundFile.h"
#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

constexpr std::size_t keptForChecks = 200;
constexpr float secondsBetweenDeviceChecks = 1;
constexpr float shortestFade = 0.05f;  // a shorter one would click

// Longer clips are read while they play, a few seconds ahead, so that they don't stop while a new scene starts.
constexpr float longestWholeClip = 30;
constexpr float secondsOfPiece = 0.125f;
constexpr int piecesAhead = 32, piecesAtStart = 4;

struct Clip {
    enum State { Decoding, Ready, Unplayable } state = Decoding;
    std::vector<short> samples = {};  // empty for a long clip, which is read from `data` while it plays
    std::string data = {};
    int channels = 1;
    int rate = 1;
    float seconds = 0;
    ALuint buffer = 0;  // 0 until the current device has played it
};

Clip Decode(std::string data) {
    SoundFile file(data);
    if (!file.CanBePlayed()) return {Clip::Unplayable};
    Clip clip{.state = Clip::Ready, .channels = file.Channels(), .rate = file.Rate(), .seconds = file.Seconds()};
    if (clip.seconds > longestWholeClip) {
        clip.data = std::move(data);
        return clip;
    }
    clip.samples = file.Read(file.Frames());
    return clip.samples.empty() ? Clip{Clip::Unplayable} : clip;
}

void Fill(ALuint buffer, const std::vector<short>& samples, int channels, int rate) {
    alBufferData(buffer, channels == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof(short)), rate);
}

// One of the device's voices.
class Source {
public:
    Source(Clip& clip, float at, bool isLooping) {
        alGenSources(1, &id);
        alSourcei(id, AL_SOURCE_RELATIVE, AL_TRUE);
        if (!clip.data.empty()) {
            file_.emplace(clip.data);
            file_->GoTo(at);
            AddPieces(piecesAtStart, isLooping);
            return;
        }
        if (!clip.buffer) {
            alGenBuffers(1, &clip.buffer);
            Fill(clip.buffer, clip.samples, clip.channels, clip.rate);
        }
        alSourcei(id, AL_BUFFER, static_cast<ALint>(clip.buffer));
        alSourcei(id, AL_LOOPING, isLooping);
        alSourcef(id, AL_SEC_OFFSET, at);
    }
    ~Source() {
        alDeleteSources(1, &id);
        DeletePieces();
    }
    Source(const Source&) = delete;
    Source& operator=(const Source&) = delete;

    bool IsPlaying() const { return Get(AL_SOURCE_STATE) == AL_PLAYING; }

    // Called once per step: reads more of a long clip.
    void ReadOn(bool isLooping) {
        if (!file_) return;
        if (Get(AL_SOURCE_STATE) != AL_STOPPED) return void(AddPiece(isLooping));
        // The game has stalled for longer than the pieces last. Drop them, so that none is heard again.
        alSourcei(id, AL_BUFFER, 0);
        DeletePieces();
        if (AddPieces(piecesAtStart, isLooping)) alSourcePlay(id);
    }

    ALuint id = 0;

private:
    ALint Get(ALenum what) const {
        ALint value = 0;
        alGetSourcei(id, what, &value);
        return value;
    }

    void DeletePieces() {
        alDeleteBuffers(static_cast<ALsizei>(pieces_.size()), pieces_.data());
        pieces_.clear();
    }

    // Returns false if there is nothing left to read.
    bool AddPieces(int count, bool isLooping) {
        bool isAny = false;
        while (count-- > 0) isAny |= AddPiece(isLooping);
        return isAny;
    }

    bool AddPiece(bool isLooping) {
        ALuint piece = 0;
        if (Get(AL_BUFFERS_PROCESSED) > 0)
            alSourceUnqueueBuffers(id, 1, &piece);
        else if (std::ssize(pieces_) < piecesAhead)
            alGenBuffers(1, &piece), pieces_.push_back(piece);
        else
            return false;
        const auto frames = static_cast<std::int64_t>(secondsOfPiece * static_cast<float>(file_->Rate()));
        auto samples = file_->Read(frames);
        if (samples.empty() && isLooping) file_->GoTo(0), samples = file_->Read(frames);
        if (samples.empty()) return false;
        Fill(piece, samples, file_->Channels(), file_->Rate());
        alSourceQueueBuffers(id, 1, &piece);
        return true;
    }

    std::optional<SoundFile> file_;
    std::vector<ALuint> pieces_;
};

void IgnoreError(const char*, int, const char*, int, const char*, ...) {}

// Without a sound device, the sound libraries would print a dozen lines at each start.
void QuietenLibraries() {
    using SetHandler = int (*)(decltype(&IgnoreError));
    SDL_setenv("ALSOFT_LOGLEVEL", "0", 0);
    if (auto* alsa = SDL_LoadObject("libasound.so.2"))
        if (auto set = reinterpret_cast<SetHandler>(SDL_LoadFunction(alsa, "snd_lib_error_set_handler")))
            set(&IgnoreError);
}

float GainOf(float decibels) { return std::pow(10.f, decibels / 20); }

// A source can't be louder than its clip, but the listener's gain has no such limit: it is raised by this factor, and
// all sources are lowered by it.
const float headroom = GainOf(Sound::highestLevel);

}  // namespace

struct PlayingSound::Voice {
    SoundSettings settings;
    Clip* clip = nullptr;
    std::unique_ptr<Source> source;
    float at = 0;  // seconds
    bool isPaused = false;
    bool isOver = false;
    float fadeSeconds = 0;  // how long it fades once it is over
};

struct Sound::Hidden {
    using Voice = PlayingSound::Voice;

    // A sound that is over for the game but still heard: the device runs a little behind, and stopped sounds fade.
    struct Ending {
        std::unique_ptr<Source> source;
        float gain, fadeSeconds, secondsLeft = fadeSeconds;

        bool IsHeardAfter(float seconds) {
            if (fadeSeconds == 0) return source->IsPlaying();
            const bool wasSilent = secondsLeft <= 0;
            secondsLeft -= seconds;
            alSourcef(source->id, AL_GAIN, gain * std::max(secondsLeft / fadeSeconds, 0.f));
            return !wasSilent && source->IsPlaying();
        }
    };

    // Records what the device would play.
    struct Recording {
        std::unique_ptr<SNDFILE, decltype(&sf_close)> file;
        float secondsLeft;
        LPALCRENDERSAMPLESSOFT render;
    };
    static constexpr int recordedRate = 48000;

    const Files& files;
    std::map<std::string, Clip, std::less<>> clips;  // an unplayable one stays, so that it is logged only once
    std::vector<std::shared_ptr<Voice>> voices;
    std::map<std::string, float, std::less<>> levels;
    std::vector<std::string> played;
    Vec3 listener;

    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::vector<Ending> endings;
    std::optional<Recording> recording;
    float sinceDeviceCheck = 0;
    const bool playsOnDevice;
    Scope decoding;

    Hidden(const Files& files, Output output) : files(files), playsOnDevice(output == Output::Device) {}

    bool Connect() {
        if (!Use(alcOpenDevice(nullptr))) return false;
        Log::Info("Sound", "Playing on {}", alcGetString(device, ALC_DEVICE_SPECIFIER));
        return true;
    }

    bool Use(ALCdevice* opened, const ALCint* attributes = nullptr) {
        device = opened;
        context = device ? alcCreateContext(device, attributes) : nullptr;
        if (!context) {
            Disconnect();
            return false;
        }
        alcMakeContextCurrent(context);
        alDistanceModel(AL_NONE);
        alListenerf(AL_GAIN, headroom);
        return true;
    }

    void Disconnect() {
        for (auto& voice : voices) voice->source.reset();
        endings.clear();
        for (auto& [address, clip] : clips)
            if (clip.buffer) alDeleteBuffers(1, &clip.buffer), clip.buffer = 0;
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(std::exchange(context, nullptr));
        if (device) alcCloseDevice(std::exchange(device, nullptr));
    }

    // Sounds that are already playing continue from where they are.
    bool Record(const std::string& path, float seconds) {
        if (!alcIsExtensionPresent(nullptr, "ALC_SOFT_loopback")) return false;
        const auto find = [](const char* name) { return alcGetProcAddress(nullptr, name); };
        SF_INFO info{.samplerate = recordedRate, .channels = 2, .format = SF_FORMAT_WAV | SF_FORMAT_FLOAT};
        auto* file = sf_open(path.c_str(), SFM_WRITE, &info);
        if (!file) return false;
        StopRecording();
        Disconnect();
        // The limiter is off, so that the file shows which sounds are too loud.
        const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT,
                                     ALC_FLOAT_SOFT,           ALC_FREQUENCY,   recordedRate,
                                     ALC_OUTPUT_LIMITER_SOFT,  ALC_FALSE,       0};
        recording = {.file{file, &sf_close},
                     .secondsLeft = seconds,
                     .render = reinterpret_cast<LPALCRENDERSAMPLESSOFT>(find("alcRenderSamplesSOFT"))};
        auto open = reinterpret_cast<LPALCLOOPBACKOPENDEVICESOFT>(find("alcLoopbackOpenDeviceSOFT"));
        if (Use(open(nullptr), attributes)) return true;
        StopRecording();
        return false;
    }

    void RecordStep(float seconds) {
        if (!recording) return;
        const auto frames = std::lround(std::min(seconds, recording->secondsLeft) * recordedRate);
        std::vector<float> samples(static_cast<std::size_t>(2 * frames));
        recording->render(device, samples.data(), static_cast<ALCsizei>(frames));
        sf_writef_float(recording->file.get(), samples.data(), frames);
        recording->secondsLeft -= seconds;
        if (recording->secondsLeft < seconds / 2) StopRecording();
    }

    void StopRecording() {
        if (!recording) return;
        recording.reset();
        Disconnect();
        if (playsOnDevice) Connect();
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
        auto decoded = OnWorker([data = std::move(data)]() mutable { return Decode(std::move(data)); });
        clip = co_await std::move(decoded);
        if (clip.state == Clip::Unplayable) Log::Warning("Sound", "{} is no sound that can be played", address);
    }

    void Start(Voice& voice) {
        voice.source = std::make_unique<Source>(*voice.clip, voice.at, voice.settings.isLooping);
        Apply(voice);
        if (!voice.isPaused) alSourcePlay(voice.source->id);
    }

    // Distance and direction are calculated here, because `spatialBlend` can make a sound partly positional. A sound
    // that passes by moves gradually from ear to ear, and always in front, as on the screen.
    void Apply(const Voice& voice) const {
        auto& settings = voice.settings;
        const auto way = settings.position - listener;
        const float farthest = std::max(settings.maxDistance, 1e-3f);
        const float part = std::min(way.Length() / farthest, 1.f);
        float gain = settings.volume;
        gain *= Lerp(1.f, settings.fallOff ? settings.fallOff(part) : 1 - part, settings.spatialBlend);
        for (auto& group : settings.groups)
            if (auto level = levels.find(group); level != levels.end()) gain *= GainOf(level->second);

        const float side = std::clamp(Lerp(settings.pan, way.x / farthest, settings.spatialBlend), -1.f, 1.f);
        const auto source = voice.source->id;
        alSourcef(source, AL_GAIN, std::clamp(gain / headroom, 0.f, 1.f));
        alSource3f(source, AL_POSITION, side, 0, -std::sqrt(1 - side * side));
        alSourcef(source, AL_PITCH, std::max(settings.pitch, 0.01f));
    }

    void Advance(Voice& voice, float seconds) {
        if (voice.clip->state == Clip::Unplayable) voice.isOver = true;
        if (voice.isOver || voice.isPaused || voice.clip->state == Clip::Decoding) return;
        if (context && !voice.source) Start(voice);
        voice.at += seconds * voice.settings.pitch;
        if (const float length = voice.clip->seconds; voice.at >= length) {
            voice.at = std::fmod(voice.at, length);
            voice.isOver = !voice.settings.isLooping;
        }
        if (!voice.source || voice.isOver) return;
        Apply(voice);
        voice.source->ReadOn(voice.settings.isLooping);
    }

    // A sound that is stopped in the step in which it started is never heard: many of these at once would make a loud
    // knock.
    void LetFade(Voice& voice) {
        if (!voice.source) return;
        float gain = 0;
        alGetSourcef(voice.source->id, AL_GAIN, &gain);
        endings.push_back({std::move(voice.source), gain, voice.fadeSeconds});
    }

    void Step(float seconds) {
        for (auto& voice : voices) Advance(*voice, seconds);
        std::erase_if(voices, [this](auto& voice) {
            if (voice->isOver) LetFade(*voice);
            return voice->isOver;
        });
        std::erase_if(endings, [=](Ending& ending) { return !ending.IsHeardAfter(seconds); });
        RecordStep(seconds);
    }

    // Returns true if another device has taken over. While there is none, looks for one now and then.
    bool ReplaceLostDevice(float seconds) {
        sinceDeviceCheck += seconds;
        if (!playsOnDevice || recording || sinceDeviceCheck < secondsBetweenDeviceChecks) return false;
        sinceDeviceCheck = 0;
        if (!device) return Connect();
        if (!LostItsDevice()) return false;
        Disconnect();
        if (Connect()) return true;
        Log::Info("Sound", "The sound device is gone");
        return false;
    }
};

bool PlayingSound::IsPlaying() const { return voice_ && !voice_->isOver && !voice_->isPaused; }

void PlayingSound::Pause() {
    if (!IsPlaying()) return;
    voice_->isPaused = true;
    if (voice_->source) alSourcePause(voice_->source->id);
}

void PlayingSound::Stop(float fadeSeconds) {
    if (!voice_ || voice_->isOver) return;
    voice_->isOver = true;
    voice_->fadeSeconds = std::max(fadeSeconds, shortestFade);
}

SoundSettings& PlayingSound::Settings() {
    if (!voice_) {
        voice_ = std::make_shared<Voice>();
        voice_->isOver = true;
    }
    return voice_->settings;
}

Sound::Sound(const Files& files, Output output) : hidden_(std::make_unique<Hidden>(files, output)) {
    if (output != Output::Device) return;
    QuietenLibraries();
    if (!hidden_->Connect()) Log::Info("Sound", "There is no sound device yet");
}

Sound::~Sound() {
    StopAll();
    hidden_->recording.reset();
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
    hidden_->voices.push_back(sound.voice_);  // heard from the next step on, so the caller can still set it up
    return sound;
}

void Sound::StopAll() {
    for (auto& voice : hidden_->voices) PlayingSound(voice).Stop();
}

int Sound::VoiceCount() const {
    return static_cast<int>(
        std::ranges::count_if(hidden_->voices, [](auto& voice) { return !voice->isOver && !voice->isPaused; }));
}

bool Sound::Record(const std::string& path, float seconds) { return hidden_->Record(path, seconds); }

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
