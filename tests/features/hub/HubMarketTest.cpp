#include "HubGame.h"
#include "Replaced.h"
#include "engine/data/Localization.h"
#include "engine/widgets/Visuals.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/ui/HubNotificationService.h"
#include "features/hub/ui/HubOfferController.h"
#include "features/offers/controller/OfferController.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "shell/ui/LeftHudController.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

class HubMarketTest : public HubGame {
protected:
    void OpenMarket() {
        OpenVillage();
        RaiseTownHall(2);
        Do("grant currency_crystals 20000");
        Enter("Market");
        ASSERT_EQ(TopWindow(), "HubMarketWindow");
    }
    const HubOfferInfo& PackOffer() {
        return *Get<HubOfferController>().Config().TryGetOfferInfo("mapwright_offer_hub_legendary_summoning_crystal");
    }
};

TEST_F(HubMarketTest, SalePricesAreRoundedInSinglePrecision) {
    const std::tuple<int, float, int, int> rows[] = {{50, 0.1f, 45, 10}, {1000, 0.1f, 900, 10}, {2400, 0.2f, 1920, 20},
                                                     {5, 0.5f, 2, 50},   {7, 0.5f, 4, 50},      {45, 0.1f, 40, 10},
                                                     {15, 0.3f, 10, 30}, {100, 0.53f, 47, 52},  {100, 0.59f, 41, 58}};
    for (auto [full, sale, price, percent] : rows) {
        const HubMarkerOffer offer{.salePercent = sale, .price = {{}, full}};
        EXPECT_EQ(offer.PriceWithSale().amount, price) << full;
        EXPECT_EQ(offer.NormalizedSalePercent(), percent) << sale;
    }
}

TEST_F(HubMarketTest, AllThatIsEverOnSaleHasAName) {
    OpenVillage();
    for (auto& set : Buildings().market.market.hubMarketOffers)
        for (auto& offer : set) {
            const auto key = Get<RewardService>().GetRewardNameKey(offer.guid);
            EXPECT_NE(Localized(key), key) << IdToGuidConverter::GetId(offer.guid);
        }
}

TEST_F(HubMarketTest, EntriesThatThisVersionCantUseCostOnlyThemselvesAndAreNamed) {
    const auto tune = [this](std::string_view from, std::string_view to) {
        config.hubConfigJson = Replaced(config.hubConfigJson, from, to);
    };
    tune(R"("CountSectorToActivate": 7)", R"("CountSectorToActivate": 2)");
    tune(R"({"id": "advisor_monk", "levels")", R"({"id": "advisor_of_tomorrow", "levels")");
    tune(R"("guid": "currency_hammer")", R"("guid": "currency_of_tomorrow")");
    tune(R"("salePercent": 0.1)", R"("salePercent": 1)");
    tune(R"("offerDurationSeconds": 172800)", R"("offerDurationSeconds": 0)");
    Log::Capture log;
    OpenMarket();
    EXPECT_EQ(Get<HubConfigProvider>()->CountSectorToActivate, 2);
    for (auto* named : {"advisor_of_tomorrow", "currency_of_tomorrow",
                        "mapwright_offer_hub_legendary_summoning_crystal", "advisor_monk"})
        EXPECT_TRUE(log.Contains(named)) << named;

    const auto monk = IdToGuidConverter::GetGuid("advisor_monk");
    for (auto& set : Buildings().market.market.hubMarketOffers)
        EXPECT_EQ(std::ranges::count(set, monk, &HubMarkerOffer::guid), 0) << "who can't come isn't sold";
    EXPECT_EQ(std::ranges::count(Buildings().shrine.shrine.hubAdvisorsDropSequence, monk, &RewardData::Guid), 0);
    EXPECT_EQ(TextOf("Offer[0]/Price"), "Free");
    Tap("Offer[0]");
    EXPECT_EQ(Owned("mapwright_coin_pack1"), 1) << "a gift";
    EXPECT_EQ(Owned("currency_crystals"), 20000);
}

TEST_F(HubMarketTest, AnOfferIsSoldUpToItsLimitAndTheNextDayBringsAnotherSet) {
    OpenMarket();
    EXPECT_EQ(TextOf("Offer[0]/Limit"), "3 of 3 left");
    EXPECT_NE(TextOf("Bonus/Now"), TextOf("Bonus/Then"));
    told.Take();
    for (int tap = 0; tap < 5; ++tap) {
        Tap("Offer[0]");
        if (TopWindow() != "HubMarketWindow") Get<Navigator>().Back();
        tester->Run(2);
    }
    EXPECT_THAT(TakeAnalytics("hub_market_purchase"),
                ElementsAre(StartsWith("hub_market_purchase 1 0 "), testing::HasSubstr(R"("limit":"2/3")"),
                            testing::HasSubstr(R"("limit":"3/3")")));
    EXPECT_EQ(Owned("currency_crystals"), 20000 - 3 * 45);
    EXPECT_EQ(TextOf("Offer[0]/Blocked"), "Sold out");
    Tap("Offer[4]");
    EXPECT_EQ(Owned("currency_crystals"), 20000 - 3 * 45) << "the market is too low for that";

    const auto first = Get<HubMarket>().Offers().front().guid;
    Kill();
    MoveClocks(3 * day);
    Launch();
    CloseWindows();
    Enter("Market");
    EXPECT_NE(Get<HubMarket>().Offers().front().guid, first);
    EXPECT_EQ(Get<HubMarket>().Offers().front().amount, 100) << "three days away are one new set";
    EXPECT_FALSE(Sees("Offer[0]/Blocked"));
}

TEST_F(HubMarketTest, ANewDayBeginsBeforeThePlayersEyes) {
    OpenMarket();
    Tap("Offer[1]");
    EXPECT_EQ(TextOf("Offer[1]/Limit"), "1 of 2 left");
    const auto crystals = Owned("currency_crystals");
    SkipTime(14 * hour + 5);
    Get<Loop>().RunUntil([&] { return TextOf("Offer[1]/Limit") == "3 of 3 left"; });
    Tap("Offer[2]");
    EXPECT_EQ(Owned("currency_crystals"), crystals) << "the tap was meant for what stood there yesterday";
    tester->Run(1);
    Tap("Offer[2]");
    EXPECT_LT(Owned("currency_crystals"), crystals);
}

TEST_F(HubMarketTest, MarkersGoWithALookAndComeWithNews) {
    OpenVillage();
    RaiseTownHall(2);
    tester->Run(1);
    auto& news = Get<HubNotificationService>();
    auto& market = Buildings().market;
    EXPECT_TRUE(news.IsBuildingNotificatorActive(market));
    Enter("Market");
    tester->Run(0.2f);
    EXPECT_FALSE(news.IsBuildingNotificatorActive(market));
    SkipTime(14 * hour + 5);
    tester->Run(2);
    EXPECT_TRUE(news.IsBuildingNotificatorActive(market));
    Do("grant summoning_crystal 1");
    tester->Run(0.2f);
    EXPECT_TRUE(news.IsBuildingNotificatorActive(Buildings().shrine));
    EXPECT_TRUE(news.IsBuildingNotificatorVisible());
}

TEST_F(HubMarketTest, AnOfferKeepsItsContentsOverARestartAndIsTakenOnce) {
    OpenVillage();
    auto& offers = Get<HubOfferController>();
    offers.TryCreateOffer(PackOffer(), OfferShowing::AlsoWindow);
    tester->Run(4);
    ASSERT_EQ(TopWindow(), "HubOfferPackWindow");
    Tap("HubOfferWindow/Close");
    Get<AlarmOfflineClockManager>().StopOfflineClock(PackOffer().offerInfo.offerId);  // its saved clock may be lost
    ComeBackAfter(hour);
    CloseWindows();
    ASSERT_TRUE(Get<HubOfferController>().IsRunning(PackOffer().offerInfo.offerId));
    EXPECT_NEAR(Get<HubOfferController>().ClockOf(PackOffer().offerInfo.offerId)->SecondsLeft(), 47 * hour, 60);
    tester->Tap(Get<LeftHudController>().FindItem(PackOffer().offerInfo.offerId)->StagePoint());
    tester->Run(3);
    const auto before = Owned("summoning_crystal");
    bool isOnSale = true;
    auto* crystals = Get<WalletService>().TryGetStorage(Constants::UserResource::Hub::SUMMONING_CRYSTAL);
    const auto granted = crystals->AddedOrRemoved.Connect(
        [&] { isOnSale = Get<HubOfferController>().IsRunning(PackOffer().offerInfo.offerId); });
    tester->Tap("HubOfferWindow/Buy");
    EXPECT_FALSE(isOnSale) << "no save may hold both the crystals and their offer";
    EXPECT_EQ(Owned("summoning_crystal"), before + 15);
    Kill();
    Launch();
    EXPECT_EQ(Owned("summoning_crystal"), before + 15);
    EXPECT_FALSE(Get<HubOfferController>().IsRunning(PackOffer().offerInfo.offerId));
}

TEST_F(HubMarketTest, AnOfferWithAPriceIsRefusedWithoutItAndPaidOnce) {
    config.hubConfigJson = Replaced(config.hubConfigJson, "InStore", "InGame");
    config.inGameInAppInfoJson =
        Replaced(config.inGameInAppInfoJson, "[", R"([{"productId": "mapwright_offer_hub_legendary_summoning_crystal",
        "offlinePriceString": {"currency": "currency_crystals", "amount": 900}},)");
    OpenVillage();
    const auto before = Owned("summoning_crystal");
    Do(fmt::format("grant currency_crystals {}", 899 - Owned("currency_crystals")));
    Get<HubOfferController>().TryCreateOffer(PackOffer(), OfferShowing::AlsoWindow);
    tester->Run(4);
    Tap("HubOfferWindow/Buy");
    EXPECT_EQ(TopWindow(), "HubOfferPackWindow");
    EXPECT_EQ(Owned("currency_crystals"), 899);
    EXPECT_EQ(Owned("summoning_crystal"), before);

    Do("grant currency_crystals 1000");
    tester->Run(1);
    DoubleTap("HubOfferWindow/Buy");
    tester->Run(1);
    Kill();
    Launch();
    EXPECT_EQ(Owned("currency_crystals"), 999);
    EXPECT_EQ(Owned("summoning_crystal"), before + 15);
}

TEST_F(HubMarketTest, OffersOfTheVillageAndOfTheShopLeaveEachOtherTheirTime) {
    config.countOffersInMainScreen = 1;
    config.offerDelaySeconds = 0;
    OpenVillage();
    auto present = [this](std::string_view command) {
        Do(command);
        tester->Run(4);
        CloseWindows();
    };
    auto areLive = [this] {
        auto& offers = Get<OfferController>();
        return offers.FindSavedOffer("mapwright_offer_rare_universal_saw") &&
               offers.FindSavedOffer("mapwright_offer_rare_universal_fish") &&
               Get<HubOfferController>().IsRunning(PackOffer().offerInfo.offerId);
    };
    present("offer universal_saw");
    present("hub_offer summoning_crystal");
    present("offer universal_fish");
    EXPECT_TRUE(areLive());
    ComeBackAfter(hour);
    CloseWindows();
    EXPECT_TRUE(areLive());

    auto hasButton = [this](auto offerId) { return Get<LeftHudController>().FindItem(offerId) != nullptr; };
    EXPECT_FALSE(hasButton("mapwright_offer_rare_universal_fish"));
    Get<OfferController>().StopOffer(PackOffer().offerInfo.offerId);
    EXPECT_TRUE(hasButton("mapwright_offer_rare_universal_fish")) << "there is room for it again";
}

TEST_F(HubMarketTest, NobodyIsOfferedCardsOfAnAdvisorWhoCantRise) {
    config.offerDelaySeconds = 0;
    OpenVillage();
    auto appointAndLeave = [this] {
        auto& advisors = Get<HubAdvisorFeature>();
        advisors.MinistryAdvisorAppointmentService.Appointed.Raise("axe_ministry",
                                                                   IdToGuidConverter::GetGuid("advisor_king"));
        Tap("HubHudButton");
        Tap("HubWindow/Close");
        tester->Run(2);
        return TopWindow();
    };
    auto& king = *Get<InventoryRepository>().TryGetItemByKey(IdToGuidConverter::GetGuid("advisor_king"));
    while (!king.IsMaxLevel()) king.LevelUp();
    EXPECT_EQ(appointAndLeave(), "");
}

TEST_F(HubMarketTest, PlayersWhoLeaveTheVillageAreOfferedMoreOfWhatTheyDidThere) {
    config.offerDelaySeconds = 20;
    OpenVillage();
    auto leave = [this] {
        Tap("HubHudButton");
        Tap("HubWindow/Close");
        tester->Run(2);
        return TopWindow();
    };
    auto isOffered = [this](std::string_view end) {
        return Get<HubOfferController>().IsRunning(fmt::format("mapwright_offer_hub_{}", end));
    };
    EXPECT_EQ(leave(), "");
    Do("grant summoning_crystal 1");
    Do("summon 1");
    EXPECT_EQ(leave(), "HubOfferPackWindow");
    Tap("HubOfferWindow/Close");
    Do("grant advisor_king 1");
    EXPECT_EQ(leave(), "") << "a pause has begun, and what happens in it is forgotten";
    tester->Run(20);
    EXPECT_EQ(leave(), "");
    for (auto* advisor : {"dealer", "scientist", "spartan"}) Do(fmt::format("grant advisor_{} 1", advisor));
    EXPECT_EQ(leave(), "HubAdvisorOfferWindow");
    EXPECT_TRUE(isOffered("epic_advisor_scientist")) << "the rarest of them";
    EXPECT_FALSE(isOffered("rare_advisor_dealer"));
}

TEST_F(HubMarketTest, AnAdvisorsOfferPaysForHisNextLevel) {
    OpenVillage();
    auto* offer = Get<HubOfferController>().Config().TryGetOfferInfo("mapwright_offer_hub_uncommon_advisor_monk");
    auto rewards = [&] { return Get<HubOfferController>().GetOfferRewards(offer->offerInfo.offerId); };
    const auto elixir = IdToGuidConverter::GetGuid("currency_elixir");
    EXPECT_THAT(rewards(), ElementsAre(RewardData{offer->Advisor(), 5}, RewardData{elixir, 15}));
    auto& monk = *Get<InventoryRepository>().TryGetItemByKey(offer->Advisor());
    while (monk.Level() < 30) monk.LevelUp();
    EXPECT_THAT(rewards(), ElementsAre(RewardData{offer->Advisor(), monk.CardLevelUpPrice()},
                                       RewardData{elixir, monk.LevelUpPrice()}));
}

}  // namespace
}  // namespace mapwright
