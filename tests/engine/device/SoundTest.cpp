#include "engine/device/Sound.h"

#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <gmock/gmock.h>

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

namespace mapwright {
namespace {

using testing::ElementsAre;

class SoundTest : public testing::Test {
protected:
    static constexpr auto click = "Assets/Sounds/click.ogg", music = "Assets/Sounds/background_music.ogg";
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
    setenv("ALSOFT_DRIVERS", "null", 1);  // one that nobody hears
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

TEST_F(SoundTest, GoesOnWhenADeviceComesBack) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    Sound heard(files);
    auto heardSteps = loop.On(StepPhase::LateTick, [&](float seconds) { heard.Step(seconds); });
    int changes = 0;
    auto counting = heard.OutputChanged.Connect([&] { ++changes; });
    auto playing = heard.Play(music, {.isLooping = true});
    loop.Run(1.5f);

    Log::Capture log;
    isPluggedIn = false;
    loop.Run(5);
    EXPECT_EQ(changes, 0);
    EXPECT_EQ(log.Take().size(), 1u);
    isPluggedIn = true;
    loop.Run(5);
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(playing.IsPlaying());
}

}  // namespace
}  // namespace mapwright
