#include "services/audio/AudioService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/flow/Loop.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The game's own clips, without a device.
struct AudioServiceTest : testing::Test {
    AudioServiceTest() {
        config.maxPlaybackAudioSamplesCount = 2;
        config.simultaneousObjectSound = 2;
        config.audioSamples = {
            {.id = "click"}, {.id = "fire", .loop = true, .volume = 0.6f}, {.id = "upgrade", .priority = 1}};
    }

    void Start() { audio.emplace(sound, config, preferences, player, game); }
    std::vector<std::string> Played() {
        auto names = sound.TakePlayed();
        for (auto& name : names) name = std::filesystem::path(name).stem();
        return names;
    }
    void Pass(float seconds) {
        for (int i = 0; i < std::lround(seconds * Loop::stepsPerSecond); ++i) {
            loop.Step();
            sound.Step(Loop::stepSeconds);
        }
    }

    TemporaryFolder folder;
    Files files{folder.Path()};
    Preferences preferences{files};
    PlayerPrefsService player{preferences};
    Loop loop;
    Sound sound{files, Sound::Output::None};
    KwoWrapperGameConfig game;
    AudioConfig config;
    std::optional<AudioService> audio;
};

TEST_F(AudioServiceTest, LevelsFollowTheSwitchesOfPlayerAndGame) {
    struct {
        int music, sound;
        bool isSet, isOn;
        float musicLevel, sfxLevel;
        bool plays;
    } cases[] = {{1, 1, false, false, 1, 1, true},  // a switch that was never touched counts as on
                 {1, 1, true, false, 0, 1, true},
                 {0, 1, true, true, 0, 1, true},
                 {0, 0, true, true, 0, 0, false}};
    for (auto& row : cases) {
        game.musicFeatureEnabled = row.music;
        game.soundFeatureEnabled = row.sound;
        player.IsMusicSetByUser = row.isSet;
        player.IsMusicEnabled = row.isOn;
        Start();
        EXPECT_EQ(audio->CurrentMusicLevel(), row.musicLevel);
        EXPECT_EQ(audio->CurrentSfxLevel(), row.sfxLevel);
        audio->Play("click");
        EXPECT_EQ(!Played().empty(), row.plays);
    }
    audio->SetSfxLevel(0.5f, Keep::ForNow);
    EXPECT_EQ(sound.GroupLevel("sfxVol"), -30);
    audio->SetSfxLevel(3, Keep::ForNow);
    EXPECT_EQ(sound.GroupLevel("sfxVol"), 20);
}

TEST_F(AudioServiceTest, ImportantSoundsTakeThePlaceOfOthersAndGiveItBack) {
    Start();
    audio->Play("fire");
    audio->Play("fire");
    audio->Play("click");  // no more important than what plays
    audio->Play("upgrade");
    EXPECT_THAT(Played(), ElementsAre("fire", "fire", "upgrade"));
    Pass(2);
    audio->Play("click");
    audio->Play("click");
    audio->Play("unknown");
    EXPECT_THAT(Played(), ElementsAre("click"));
    audio->StopAll();
    audio->Play("click");
    EXPECT_THAT(Played(), ElementsAre("click"));
}

TEST_F(AudioServiceTest, SamplesSayHowOftenTheyPlay) {
    config.maxPlaybackAudioSamplesCount = 99;
    config.audioSamples = {{.id = "click", .playEach = 3}, {.id = "fire", .canPlayMultiple = false, .loop = true}};
    Start();
    for (int i = 0; i < 7; ++i) audio->Play("click");
    EXPECT_THAT(Played(), ElementsAre("click", "click", "click"));
    audio->Play("fire");
    audio->Pause("fire");
    Pass(1);
    audio->Play("fire");  // the paused one still counts
    EXPECT_THAT(Played(), ElementsAre("fire"));
}

TEST_F(AudioServiceTest, FadesTakeTheirShareOfTheTimeAndEndWithTheirSound) {
    Start();
    auto fire = audio->PlayWithFadeIn("fire", 1);
    EXPECT_EQ(fire.Settings().volume, 0);
    Pass(0.5f);
    EXPECT_NEAR(fire.Settings().volume, 0.3f, 0.02f);
    Pass(0.6f);
    EXPECT_FLOAT_EQ(fire.Settings().volume, 0.6f);

    audio->StopWithFadeOut("fire", 1);
    Pass(0.5f);
    EXPECT_TRUE(fire.IsPlaying());
    Pass(0.2f);
    EXPECT_FALSE(fire.IsPlaying());

    audio->StopWithFadeOut("fire", 1);
    audio->Play("fire");
    audio->StopWithFadeOut("fire", 1);
    audio->Stop("fire");
    audio->Play("fire");  // isn't what was fading
    Pass(2);
    audio->Play("upgrade");
    audio->Play("click");
    EXPECT_THAT(Played(), ElementsAre("fire", "fire", "fire", "upgrade"));
}

TEST_F(AudioServiceTest, BuildingsAreAsLoudAsZoomAndWindowsAllow) {
    config.buildingGroupSoundCurve = {{{0, 1}, {1, 0.4f}}};
    config.buildingGroupSoundRadiusCurve = {{{0, 0}, {1, 1}}};
    Start();
    Camera camera{.size = 15};
    audio->SetCamera(camera, {5, 15});
    EXPECT_FLOAT_EQ(audio->BuildingsLevel(), 0.4f);
    audio->SetBuildingsLevel(0, 0.5f);
    Pass(0.25f);
    EXPECT_FLOAT_EQ(audio->BuildingsLevel(), 0);
    audio->SetBuildingsLevel(1, 0.5f);
    Pass(0.25f);
    EXPECT_FLOAT_EQ(audio->BuildingsLevel(), 0.4f);
    camera.size = 5;
    EXPECT_FLOAT_EQ(audio->BuildingsLevel(), 1);

    auto hum = audio->PlaySpatial("fire", {1, 0, 2});
    EXPECT_FLOAT_EQ(hum.Settings().maxDistance, 6.4f);
    camera.size = 15;
    Pass(0.1f);
    EXPECT_FLOAT_EQ(hum.Settings().maxDistance, 10);
    audio->PlaySpatial("fire", {});
    EXPECT_FALSE(audio->PlaySpatial("fire", {}).IsPlaying());
}

TEST(AudioConfig, EverySoundOfTheGameHasItsClip) {
    Files files;
    auto config = AudioConfig::Load(files);
    EXPECT_GE(config.audioSamples.size(), 50u);
    for (auto& sample : config.audioSamples)
        for (auto& clip : sample.clips.empty() ? std::vector{sample.id} : sample.clips)
            EXPECT_TRUE(files.TryRead("Assets/Sounds/" + clip + ".ogg")) << clip;
    for (auto id : {config.mainBackgroundMusic, config.backgroundAmbientMusic}) EXPECT_TRUE(config.GetAudioSample(id));
}

}  // namespace
}  // namespace mapwright
