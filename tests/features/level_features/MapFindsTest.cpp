#include "SmallGame.h"
#include "engine/base/Log.h"
#include "features/guides/GuideManager.h"
#include "features/level_features/KeepOffLines.h"
#include "features/level_features/map_chests/ui/MapChestWindow.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/level_features/soft_upgrades/ui/SoftUpgradeWindow.h"
#include "features/offers/controller/OfferController.h"
#include "services/core/ids/GuideNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using namespace testing;
using namespace Constants::UserResource;

constexpr Hex forest{-1, 0}, city{1, 0}, meadow{0, 1};

class MapFindsTest : public Test, public SmallGame {
protected:
    MapFindsTest() {
        Place("Forest", forest);
        Place("City", city);
    }

    // The income stays like this until it is next measured, ten seconds after the last time.
    static void SetGpm(auto& level, Amount gpm) { level.template Get<SavedGpm>().gpm = gpm; }
    static void Earn(LevelWithoutWindow& level, Amount gpm, double seconds) {
        for (auto steps = std::lround(seconds * 60); steps > 0; --steps) {
            SetGpm(level, gpm);
            level.Get<RuntimeFeaturesComposer>().Tick();
        }
    }
    static void UnlockSector(LevelWithoutWindow& level) {
        ASSERT_EQ(level.Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force), Refusal::None);
    }

    void StartWithChest(std::string_view type) {
        config.mapChestRewards = fmt::format(
            R"({{"instantiationInterval": 1000, "rewards": [{{"ChestType": "{}", "CoinsMultiplier": 1500, "CrystalsCount": 3}}]}})",
            type);
        Start();
        crystalsBefore_ = Get<WalletService>().GetAmount(CRYSTAL);
        Get<MapChestFeature>().CreateChest(meadow);
    }
    void TapChest() {
        game->tester.Tap(game->PointOf(meadow));
        Play(0.5f);
    }
    // Moves the map so that the chest isn't covered by its window's panel, and returns its place on the screen.
    Vec2 ShowChestBesidePanel() {
        Get<DragCamera>().SetClampEnabled(false);
        Get<DragCamera>().MoveCameraToHex(FractionalHex(2, -4));
        Play(1);
        return game->PointOf(meadow);
    }
    Amount CrystalsGained() { return Get<WalletService>().GetAmount(CRYSTAL) - crystalsBefore_; }
    bool IsWindowOpen() { return Get<Navigator>().IsAnyWindowOpened(); }

private:
    Amount crystalsBefore_ = 0;
};

TEST_F(MapFindsTest, CoinsComeWithIncomeUntilFewHexesAreLeft) {
    config.mapChestSectorStartIndex = 0;
    auto& level = Load();
    auto& coins = level.Get<MapCoinsFeature>();
    const double interval = level.Get<MapCoinsSettings>().instantiationInterval;
    Earn(level, 0, 2.5 * interval);
    Earn(level, 100, 0.49 * interval);
    EXPECT_THAT(coins.MapCoins(), IsEmpty());
    Earn(level, 100, 1.03 * interval);
    EXPECT_THAT(coins.MapCoins(), SizeIs(2));

    Earn(level, 100, 30 * interval);
    EXPECT_THAT(coins.MapCoins(), SizeIs(19 - 2 - 3));
    coins.CollectCoin(coins.MapCoins()[0].hex);
    Earn(level, 100, 0.02);
    EXPECT_THAT(level.GetMap().GetEmptyOpenCells(), SizeIs(3)) << "the next one was only waiting for a hex";
}

TEST_F(MapFindsTest, ShortVisitsBringAsManyCoinsAsLongOnes) {
    std::size_t laid = 0;
    for (int visit = 0; visit < 9; ++visit) {
        auto& level = Load();
        Earn(level, 100, 0.25 * level.Get<MapCoinsSettings>().instantiationInterval);
        laid += level.Get<MapCoinsFeature>().MapCoins().size();
        if (visit < 3) EXPECT_EQ(laid, 0u) << "a start alone brings none";
    }
    EXPECT_EQ(laid, 2u);
}

TEST_F(MapFindsTest, CoinsKeepOffLines) {
    config.mapChestSectorStartIndex = 0;
    auto& level = Load();
    level.Get<ConnectionsService>().Create(level.At(forest), level.At(city));
    Earn(level, 100, 30 * level.Get<MapCoinsSettings>().instantiationInterval);
    EXPECT_THAT(level.Get<MapCoinsFeature>().MapCoins(), SizeIs(19 - 2 - 3));
    EXPECT_FALSE(level.Get<MapCoinsFeature>().ContainCoin(Hex{}));

    std::vector<Hex> onlyPlace{Hex{}};
    KeepOffLines(onlyPlace, level.Get<ConnectionsService>());
    EXPECT_THAT(onlyPlace, SizeIs(1)) << "a goal may wait for a coin";
}

TEST_F(MapFindsTest, AGroupWhoseHexesAllLieUnderLinesStillGetsItsCoin) {
    struct TwoGroups final : IMapCoinRules {
        std::vector<std::vector<Hex>> GroupHexes(const std::vector<Hex>& free) override { return {{Hex{}}, free}; }
        float CalculateAward(float) override { return 100; }
    };
    Start([](Container& scene) { scene.Bind<TwoGroups>().As<IMapCoinRules>(); });
    auto& buildings = Get<Buildings>();
    Get<ConnectionsService>().Create(*buildings.TryGetBuilding(forest), *buildings.TryGetBuilding(city));
    Get<Signals>().Get<DebugCreateMapCoinSignal>().Raise({});
    EXPECT_THAT(Get<MapCoinsFeature>().MapCoins(), SizeIs(2));
    EXPECT_TRUE(Get<MapCoinsFeature>().ContainCoin(Hex{}));
}

TEST_F(MapFindsTest, WhoQuitsDuringTheAdAfterANewSectorFindsItsChestsNextTime) {
    Event<> never;
    auto* level = &Load();
    level->Get<TryUnlockSectorCommand>().showInterstitial = [&](KeptText) {
        return [](auto& end) -> Flow<> { co_await end.Next(); }(never);
    };
    UnlockSector(*level);
    EXPECT_THAT(level->Get<MapChestFeature>().Chests(), IsEmpty());
    level = &Load();
    const auto count = level->Get<MapChestFeature>().Chests().size();
    EXPECT_GE(count, 1u);
    EXPECT_THAT(Load().Get<MapChestFeature>().Chests(), SizeIs(count)) << "they are owed once";
}

TEST_F(MapFindsTest, ACoinIsWorthWhatWasEarnedWhenItWasLaid) {
    softUpgrades = R"([{"id": 1, "type": "MapCoin", "x": 5, "price": 0}])";
    settings.levels.mainLevels[0].mapCoinAwardK = 1;
    auto& level = Load();
    auto& coins = level.Get<MapCoinsFeature>();
    auto layCoin = [&](Amount gpm) {
        SetGpm(level, gpm);
        level.Get<Commands>().Run("map_coin");
        return coins.MapCoins().back().award.amount;
    };
    EXPECT_EQ(layCoin(333), 333);
    ASSERT_EQ(level.Get<SoftUpgradesService>().TryBuyItem({.id = 1}), Refusal::None);
    EXPECT_EQ(layCoin(333), 350) << "5% more, as its row says";
    level.Get<Commands>().Run("item_level item_money_box 1");
    coins.AddGlobalMultiplier(2);
    EXPECT_EQ(layCoin(333), 3 * 367) << "the piggy bank adds its own 5%";
    EXPECT_EQ(layCoin(std::numeric_limits<Amount>::max()), std::numeric_limits<Amount>::max());
    coins.RemoveGlobalMultiplier(5);
    EXPECT_EQ(layCoin(333), 367);

    coins.CollectCoin(coins.MapCoins()[0].hex);
    EXPECT_EQ(level.Coins(), 1333);
}

TEST_F(MapFindsTest, AFingerPicksUpACoinOnce) {
    Start();
    SetGpm(*this, 100);
    Get<Commands>().Run("map_coin");
    const Hex hex = Get<MapCoinsFeature>().MapCoins().at(0).hex;
    std::vector<Hex> collected;
    const auto listening = Get<MapCoinsFeature>().Collected.Connect([&](Hex at) { collected.push_back(at); });
    game->tester.Tap(game->PointOf(hex));
    game->tester.Tap(game->PointOf(hex));
    EXPECT_THAT(collected, ElementsAre(hex));
    EXPECT_EQ(Get<WalletService>().Coin().Count(), 1100);
    EXPECT_THAT(sounds.played, Contains("coins_collect_single"));
}

TEST_F(MapFindsTest, ChestsFollowTheirCycleUpToTheirNumberAndAreSaved) {
    auto* level = &Load();
    Earn(*level, 0, 100);
    EXPECT_THAT(level->Get<MapChestFeature>().Chests(), IsEmpty());
    auto sweepAndEarn = [&](double seconds) {
        for (auto& coins = level->Get<MapCoinsFeature>(); seconds > 0; seconds -= 10) {
            while (!coins.MapCoins().empty()) coins.CollectCoin(coins.MapCoins()[0].hex);
            Earn(*level, 100, std::min(seconds, 10.0));
        }
    };
    sweepAndEarn(600);
    const auto chests = level->Get<MapChestFeature>().Chests();
    auto holds = [](MapChestType type, Amount coins, int crystals) { return FieldsAre(_, type, coins, crystals); };
    using enum MapChestType;
    EXPECT_THAT(chests, ElementsAre(holds(Free, 0, 1), holds(Reward, 150, 0), holds(Free, 16, 0), holds(Free, 16, 0),
                                    holds(Reward, 0, 10)));
    ASSERT_EQ(level->Get<MapChestFeature>().ProcessMapChest(chests[0], ChestChoice::Claimed), Refusal::None);
    EXPECT_EQ(level->Get<MapChestFeature>().ProcessMapChest(chests[0], ChestChoice::Claimed), Refusal::NotAvailable);
    sweepAndEarn(0.1);
    const auto before = level->Get<MapChestFeature>().Chests();
    EXPECT_THAT(before, SizeIs(5));

    level = &Load();
    EXPECT_EQ(level->Get<MapChestFeature>().Chests(), before);
    EXPECT_FALSE(level->GetMap().At(before[0].hex).Free());
    EXPECT_EQ(level->Get<GameStateDataLayer>()->openMapChestsCount, 7);
}

TEST_F(MapFindsTest, AChestOfADamagedSavePaysOnce) {
    const MapChestData chest{meadow, static_cast<MapChestType>(9), 500, 0};
    auto& saved = Load().Get<MapComposer>().SavedChests();
    saved.Add(chest);
    saved.Add(chest);
    auto& level = Load();
    EXPECT_EQ(level.Get<MapChestFeature>().ProcessMapChest(chest, ChestChoice::Claimed), Refusal::None);
    EXPECT_EQ(level.Coins(), 1500) << "its window has asked for an ad";
    EXPECT_THAT(Load().Get<MapChestFeature>().Chests(), IsEmpty());
}

TEST_F(MapFindsTest, ASectorBringsChestsUnlessItIsWhatSwitchesThemOn) {
    const struct {
        int startIndex;
        bool isOn, hasChests;
    } cases[] = {{0, false, false}, {1, true, true}, {3, true, false}, {4, false, false}};
    for (auto [startIndex, isOn, hasChests] : cases) {
        SCOPED_TRACE(startIndex);
        SmallLevel small;
        small.config.mapChestSectorStartIndex = startIndex;
        auto& level = small.Load();
        level.Get<GameStateDataLayer>()->totalOpenSector = 2;
        UnlockSector(level);
        auto& chests = level.Get<MapChestFeature>();
        EXPECT_EQ(level.Get<RuntimeFeaturesComposer>().IsFeatureActive(chests), isOn);
        EXPECT_THAT(chests.Chests(), SizeIs(AllOf(Ge(hasChests ? 1u : 0u), Le(hasChests ? 2u : 0u))));
        for (auto& chest : chests.Chests()) {
            EXPECT_EQ(level.GetMap().At(chest.hex).sector, 2);
            level.Get<OpenHexCommand>().OpenHexForFree(chest.hex);
            EXPECT_FALSE(level.GetMap().At(chest.hex).Free());
        }
    }
}

TEST_F(MapFindsTest, ACycleOfNoUseCostsALogLine) {
    for (auto* text : {"{", R"({"rewards": []})"}) {
        Log::Capture log;
        config.mapChestRewards = text;
        TemporaryFolder data;
        const Files files(data.Path());
        LevelWithoutWindow level("Level 1", files, GameSettings::Load(files), config);
        auto& chests = level.Get<MapChestFeature>();
        chests.CreateChest(level.GetMap().GetEmptyClosedCells().at(0));
        EXPECT_TRUE(log.Contains("the shipped one serves"));
        EXPECT_EQ(chests.ProcessMapChest(chests.Chests().at(0), ChestChoice::Claimed), Refusal::None);
    }
}

TEST_F(MapFindsTest, OffersArePassedOverUntilThereIsAnInventory) {
    config.mapChestRewards = R"({"rewards": [{"ChestType": "offer"}]})";
    guides = OnlyGuides({INVENTORY_GUIDE});
    Start();
    Log::Capture log;
    Get<MapChestFeature>().CreateChest(meadow);
    EXPECT_THAT(Get<MapChestFeature>().Chests(), IsEmpty());
    EXPECT_TRUE(log.Contains("nothing that a chest can hold"));
}

TEST_F(MapFindsTest, AFreeChestPaysOnceHoweverItsWindowIsLeft) {
    StartWithChest("free");
    for (int round = 1; auto* button : {"ButtonFree", "Close", "Background"}) {
        SCOPED_TRACE(button);
        Get<MapChestFeature>().Take(meadow);
        TapChest();
        EXPECT_EQ(game->tester.Find("RewardLabel").Get<Text>().text,
                  "1500 <sprite name=coin><space=2em>3 <sprite name=crystal>");
        if (button == std::string_view("Background"))
            game->tester.Tap(Vec2{20, 400});
        else
            game->tester.Tap(std::string("MapChestWindow/") + button);
        EXPECT_EQ(CrystalsGained(), 3 * round);
        EXPECT_EQ(Get<WalletService>().Coin().Count(), 1000 + 1500 * round++);
        Play(0.9f);
        EXPECT_FALSE(IsWindowOpen() || Get<Map>().At(meadow).Free()) << "it is still to be seen";
        Play(0.3f);
        ASSERT_TRUE(Get<Map>().At(meadow).Free());
        Get<MapChestFeature>().CreateChest(meadow);
    }
}

TEST_F(MapFindsTest, ARewardChestPaysOnlyForAnAdThatWasWatched) {
    StartWithChest("reward");
    ToldAnalytics analytics;
    analytics.Listen(Get<AnalyticsManager>());
    const std::function<void()> failures[] = {
        [&] { game->tester.Tap("MapChestWindow/Close"); },
        [&] {
            game->tester.Tap("ButtonReward");
            ads.OnRewardedStateClose.Raise(false);
        },
        [&] {
            ads.isAvailable = false;
            game->tester.Tap("ButtonReward");
            ads.isAvailable = true;
            Play(0.5f);
            EXPECT_TRUE(game->tester.CanSee("HintPopup")) << "it outlasts the window";
        },
    };
    for (auto& fail : failures) {
        TapChest();
        fail();
        Play(1.5f);
        EXPECT_FALSE(IsWindowOpen() || Get<MapChestFeature>().Contains(meadow));
        Get<MapChestFeature>().CreateChest(meadow);
    }
    EXPECT_EQ(CrystalsGained(), 0);
    EXPECT_THAT(analytics.Take(), Contains(StartsWith("trackRewardedOffer ad_rewarded_map_chest")));

    TapChest();
    const Vec2 button = game->tester.Find("ButtonReward").StagePoint();
    game->tester.Tap(button - Vec2{0, 120});
    Play(0.5f);
    ASSERT_TRUE(IsWindowOpen()) << "a near miss doesn't lose the chest";
    game->tester.Tap(button);
    game->tester.Tap(button);
    Get<Navigator>().CloseAll();
    Play(1);
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(CrystalsGained(), 3);
    EXPECT_EQ(std::ranges::count(ads.shown, "ad_rewarded_map_chest"), 2);
}

TEST_F(MapFindsTest, TappingOnWhereAChestLiesDoesNotThrowItAway) {
    for (auto [taps, pause] : {std::pair{2, 0.6f}, {4, 0.f}}) {
        StartWithChest("reward");
        const Vec2 place = ShowChestBesidePanel();
        for (int tap = 0; tap < taps; ++tap) {
            game->tester.Tap(place);
            Play(0.6f);
            ASSERT_TRUE(IsWindowOpen());
        }
        ASSERT_FALSE(game->tester.Find("MapChestWindow/Panel").Contains(place));
        Play(pause);
        game->tester.Tap(place);
        Play(1.5f);
        EXPECT_FALSE(IsWindowOpen() || Get<MapChestFeature>().Contains(meadow))
            << "after a pause, or after two seconds, the tap is meant";
    }
}

TEST_F(MapFindsTest, TappingOnWhereAFreeChestLiesTakesIt) {
    StartWithChest("free");
    const Vec2 place = ShowChestBesidePanel();
    for (int tap = 0; tap < 2; ++tap) {
        game->tester.Tap(place);
        Play(0.6f);
    }
    EXPECT_EQ(CrystalsGained(), 3);
}

TEST_F(MapFindsTest, AChestOutlastsACoverAndItsTicketIsNotSpentForNothing) {
    StartWithChest("reward");
    auto& wallet = Get<WalletService>();
    wallet.Accrue(PriceAward{SKIP_TICKET, 2}, "test");
    const Amount tickets = wallet.GetAmount(SKIP_TICKET);
    TapChest();
    Get<Navigator>().CloseAll();
    Play(0.5f);
    TapChest();
    Scope cover;
    cover.Start(Get<Navigator>().Show<SoftUpgradeWindow>());
    Play(0.5f);
    game->tester.Tap("SoftUpgradeWindow/Close");
    Play(0.5f);
    game->tester.Tap("ButtonReward");
    EXPECT_EQ(wallet.GetAmount(SKIP_TICKET), tickets - 1);
    EXPECT_EQ(CrystalsGained(), 3);
    EXPECT_THAT(ads.shown, IsEmpty());
}

TEST_F(MapFindsTest, AChestWaitsForWhoTapsTooSoonForItsTicket) {
    StartWithChest("reward");
    auto& wallet = Get<WalletService>();
    wallet.Accrue(PriceAward{SKIP_TICKET, 1}, "test");
    game->tester.Tap(game->PointOf(meadow));
    for (float pause : {0.25f, 0.4f}) {
        Play(pause);
        game->tester.Tap("ButtonReward");
    }
    Play(1);
    EXPECT_EQ(wallet.GetAmount(SKIP_TICKET), 1);
    EXPECT_TRUE(Get<MapChestFeature>().Contains(meadow));
    game->tester.Tap("ButtonReward");
    EXPECT_EQ(wallet.GetAmount(SKIP_TICKET), 0);
    EXPECT_EQ(CrystalsGained(), 3);
}

}  // namespace
}  // namespace mapwright
