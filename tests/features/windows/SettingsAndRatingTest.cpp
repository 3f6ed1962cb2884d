#include "RealGame.h"
#include "Witnesses.h"
#include "engine/base/Log.h"
#include "engine/device/Haptics.h"
#include "engine/widgets/Buttons.h"
#include "features/windows/CustomRateUsWindow.h"
#include "services/audio/AudioService.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/GDPRManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/PublisherSettings.h"
#include "shell/ui/Navigator.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {
namespace {

using testing::HasSubstr;

struct Settings : testing::Test {
    void Tap(std::string_view name) {
        game.tester.Tap(name);
        game.tester.Run(0.4f);
    }

    RealGame game;
};
using Rating = Settings;

TEST_F(Settings, SwitchesActAtOnceAndAreKept) {
    const auto switches = {"Sounds", "Music", "Vibration", "LongTap"};
    auto& audio = game.Get<AudioService>();
    auto& player = game.Get<PlayerPrefsService>();
    Tap("SettingsButton");
    for (auto* name : switches) Tap(name);
    EXPECT_FALSE(audio.IsSfxEnabled() || audio.IsMusicEnabled());
    EXPECT_FALSE(player.IsSoundsEnabled || player.IsMusicEnabled || player.IsHapticEnabled);
    EXPECT_TRUE(player.IsSoundsSetByUser && player.IsMusicSetByUser && player.IsLongTapBreakConnectionEnabled);
    game.Get<Haptics>().TakePlayed();
    game.Get<Haptics>().Play(HapticPreset::Success);
    EXPECT_TRUE(game.Get<Haptics>().TakePlayed().empty());

    Tap("Close");
    Tap("SettingsButton");
    for (std::string_view name : switches) EXPECT_EQ(game.tester.Find(name).Get<Toggle>().IsOn(), name == "LongTap");
    game.application.sound.TakePlayed();
    Tap("Sounds");
    EXPECT_THAT(game.application.sound.TakePlayed(), testing::Contains(HasSubstr("background_ambient")))
        << "without music, nature is heard";
    Tap("Music");
    EXPECT_EQ(audio.CurrentMusicLevel(), audio.Config().defaultMusicVolume);
    Tap("RevokeGdpr");
    EXPECT_FALSE(game.Get<GDPRManager>().GetGdprStatus());

    Tap("Close");
    game.Get<KwoWrapperGameConfig>().musicFeatureEnabled = 2;
    Tap("SettingsButton");
    EXPECT_TRUE(game.tester.CanSee("Sounds") && !game.tester.CanSee("Music"));
}

TEST_F(Settings, APageThatCannotOpenSaysWhyAndSupportGetsTheSaveOnlyOnline) {
    ToldAnalytics told;
    told.Listen(game.Get<AnalyticsManager>());
    game.Get<GameStateDataLayer>()->totalOpenQuests = 77;
    Tap("SettingsButton");
    Tap("Support");
    EXPECT_THAT(game.tester.Tree(), HasSubstr("This page isn't available yet"));
    EXPECT_THAT(told.Take(), testing::ElementsAre(testing::AllOf(testing::StartsWith("trackEvent db_state "),
                                                                 HasSubstr("\"totalOpenQuests\":77"))));

    game.Get<PublisherSettings>().connectivityCheck = "http://127.0.0.1:1/";
    game.tester.Tap("Support");
    auto isTold = [&] { return game.tester.Tree().find("No connection") != std::string::npos; };
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!isTold() && std::chrono::steady_clock::now() < deadline) game.tester.Run(0.02f);
    EXPECT_TRUE(isTold());
    EXPECT_THAT(told.Take(), testing::Not(testing::Contains(HasSubstr("db_state"))));
}

TEST_F(Rating, IsAskedForOnceWhenTheThirdSectorOpens) {
    game.Get<PublisherSettings>().storePage = "https://example.org";
    for (int sector : {2, 3}) {
        EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened());
        ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force).IsDone());
        game.tester.Run(0.5f);
    }
    EXPECT_TRUE(game.Get<Navigator>().TryGetTopScreen<CustomRateUsWindow>());
    EXPECT_FALSE(game.tester.Find("Rate").interactable);
}

TEST_F(Rating, IsNotAskedForWhileTheGameHasNoStorePage) {
    for (int sector : {2, 3})
        ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force).IsDone());
    game.tester.Run(0.5f);
    EXPECT_FALSE(game.Get<Navigator>().TryGetTopScreen<CustomRateUsWindow>());
}

TEST_F(Rating, TheStarsChooseTheWayOut) {
    struct Case {
        std::vector<std::string> taps;
        bool isRated;
        std::string page;  // that was asked for
    };
    const Case cases[] = {
        {{"Star[4]", "Rate"}, true, "[OpenPage] The store's page has no address"},
        {{"Star[3]", "ApplyConsent"}, true, "[OpenPage] The support page has no address"},
        {{"Star[2]", "Star[4]", "DeclineConsent"}, true, ""},
        {{"Star[1]", "Star[0]", "Rate", "Close"}, false, ""},
    };
    Scope scope;
    for (auto& [taps, isRated, page] : cases) {
        SCOPED_TRACE(taps.back());
        game.Get<GameStateDataLayer>()->isRateUsShown = false;
        scope.Start(game.Get<Navigator>().Show<CustomRateUsWindow>());
        game.tester.Run(0.5f);
        Log::Capture log;
        for (auto& name : taps) Tap(name);
        EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened());
        EXPECT_EQ(game.Get<GameStateDataLayer>()->isRateUsShown, isRated);
        std::string asked;
        for (auto& line : log.Take()) asked += line.text;
        EXPECT_EQ(asked, page);
    }
}

}  // namespace
}  // namespace mapwright
