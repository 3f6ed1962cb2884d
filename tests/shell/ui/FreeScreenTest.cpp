#include "shell/ui/FreeScreen.h"

#include <gmock/gmock.h>

#include "RealGame.h"
#include "Witnesses.h"
#include "features/guides/GuideInvoker.h"
#include "features/guides/GuideManager.h"
#include "features/guides/LevelGuideSettings.h"
#include "features/rewards/RewardService.h"
#include "features/windows/CustomRateUsWindow.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/PublisherSettings.h"
#include "shell/ui/GenericMessageWindow.h"
#include "world/economy/AdsService.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Lines = std::vector<std::string>;

// Between two interruptions the player gets half a minute and four touches, and on a new island two hexes first. An
// asker that gets its turn notes its name and opens a window.
class FreeScreenTest : public testing::Test {
protected:
    FreeScreenTest() {
        auto& config = game.Get<KwoWrapperGameConfig>();
        config.secondsBetweenInterruptions = 30;
        config.touchesBetweenInterruptions = 4;
        config.hexesBeforeInterruptions = 2;
    }

    void Install(Container& scene) {
        scene.Give<IAdsManager>(ads);
        scene.Keep(LevelGuideSettings{{}, {"Event", "Core", "Journey"}});
        for (auto [name, turn] : {std::pair("Event", GuideTurn::AfterOwnPlay),
                                  {"Core", GuideTurn::AtOnce},
                                  {"Journey", GuideTurn::AsAGreeting}})
            AddGuide(scene, {.name = name,
                             .invoker = name,
                             .triggers = [=, this] { return Triggers(due[name]); },
                             .isGuideAllowed = [=, this] { return allowed == name; },
                             .turn = turn,
                             .isFoundMeanwhile = [this] { return hasFoundOut; },
                             .script = [=, this] { lines.emplace_back(name); }});
    }

    void Ask(Interruption asker) { scope.Start(Open(asker)); }
    Flow<> Open(Interruption asker) {
        if (!co_await game.Get<FreeScreen>().AwaitTurn(asker, [=, this] { return asker != lapsed; })) co_return;
        lines.emplace_back(NameOf(asker));
        co_await game.Get<Navigator>().Show<GenericMessageWindow>(GenericMessageWindow::Data{});
    }
    Flow<> OpenAtRest() {
        const auto isDue = [this] { return lapsed != Interruption::Offer; };
        if (co_await game.Get<FreeScreen>().TakeTurnAtRest(Interruption::Offer, isDue)) lines.emplace_back("Offer");
    }
    Flow<> ShowAd(KeptText placement) { co_await game.Get<AdsService>().ShowInterstitial(placement); }
    // Unlocks a sector for a player who has played long enough to get an ad.
    void UnlockSectorWithAd() {
        auto& config = game.Get<KwoWrapperGameConfig>();
        config.levelsBeforeInterstitials = config.minutesBeforeInterstitials = 0;
        OpenHexes(2);
        PlayOn(60);
        ads.IsInterstitialEnable = true;
        ads.shown.clear();
        ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force).IsDone());
    }
    void Teach(const std::string& guide) {
        allowed = guide;
        due[guide].Raise();
    }
    void OpenHexes(int count) {
        auto& map = game.Get<Map>();
        for (auto& tile : map.Tiles())
            if (count > 0 && !tile.open && tile.allowOpen && !tile.locked) {
                game.Get<OpenHexCommand>().OpenHexForFree(tile.hex);
                --count;
            }
    }
    // Taps on the sea every five seconds.
    void PlayOn(int seconds) {
        for (; seconds > 0; seconds -= 5) {
            game.tester.Tap({1000, 1500});
            game.tester.Run(5);
        }
    }
    Lines Take() { return std::exchange(lines, {}); }
    Lines Close() {
        game.Get<Navigator>().CloseAll();
        game.tester.Run(1);
        return Take();
    }

    Lines lines;
    std::optional<Interruption> lapsed;
    std::string allowed;
    bool hasFoundOut = false;
    std::map<std::string, Event<>> due;
    ShownAds ads;
    RealGame game{[this](Container& scene) { Install(scene); }, {}, OnlyGuides({"Event", "Core", "Journey"})};
    Scope scope;
};

TEST_F(FreeScreenTest, ANewIslandAndTheTimeAfterAnInterruptionBelongToThePlayer) {
    for (auto asker : {Interruption::Offer, Interruption::Greeting}) Ask(asker);
    PlayOn(60);
    EXPECT_THAT(Take(), IsEmpty()) << "before the first hexes";
    OpenHexes(2);
    game.tester.Run(1);
    EXPECT_THAT(Take(), ElementsAre("Greeting"));
    PlayOn(60);
    EXPECT_THAT(Close(), IsEmpty()) << "who reads a window doesn't play";
    game.tester.Run(100);
    EXPECT_THAT(Take(), IsEmpty()) << "nor does who only watches";
    PlayOn(10);
    EXPECT_THAT(Take(), IsEmpty());
    PlayOn(15);
    EXPECT_THAT(Take(), ElementsAre("Offer"));
}

TEST_F(FreeScreenTest, ALessonDoesNotWaitForLongHoweverThePauseIsTuned) {
    game.Get<KwoWrapperGameConfig>().secondsBetweenInterruptions = 600;
    OpenHexes(2);
    Ask(Interruption::Lesson);
    EXPECT_THAT(Close(), ElementsAre("Lesson"));
    for (auto asker : {Interruption::Lesson, Interruption::Greeting}) Ask(asker);
    PlayOn(170);
    EXPECT_THAT(Take(), IsEmpty());
    PlayOn(20);
    EXPECT_THAT(Close(), ElementsAre("Lesson"));
    PlayOn(200);
    EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(FreeScreenTest, NoLessonThatHasWaitedLongGreetsOnTheNextIsland) {
    OpenHexes(2);
    Ask(Interruption::Lesson);
    EXPECT_THAT(Close(), ElementsAre("Lesson"));
    PlayOn(200);
    game.Get<GameStateDataLayer>().CountFinishedLevel();
    Ask(Interruption::Lesson);
    PlayOn(100);
    EXPECT_THAT(Take(), IsEmpty()) << "before the first hexes";
    OpenHexes(2);
    game.tester.Run(5);
    EXPECT_THAT(Close(), ElementsAre("Lesson"));
    game.Get<GameStateDataLayer>().CountFinishedLevel();
    Ask(Interruption::Lesson);
    PlayOn(200);
    EXPECT_THAT(Take(), ElementsAre("Lesson")) << "who opens none learns it all the same";
}

TEST_F(FreeScreenTest, WhatPaysComesAtOnceAndWhatHasLapsedTakesNobodysTurn) {
    OpenHexes(2);
    Ask(Interruption::Greeting);
    for (auto asker : {Interruption::Rating, Interruption::Offer, Interruption::Payment}) Ask(asker);
    EXPECT_THAT(Close(), ElementsAre("Greeting", "Payment"));
    lapsed = Interruption::Offer;
    Close();
    PlayOn(35);
    EXPECT_THAT(Take(), ElementsAre("Rating"));
    EXPECT_THAT(
        game.application.commands.State(),
        testing::HasSubstr(R"({"what":"GenericMessageWindow","asker":"Payment","seconds":0,"touches":0,"pays":true},)"
                           R"({"what":"GenericMessageWindow","asker":"Rating","seconds":30,)"));
}

TEST_F(FreeScreenTest, AnOfferAfterAWindowComesOnceTheFingerRestsIfItIsStillDue) {
    OpenHexes(2);
    for (bool isDue : {false, true}) {
        game.tester.Tap({1000, 1500});
        scope.Start(OpenAtRest());
        EXPECT_THAT(Take(), IsEmpty());
        lapsed = isDue ? std::nullopt : std::optional(Interruption::Offer);
        game.tester.Run(5);
        EXPECT_EQ(Take().size(), isDue ? 1u : 0u);
    }
}

TEST_F(FreeScreenTest, NotEvenWhatPaysOpensOnTheWayOfAHint) {
    OpenHexes(2);
    game.Get<FreeScreen>().isPlayerLed = [] { return true; };
    Ask(Interruption::Payment);
    PlayOn(60);
    EXPECT_THAT(Take(), IsEmpty());
    game.Get<FreeScreen>().isPlayerLed = [] { return false; };
    game.tester.Run(1);
    EXPECT_THAT(Take(), ElementsAre("Payment"));
}

TEST_F(FreeScreenTest, OneOfferADayOpensByItself) {
    game.Get<KwoWrapperGameConfig>().hoursBetweenOffers = 20;
    OpenHexes(2);
    Ask(Interruption::Offer);
    EXPECT_THAT(Close(), ElementsAre("Offer"));
    Ask(Interruption::Offer);
    Ask(Interruption::Rating);
    PlayOn(35);
    EXPECT_THAT(Take(), ElementsAre("Rating")) << "who has to wait for tomorrow holds nobody back";
    Close();
    game.Get<TimeService>().MoveTimeOffset(20 * 60 * 60);
    PlayOn(35);
    EXPECT_THAT(Close(), ElementsAre("Offer"));
    Ask(Interruption::Offer);
    game.Get<TimeService>().MoveTimeOffset(-365 * 24 * 60 * 60);
    PlayOn(35);
    EXPECT_THAT(Take(), ElementsAre("Offer")) << "a clock that was set back stops no offers for a year";
}

TEST_F(FreeScreenTest, NothingOpensUnderAFingerOrOverANewRegion) {
    OpenHexes(2);
    auto& input = game.Get<Input>();
    input.Press(1, {1000, 1500});
    game.tester.Run(1);
    Ask(Interruption::Greeting);
    game.tester.Run(10);
    EXPECT_THAT(Take(), IsEmpty());
    input.Release(1);
    game.tester.Run(4);
    EXPECT_THAT(Close(), ElementsAre("Greeting"));
    PlayOn(35);
    game.Get<MapSectors>().Unlock(2);
    Ask(Interruption::Rating);
    game.tester.Run(2.5f);
    EXPECT_THAT(Take(), IsEmpty());
    game.tester.Run(2);
    EXPECT_THAT(Take(), ElementsAre("Rating"));
}

TEST_F(FreeScreenTest, LessonsAboutWhatThePlayerDoesDontWait) {
    OpenHexes(2);
    Teach("Core");
    EXPECT_THAT(Close(), ElementsAre("Core"));
    Teach("Event");
    EXPECT_THAT(Close(), IsEmpty());
    PlayOn(35);
    EXPECT_THAT(Take(), ElementsAre("Event"));
}

TEST_F(FreeScreenTest, NoLessonCallsThePlayerBackToTheWindowThatTheyLeave) {
    OpenHexes(2);
    PlayOn(5);
    scope.Start(game.Get<Navigator>().Show<GenericMessageWindow>(GenericMessageWindow::Data{}));
    Teach("Event");
    EXPECT_THAT(Close(), IsEmpty());
    game.tester.Run(3);
    EXPECT_THAT(Take(), IsEmpty());
    game.tester.Run(3);
    EXPECT_THAT(Take(), ElementsAre("Event"));
}

TEST_F(FreeScreenTest, AStartThatPaysStillTeaches) {
    OpenHexes(2);
    Ask(Interruption::Payment);
    Ask(Interruption::Offer);
    Teach("Event");
    EXPECT_THAT(Take(), ElementsAre("Payment"));
    EXPECT_THAT(Close(), ElementsAre("Event"));
    Ask(Interruption::Payment);
    EXPECT_THAT(Close(), ElementsAre("Payment"));
    PlayOn(20);
    EXPECT_THAT(Take(), IsEmpty()) << "offers wait for undisturbed play";
}

TEST_F(FreeScreenTest, NoLessonLeadsThePlayerAwayFromWhatHasJustPaidThem) {
    OpenHexes(2);
    Ask(Interruption::Payment);
    Teach("Journey");
    EXPECT_THAT(Close(), ElementsAre("Payment"));
    PlayOn(20);
    EXPECT_THAT(Take(), IsEmpty());
    PlayOn(15);
    EXPECT_THAT(Take(), ElementsAre("Journey"));
}

TEST_F(FreeScreenTest, WhoHasFoundOutWhileALessonWaitedIsSparedIt) {
    Teach("Event");
    hasFoundOut = true;
    game.tester.Run(0.1f);
    hasFoundOut = false;  // as when the next day or the next event begins
    OpenHexes(2);
    PlayOn(5);
    EXPECT_THAT(Take(), IsEmpty());
    EXPECT_TRUE(game.Get<GuideStatus>().IsGuideComplete("Event"));
}

TEST_F(FreeScreenTest, AdsSpareAHandThatPlaysAndTheBeginningOfAnIsland) {
    using namespace Constants::AdsPlacements;
    auto& config = game.Get<KwoWrapperGameConfig>();
    auto& state = game.Get<GameStateDataLayer>();
    config.levelsBeforeInterstitials = 1;
    config.minutesBeforeInterstitials = 5;
    OpenHexes(2);
    const auto shows = [&](std::string_view placement) {
        scope.Start(ShowAd(placement));
        return !std::exchange(ads.shown, {}).empty();
    };
    EXPECT_FALSE(shows(REGION_OPEN_INTERSTITIAL)) << "before the first launch";
    state->continentNumber = 2;
    EXPECT_FALSE(shows(REGION_OPEN_INTERSTITIAL)) << "in the island's first minutes";
    state.notes->secondsOnLevelCount = 5 * 60;
    EXPECT_FALSE(shows(TILE_OPEN_INTERSTITIAL));
    EXPECT_FALSE(shows(HOUSE_UPGRADE_INTERSTITIAL));
    EXPECT_TRUE(shows(REGION_OPEN_INTERSTITIAL));
    EXPECT_FALSE(shows(REGION_OPEN_INTERSTITIAL)) << "so soon after the last";
}

TEST_F(FreeScreenTest, NoAdComesBetweenTheTapsOfWhoPlaysOnInANewRegion) {
    int told = 0;
    scope.Add(game.Get<TryUnlockSectorCommand>().OnSectorUnlocked.Connect([&](int sector) { told = sector; }));
    UnlockSectorWithAd();
    for (int tap = 0; tap < 12; ++tap) {
        game.tester.Tap({1000, 1500});
        game.tester.Run(1);
    }
    EXPECT_THAT(ads.shown, IsEmpty());
    EXPECT_EQ(told, 2);
}

TEST_F(FreeScreenTest, TheAdAfterANewRegionLetsThePlayerLookAtIt) {
    UnlockSectorWithAd();
    game.tester.Run(2);
    EXPECT_THAT(ads.shown, IsEmpty());
    game.tester.Run(3);
    EXPECT_THAT(ads.shown, ElementsAre(Constants::AdsPlacements::REGION_OPEN_INTERSTITIAL));
    ads.OnInterstitialClose.Raise();

    int told = 0;
    scope.Add(game.Get<TryUnlockSectorCommand>().OnSectorUnlocked.Connect([&](int sector) { told = sector; }));
    ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(3, UnlockMode::Force).IsDone());
    EXPECT_EQ(told, 3) << "no ad may come so soon after the last, so the region's port and requests needn't wait";
}

TEST_F(FreeScreenTest, TheRatingIsAskedForAsAChestCloses) {
    game.Get<PublisherSettings>().storePage = "https://example.org";
    OpenHexes(2);
    Ask(Interruption::Greeting);
    Close();
    game.Get<TryUnlockSectorCommand>().showRateUs();
    game.Get<RewardService>().ChestOpened.Raise({});
    PlayOn(60);
    EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened()) << "that chest came too soon after the greeting";
    game.Get<RewardService>().ChestOpened.Raise({});
    game.tester.Run(1);
    EXPECT_TRUE(game.Get<Navigator>().TryGetTopScreen<CustomRateUsWindow>());
}

TEST_F(FreeScreenTest, WhoHasClosedTheRatingTwiceHasAnswered) {
    auto& state = game.Get<GameStateDataLayer>();
    for (bool hasAnswered : {false, true}) {
        scope.Start(game.Get<Navigator>().Show<CustomRateUsWindow>());
        game.tester.Run(1);
        game.tester.Tap("CustomRateUsWindow/Close");
        game.tester.Run(1);
        EXPECT_EQ(state->isRateUsShown, hasAnswered);
    }
}

}  // namespace
}  // namespace mapwright
