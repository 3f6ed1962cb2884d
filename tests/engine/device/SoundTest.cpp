#include "engine/device/Sound.h"

#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <gmock/gmock.h>
#include <sndfile.h>

#include <numbers>
#include <span>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/flow/Loop.h"

// These stand between the game and the sound library, so that a test can pull the plug.
static bool isPluggedIn = true;

ALCdevice* alcOpenDevice(const ALCchar* name) {
    static const auto open = reinterpret_cast<LPALCOPENDEVICE>(dlsym(RTLD_NEXT, "alcOpenDevice"));
    return isPluggedIn ? open(name) : nullptr;
}

void alcGetIntegerv(ALCdevice* device, ALCenum what, ALCsizei size, ALCint* values) {
    static const auto get = reinterpret_cast<LPALCGETINTEGERV>(dlsym(RTLD_NEXT, "alcGetIntegerv"));
    get(device, what, size, values);
    if (what == ALC_CONNECTED && !isPluggedIn) *values = ALC_FALSE;
}

// How loud the latest sound was as it began.
static ALfloat gainAtStart = -1;

void alSourcePlay(ALuint source) {
    static const auto play = reinterpret_cast<LPALSOURCEPLAY>(dlsym(RTLD_NEXT, "alSourcePlay"));
    alGetSourcef(source, AL_GAIN, &gainAtStart);
    play(source);
}

namespace mapwright {
namespace {

using testing::ElementsAre;

class SoundTest : public testing::Test {
protected:
    static constexpr auto click = "Assets/Sounds/click.ogg", music = "Assets/Sounds/music_tune.ogg";
    TemporaryFolder folder;
    Files files{folder.Path()};
    Loop loop;
    Sound sound{files, Sound::Output::None};
    Connection steps = loop.On(StepPhase::LateTick, [this](float seconds) { sound.Step(seconds); });
};

TEST_F(SoundTest, PlaysForAsLongAsTheClipLasts) {
    auto playing = sound.Play(click);
    auto slow = sound.Play(click, {.pitch = 0.1f});
    auto endless = sound.Play(click, {.isLooping = true});
    loop.Run(0.05f);
    EXPECT_TRUE(playing.IsPlaying());
    loop.Run(0.1f);
    EXPECT_FALSE(playing.IsPlaying());
    EXPECT_TRUE(slow.IsPlaying());
    loop.Run(1);
    EXPECT_FALSE(slow.IsPlaying());
    EXPECT_TRUE(endless.IsPlaying());
    endless.Stop();
    EXPECT_FALSE(endless.IsPlaying());
    EXPECT_THAT(sound.TakePlayed(), ElementsAre(click, click, click));
    EXPECT_THAT(sound.TakePlayed(), ElementsAre());
}

TEST_F(SoundTest, NamesAMissingClipAndGivesAHandleThatDoesNothing) {
    Log::Capture log;
    auto missing = sound.Play("Assets/Sounds/silence.ogg");
    missing.Settings().volume = 0;
    missing.Pause();
    missing.Stop();
    EXPECT_FALSE(missing.IsPlaying());
    EXPECT_TRUE(log.Contains("Assets/Sounds/silence.ogg"));
    PlayingSound().Stop();
}

TEST_F(SoundTest, GroupsRememberTheirLevels) {
    EXPECT_EQ(sound.GroupLevel("sfxVol"), std::nullopt);
    sound.SetGroupLevel("sfxVol", 20);
    EXPECT_EQ(sound.GroupLevel("sfxVol"), 20);
    sound.SetGroupLevel("sfxVol", -200);
    EXPECT_EQ(sound.GroupLevel("sfxVol"), Sound::lowestLevel);
}

TEST_F(SoundTest, PlaysOnADevice) {
    setenv("ALSOFT_DRIVERS", "null", 1);  // a device that nobody hears
    Sound heard(files);
    auto heardSteps = loop.On(StepPhase::LateTick, [&](float seconds) { heard.Step(seconds); });
    heard.SetGroupLevel("sfxVol", 6);
    auto near = heard.Play(click, {.groups = {"sfxVol"}, .spatialBlend = 1, .position = {1, 0, 2}, .maxDistance = 5});
    auto flat = heard.Play(music, {.pan = -0.5f, .isLooping = true, .startAt = 2});
    heard.SetListener({0, 0, 1});
    loop.Run(1);
    EXPECT_FALSE(near.IsPlaying());
    EXPECT_TRUE(flat.IsPlaying());
    heard.SetPaused(true);
    heard.SetPaused(false);
    heard.StopAll();
    EXPECT_FALSE(flat.IsPlaying());
}

TEST_F(SoundTest, GoesOnWhenADeviceComesOrComesBack) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    isPluggedIn = false;
    Sound heard(files);
    isPluggedIn = true;
    auto heardSteps = loop.On(StepPhase::LateTick, [&](float seconds) { heard.Step(seconds); });
    int changes = 0;
    auto counting = heard.OutputChanged.Connect([&] { ++changes; });
    auto playing = heard.Play(music, {.isLooping = true});
    loop.Run(1.5f);
    EXPECT_EQ(changes, 1);

    Log::Capture log;
    isPluggedIn = false;
    loop.Run(5);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(log.Take().size(), 1u);
    isPluggedIn = true;
    loop.Run(5);
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(playing.IsPlaying());
}

// Records what a player hears of a hum of 200 Hz. A whole number of its waves fits the clip.
class HeardSoundTest : public testing::Test {
protected:
    struct Heard {
        float left, right;
    };

    enum class Volume { Same, Growing };
    void MakeHum(double seconds, Volume volume = Volume::Same) {
        constexpr int rate = 48000;  // the rate of the recording
        std::vector<float> samples(static_cast<std::size_t>(seconds * rate));
        for (std::size_t i = 0; i < samples.size(); ++i)
            samples[i] = 0.5f * std::sin(2 * std::numbers::pi_v<float> * 200 * static_cast<float>(i % rate) / rate) *
                         (volume == Volume::Same ? 1 : static_cast<float>(i) / static_cast<float>(samples.size()));
        SF_INFO info{.samplerate = rate, .channels = 1, .format = SF_FORMAT_WAV | SF_FORMAT_PCM_16};
        auto* file = sf_open((folder.Path() / "hum.wav").c_str(), SFM_WRITE, &info);
        sf_writef_float(file, samples.data(), std::ssize(samples));
        sf_close(file);
    }
    // Records from now on, and calls `meanwhile` halfway through.
    std::vector<Heard> Hear(float seconds, const std::function<void()>& meanwhile = [] {}) {
        const auto path = (folder.Path() / "heard.wav").string();
        EXPECT_TRUE(sound.Record(path, seconds));
        loop.Run(seconds / 2);
        meanwhile();
        loop.Run(seconds / 2 + 0.1f);
        SF_INFO info{};
        auto* file = sf_open(path.c_str(), SFM_READ, &info);
        EXPECT_NEAR(static_cast<double>(info.frames) / info.samplerate, seconds, 0.02);
        std::vector<Heard> heard(static_cast<std::size_t>(info.frames));
        sf_readf_float(file, &heard.data()->left, info.frames);
        sf_close(file);
        return heard;
    }
    // How sharply the wave turns at most. At a gap or a click it turns more sharply than its pitch allows.
    static float SharpestTurn(const std::vector<Heard>& heard) {
        float sharpest = 0;
        for (std::size_t i = 2; i < heard.size(); ++i)
            sharpest = std::max(sharpest, std::abs(heard[i].left - 2 * heard[i - 1].left + heard[i - 2].left));
        return sharpest;
    }
    static float Loudest(std::span<const Heard> heard, float Heard::* ear = &Heard::left) {
        float loudest = 0;
        for (auto& moment : heard) loudest = std::max(loudest, std::abs(moment.*ear));
        return loudest;
    }

    static constexpr auto hum = "Assets/hum.wav";
    TemporaryFolder folder;
    Files files{folder.Path(), folder.Path()};
    Loop loop;
    Sound sound{files, Sound::Output::None};
    Connection steps = loop.On(StepPhase::LateTick, [this](float seconds) { sound.Step(seconds); });
};

TEST_F(HeardSoundTest, ALongClipIsReadWhileItPlaysAndEndsInItsBeginning) {
    MakeHum(40);
    auto playing = sound.Play(hum, {.isLooping = true, .startAt = 38});
    loop.Run(0.5f);
    const auto heard = Hear(6);
    EXPECT_TRUE(playing.IsPlaying());
    const float loudest = Loudest(heard);
    EXPECT_GT(loudest, 0.1f);
    for (std::size_t at = 4800; at + 4800 < heard.size(); at += 4800)
        EXPECT_GT(Loudest(std::span(heard).subspan(at, 4800)), 0.95f * loudest) << at;
    EXPECT_LT(SharpestTurn(std::vector(heard.begin() + 4800, heard.end())), 0.002f * loudest);
}

TEST_F(HeardSoundTest, AfterAStandstillALongClipGoesOnWhereItFellSilent) {
    MakeHum(40, Volume::Growing);
    sound.Play(hum);
    loop.Run(0.1f);
    const auto heard = Hear(20, [&] { sound.Step(6); });
    const auto end = heard.size() / 20 * 16;  // where the standstill ends; its last seconds are silent
    EXPECT_EQ(Loudest(std::span(heard).subspan(end - 48000, 47000)), 0);
    EXPECT_GT(Loudest(std::span(heard).subspan(end, 48000)), Loudest(std::span(heard).first(end)));
}

TEST_F(HeardSoundTest, ASoundBeginsAsItWasSetAtOnce) {
    MakeHum(2);
    EXPECT_TRUE(sound.Record((folder.Path() / "heard.wav").string(), 1));
    sound.Play(hum);
    loop.Run(0.1f);
    EXPECT_GT(gainAtStart, 0);
    auto silent = sound.Play(hum);
    silent.Settings().volume = 0;
    loop.Run(0.1f);
    EXPECT_EQ(gainAtStart, 0) << "what fades in begins with silence, also where the device reads between two steps";
}

TEST_F(HeardSoundTest, WhatIsStoppedFadesWithoutAClick) {
    MakeHum(2);
    for (float fade : {0.f, 0.5f}) {
        auto playing = sound.Play(hum, {.isLooping = true});
        loop.Run(0.5f);
        const auto heard = Hear(2, [&] {
            playing.Stop(fade);
            EXPECT_FALSE(playing.IsPlaying());
        });
        const auto stop = heard.size() / 2;
        const float loudest = Loudest(heard);
        // Newer sound libraries take only 64 samples for each step of a fade.
        EXPECT_LT(SharpestTurn(std::vector(heard.begin() + 4800, heard.end())), 0.008f * loudest) << fade;
        EXPECT_GT(Loudest(std::span(heard).subspan(stop + static_cast<std::size_t>(24000 * fade), 960)),
                  0.2f * loudest);
        EXPECT_EQ(Loudest(std::span(heard).subspan(stop + 48000 / 5 + static_cast<std::size_t>(48000 * fade))), 0);
    }
}

TEST_F(HeardSoundTest, APlacePassesSlowlyFromEarToEar) {
    MakeHum(2);
    const auto balance = [&](float x, float z) {
        auto playing = sound.Play(
            hum, {.isLooping = true, .spatialBlend = 1, .position = {x, 0, z}, .maxDistance = 8, .fallOff = [](float) {
                      return 1.f;
                  }});
        const auto heard = Hear(0.4f);
        playing.Stop();
        loop.Run(0.3f);
        return 20 * std::log10(Loudest(heard, &Heard::right) / Loudest(heard, &Heard::left));
    };
    EXPECT_NEAR(balance(0, 3), 0, 0.1f);
    EXPECT_LT(balance(0.8f, 0.1f) - balance(-0.8f, 0.1f), 6) << "right beside the ear";
    EXPECT_GT(balance(6, 0), 6);
    EXPECT_LT(balance(-6, 0), -6);
}

}  // namespace
}  // namespace mapwright
