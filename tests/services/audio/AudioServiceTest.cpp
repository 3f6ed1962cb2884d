#include "services/audio/AudioService.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "RealGame.h"
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/flow/Loop.h"
#include "services/core/catalogues/BuildingsSettings.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/wrapper/AdsManager.h"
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
    EXPECT_THAT(Played(), ElementsAre("click"));
    audio->StopAll();
    audio->Play("click");
    EXPECT_THAT(Played(), ElementsAre("click"));
}

TEST_F(AudioServiceTest, ASoundThatThereIsntIsNamedOnce) {
    Start();
    Log::Capture log;
    for (auto id : {"islands_opn", "islands_opn", "", "empty"}) audio->Play(id);
    EXPECT_THAT(Played(), IsEmpty());
    EXPECT_EQ(log.Take().size(), 1);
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

TEST_F(AudioServiceTest, TheMusicPlaysItsPartsInTurnAndGoesOnWithTheNextOnANewMap) {
    const std::vector<std::string> parts = {"click", "upgrade", "click_action", "line_set"};
    config.audioSamples = {{.id = "music", .clips = parts, .canPlayMultiple = false, .loop = true}};
    config.mainBackgroundMusic = "music";
    Start();
    Pass(12);
    const auto heard = Played();
    ASSERT_GT(heard.size(), 4 * parts.size());
    std::set<std::vector<std::string>> rounds;
    for (std::size_t first = 0; first + parts.size() <= heard.size(); first += parts.size()) {
        const std::vector round(heard.begin() + static_cast<std::ptrdiff_t>(first),
                                heard.begin() + static_cast<std::ptrdiff_t>(first + parts.size()));
        EXPECT_THAT(round, testing::UnorderedElementsAreArray(parts));
        rounds.insert(round);
    }
    EXPECT_GT(rounds.size(), 1u);
    EXPECT_EQ(std::ranges::adjacent_find(heard), heard.end());

    audio->ReleaseAllSounds();
    EXPECT_EQ(sound.VoiceCount(), 0);
    audio->InitializeLevelSounds();
    audio->InitializeLevelSounds();
    EXPECT_EQ(sound.VoiceCount(), 1);
    EXPECT_THAT(Played(), ElementsAre(testing::Ne(heard.back())));
    audio->StopBackground();
    Pass(2);
    EXPECT_EQ(sound.VoiceCount(), 0);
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
    audio->Play("fire");  // a new sound, not the one that was fading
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

TEST_F(AudioServiceTest, AFarSoundDoesntSilenceANearOne) {
    config.audioSamples = {{.id = "upgrade", .canPlayMultiple = false}};
    Start();
    const auto isHeardAt = [&](float distance) {
        audio->PlayIfNear("upgrade", {distance, 0, 0});
        return !Played().empty();
    };
    EXPECT_TRUE(isHeardAt(5));
    EXPECT_FALSE(isHeardAt(4)) << "they are about as loud";
    EXPECT_TRUE(isHeardAt(1));
    EXPECT_FALSE(isHeardAt(5));
    EXPECT_EQ(sound.VoiceCount(), 2) << "and neither cuts the other short";
}

TEST(AudioConfig, EverySoundOfTheGameHasItsClip) {
    Files files;
    auto config = AudioConfig::Load(files);
    EXPECT_GE(config.audioSamples.size(), 50u);
    std::set<std::string> clips;
    for (auto& sample : config.audioSamples)
        for (auto& clip : sample.clips.empty() ? std::vector{sample.id} : sample.clips)
            clips.insert("Assets/Sounds/" + clip + ".ogg");
    EXPECT_THAT(files.List("Assets/Sounds"), testing::ElementsAreArray(clips)) << "no clip is missing or left over";
    for (auto id : {config.mainBackgroundMusic, config.backgroundAmbientMusic}) EXPECT_TRUE(config.GetAudioSample(id));
}

// An entry of a content file, with only the fields that its sounds need.
template <class Id>
struct Entry {
    std::string title;
    Id guid;
    BuildingTypes buildingTypes = BuildingTypes::Undefined;
    void Fields(auto& field) {
        field("title", title);
        field("guid", guid);
        field("buildingTypes", buildingTypes);
    }
};

template <class Id>
std::vector<Entry<Id>> EntriesOf(std::string_view file) {
    const auto json = *Json::Parse(*Files().Read(fmt::format("Assets/Settings/{}.json", file), "test"));
    std::vector<Entry<Id>> entries;
    for (auto& item : (json.IsArray() ? json : json["items"]).GetItems())
        entries.push_back(ReadJson<Entry<Id>>(item.Write()));
    return entries;
}

TEST(AudioConfig, EveryBuildingSoundsOfItsWorkAndEveryGainIsHeard) {
    const auto config = AudioConfig::Load(Files());
    const auto isKnown = [&](const std::string& sample) { return config.GetAudioSample(sample) != nullptr; };
    for (auto* file : {"Buildings", "CtBuildings"})
        for (auto& building : EntriesOf<BuildingTypeId>(file))
            if (IsProducer(building.buildingTypes))
                EXPECT_EQ(1, std::ranges::count_if(config.workAudio,
                                                   [&](auto& work) {
                                                       return isKnown(work.hum) &&
                                                              std::ranges::count(work.buildings, building.guid) == 1;
                                                   }))
                    << building.title;

    for (auto* file : {"GlobalResources", "Inventory", "Advisors", "CtAdvisors"})
        for (auto& gain : EntriesOf<ResourceId>(file)) {
            auto sounds = std::ranges::find(config.resourceAudio, gain.guid, &ResourceAudio::resourceType);
            ASSERT_NE(sounds, config.resourceAudio.end()) << gain.title;
            for (auto& sample : {sounds->spawnAudioSample, sounds->flyAudioSample, sounds->collectAudioSample})
                EXPECT_TRUE(isKnown(sample)) << gain.title << " " << sample;
        }
}

TEST(AdSilenceTest, AnAdIsHeardAlone) {
    RealGame game;
    const auto levels = [&] {
        auto& sound = game.application.sound;
        return std::pair(sound.GroupLevel("musicVol"), sound.GroupLevel("sfxVol"));
    };
    const auto ofGame = levels();
    game.application.container.Get<AdsManager>().ShowRewardedVideo("test");
    game.tester.Run(AdsManager::secondsToWatch + 1);
    EXPECT_EQ(levels(), std::pair(std::optional(Sound::lowestLevel), std::optional(Sound::lowestLevel)));
    game.tester.Tap("AdRewarded/Complete");
    game.tester.Run(0.1f);
    EXPECT_EQ(levels(), ofGame);
}

}  // namespace
}  // namespace mapwright
