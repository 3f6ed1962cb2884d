#include "services/persistence/SaveService.h"
#include "world/economy/AdsService.h"

#include "SmallLevel.h"
#include "Witnesses.h"
#include "engine/flow/Loop.h"
#include "services/core/session/RuntimeVariables.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/SkipTicketFeature.h"

namespace mapwright {
namespace {

class AdsTest : public testing::Test {
protected:
    AdsTest() {
        game->gpm = 600;
        wallet.Coin().Set(0);
    }
    // Asks for a rewarded ad. The answer is empty until the flow is over.
    std::optional<bool> Ask(std::string_view placement) {
        auto answer = std::make_shared<std::optional<bool>>();
        scope.Start([](AdsService& service, KeptText placement, auto answer) -> Flow<> {
            *answer = co_await service.ShowRewarded(placement);
        }(service, placement, answer));
        answers.push_back(answer);
        return *answer;
    }

    Loop loop;
    SmallLevel small;
    LevelWithoutWindow& level = small.Load();
    GameStateDataLayer& game = level.Get<GameStateDataLayer>();
    WalletService& wallet = level.Get<WalletService>();
    ShownAds ads;
    SkipTicketFeature tickets{wallet, small.config, level.Get<RuntimeVariables>()};
    AdsService service{{ads, wallet, game, level.Get<GpmService>(), tickets, level.Get<Signals>(), small.config,
                        level.Get<SaveService>(), level.Get<RuntimeVariables>()}};
    Scope scope;
    std::vector<std::shared_ptr<std::optional<bool>>> answers;
};

TEST_F(AdsTest, WatchedAdsGiveTheRewardAndSomeIncome) {
    EXPECT_EQ(Ask("chest"), std::nullopt);
    EXPECT_EQ(Ask("boost"), false) << "one at a time";
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(*answers[0], true);
    EXPECT_EQ(wallet.Coin().Count(), 350);
    EXPECT_EQ(game->totalAdWatched, 1);

    Ask("chest");
    ads.OnRewardedStateClose.Raise(false);
    EXPECT_EQ(*answers[2], false);
    ads.isAvailable = false;
    EXPECT_EQ(Ask("chest"), false);
    EXPECT_EQ(wallet.Coin().Count(), 350);
    EXPECT_EQ(game->totalAdWatched, 1);
    EXPECT_EQ(ads.shown.size(), 2u);
}

TEST_F(AdsTest, ATicketStandsForAnAd) {
    wallet.Accrue(PriceAward{Constants::UserResource::SKIP_TICKET, 1}, "shop");
    ads.isAvailable = false;
    EXPECT_FALSE(service.IsRewardedAvailable("chest")) << "the feature is off";
    tickets.Initialize();
    small.config.isSkipTicketEnable = 0;
    EXPECT_EQ(tickets.WatchSign(), "<sprite name=ads>");
    small.config.isSkipTicketEnable = 1;
    EXPECT_EQ(tickets.WatchSign(), "<sprite name=skipTicket>");
    level.Get<RuntimeVariables>().isSkipTicketDebugEnabled = true;
    EXPECT_EQ(tickets.WatchSign(), "<sprite name=skipTicket><space=5><sup>1</sup>");
    EXPECT_TRUE(service.IsRewardedAvailable("chest"));
    EXPECT_EQ(Ask("chest"), true);
    EXPECT_FALSE(service.IsRewardedAvailable("chest"));
    EXPECT_TRUE(ads.shown.empty());
    EXPECT_EQ(game->totalAdWatched, 1);
}

TEST_F(AdsTest, ADebugBuildCountsTheAdsThatItGrants) {
    level.Get<RuntimeVariables>().isDebugBuild = true;
    int told = 0;
    const auto listening = game.TotalRewardsAdChanged.Connect([&] { ++told; });
    EXPECT_EQ(Ask("chest"), true);
    scope.Start([](AdsService& service) -> Flow<> { co_await service.ShowInterstitial("tile"); }(service));
    EXPECT_TRUE(ads.shown.empty());
    EXPECT_EQ(std::tuple(game->totalAdWatched, game->rewardedOnLevelCount, game->interOnLevelCount, told),
              std::tuple(1, 1, 1, 1));
    EXPECT_EQ(wallet.Coin().Count(), 0) << "only real ads pay";
}

TEST_F(AdsTest, WhoBoughtThemAwayGetsNoInterstitials) {
    auto watching =
        scope.Start([](AdsService& service) -> Flow<> { co_await service.ShowInterstitial("tile"); }(service));
    EXPECT_FALSE(watching.IsOver());
    ads.OnInterstitialClose.Raise();
    EXPECT_TRUE(watching.IsOver());
    EXPECT_EQ(wallet.Coin().Count(), 100);
    EXPECT_EQ(game->interOnLevelCount, 1);
    game.SetNoAds(true);
    EXPECT_FALSE(ads.IsInterstitialEnable);
}

TEST_F(AdsTest, NewPlayersSeeNoneBeforeTheyHaveSomeLand) {
    auto& map = level.GetMap();
    for (auto& tile : map.Tiles()) map.SetOpen(tile.hex, tile.hex.Length() <= 1);
    service.StartOnMap(map, MainMapRules(), level.Get<TryUnlockSectorCommand>());
    for (Hex hex : Hex::Ring({}, 2)) {
        EXPECT_EQ(ads.IsInterstitialEnable, map.OpenCount() >= 16) << map.OpenCount();
        level.Get<OpenHexCommand>().OpenHexForFree(hex);
    }
    EXPECT_TRUE(ads.IsInterstitialEnable);
    EXPECT_FALSE(game->isAdsDisableOnStarted);
}

TEST_F(AdsTest, AdsFollowWhatThePlayerDoesOnTheMap) {
    game->isAdsDisableOnStarted = false;
    auto& sectors = level.Get<TryUnlockSectorCommand>();
    service.StartOnMap(level.GetMap(), MainMapRules(), sectors);
    int unlocked = 0;
    auto hearing = sectors.OnSectorUnlocked.Connect([&] { ++unlocked; });

    level.GetMap().SetOpen({}, false);
    level.Get<OpenHexCommand>().OpenHexForFree({});
    ads.OnInterstitialClose.Raise();
    level.Get<Signals>().Get<MapOpenTileSignal>().Raise({.hex = {}, .price = {}, .previousOwner = "bot_1"});
    ASSERT_EQ(sectors.TryUnlockSector(2, UnlockMode::Force), Refusal::None);
    EXPECT_EQ(unlocked, 0) << "features hear of the sector after the ad";
    ads.OnInterstitialClose.Raise();
    EXPECT_EQ(unlocked, 1);
    level.Get<Signals>().Get<UpgradeBuildingSignal>().Raise({level.Get<Buildings>().All().front(), {}, true});
    EXPECT_THAT(ads.shown, testing::ElementsAre("ad_interstitial_tile_open", "ad_interstitial_region_open",
                                                "ad_interstitial_house_upgrade"));
}

}  // namespace
}  // namespace mapwright
