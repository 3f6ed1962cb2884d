#include "features/offers/OfferedGame.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/economy/AdsService.h"
#include "world/economy/Buildings.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/map/MapSectors.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class OfferTriggers : public OfferedGame {
protected:
    OfferTriggers() { config.offerDelaySeconds = 0; }

    void SellTheStarterPackAtEachStart() {
        config.offersData = R"({"offer": [{"offerId": "mapwright_offer_start_skip_ticket", "offerBuyType": "InStore",
            "offerType": "StarterPack", "offerDurationSeconds": 7200,
            "resources": [{"resourcesId": "currency_skip_ticket", "count": 5}],
            "offerTriggersInfo": [{"type": "AfterGuideTrigger", "parameter": ["SkipTicketGuide"]},
                                  {"type": "GameStartTrigger"}]}]})";
    }

    // Returns the offers that have started since the last call, and stops those that have a clock.
    Names TakeStartedOffers() {
        Run(0.1f);
        const auto started = Live();
        for (auto& offer : std::vector(Offers().SavedOffersBetweenSession()))
            if (offer->clock) Offers().StopOffer(offer->Id());
        return started;
    }
    void Upgrade(BuildingTypes type) {
        auto* building = From(Get<Buildings>().All()).FirstOrDefault([=](auto& own) { return own.Type() == type; });
        ads.isAvailable = false;
        Raise(UpgradeBuildingSignal{*building, {}, true});
    }
    void OpenChests(const std::vector<RewardData>& loot = {}) {
        Get<RewardService>().Grant(loot, {});
        Get<RewardService>().ChestOpened.Raise(loot);
    }
    void OpenAWindow() { Do("window SettingsWindow"); }
    void CloseWindows() {
        Get<Navigator>().CloseAll();
        Run(0.1f);
    }
};

TEST_F(OfferTriggers, ACityMissingCardsAndTheGoalsBringTheirOwnOffers) {
    Start();
    Upgrade(BuildingTypes::Mine);
    Raise(NotEnoughResourceOnUpgradeSignal{IdOf("item_saw")});
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
    Upgrade(BuildingTypes::City);
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("cap"));
    Raise(NotEnoughResourceOnUpgradeSignal{IdOf("item_backpack")});
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("traveller"));
    Do("window GoalWindow");
    CloseWindows();
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("traveller"));
}

TEST_F(OfferTriggers, TheFirstFinishedRewardedAdOfALaunchBringsTickets) {
    Start();
    Raise(RewardedAdShowSignal{false});
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
    Raise(RewardedAdShowSignal{true});
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("ticket"));
    Get<GameStateDataLayer>()->isStarterPackBought = true;
    RestartScene();
    Raise(RewardedAdShowSignal{true});
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
}

TEST_F(OfferTriggers, FromTheSecondSectorOnItsGoodsBringTheirCards) {
    config.offerDelaySeconds = 300;
    Start();
    auto& forest = *From(Get<Buildings>().All()).FirstOrDefault([](auto& own) { return own.generator.has_value(); });
    const int sector = Get<Map>().Find(forest.hex)->sector;
    Get<MapSectors>().SectorUnlocked.Raise(sector);
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
    Get<MapSectors>().SectorUnlocked.Raise(sector);
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("saw"));
}

TEST_F(OfferTriggers, ChestsProposeNewItemsAndEveryFifthTheBagOnceTheirWindowsAreClosed) {
    Start();
    OpenAWindow();
    OpenChests({{IdOf("item_sheep"), 2}, {IdOf("currency_stars"), 9}, {IdOf("item_sheep"), 1}});
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
    CloseWindows();
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("sheep"));
    for (int chest = 2; chest < 5; ++chest) OpenChests({{IdOf("item_sheep"), 2}});
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
    OpenChests({{IdOf("item_saw"), 2}});
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("bag"));

    OpenAWindow();
    OpenChests({{IdOf("item_backpack"), 1}});
    Get<FinishLevelCommand>().LevelFinishing.Raise();
    CloseWindows();
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
}

TEST_F(OfferTriggers, AClosedWindowIsKnownByItsNameAndACountOfNoChestsNeverMatches) {
    config.offersData = R"({"offer": [{"offerId": "tuned", "offerBuyType": 2, "offerType": 4, "offerTriggersInfo": [
        {"type": "EveryNChestsTrigger", "parameter": [0]},
        {"type": "WindowCloseTrigger", "parameter": ["SettingsWindow"]}],
        "resources": [{"resourcesId": "currency_stars", "count": 5}]},
        {"offerId": "goals", "offerBuyType": 2, "offerType": 4, "offerTriggersInfo": [
        {"type": "WindowCloseTrigger", "parameter": ["GoalPopupProvider"]}],
        "resources": [{"resourcesId": "currency_stars", "count": 5}]}]})";
    Start();
    OpenChests();
    Do("window InventoryWindow");
    CloseWindows();
    EXPECT_THAT(TakeStartedOffers(), IsEmpty());
    OpenAWindow();
    CloseWindows();
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("tuned"));
    Do("window GoalWindow");
    CloseWindows();
    EXPECT_THAT(TakeStartedOffers(), ElementsAre("goals"));
}

TEST_F(OfferTriggers, TheLessonOfTicketsBringsTheStarterPackInSpiteOfTheDelay) {
    SellTheStarterPackAtEachStart();
    config.offerDelaySeconds = 300;
    Start();
    Offers().ForceStartDelay();
    Get<GuideStatus>().OnGuideCompleted.Raise("GoalsGuide");
    EXPECT_THAT(Live(), IsEmpty());
    Get<GuideStatus>().OnGuideCompleted.Raise("SkipTicketGuide");
    Run(1);
    EXPECT_EQ(TopWindow(), "OfferPackWindow");

    RestartScene();
    EXPECT_EQ(TopWindow(), "") << "it was shown in this launch";
    Get<RuntimeVariables>().isStarterPackShown = false;
    RestartScene();
    EXPECT_EQ(TopWindow(), "OfferPackWindow");
}

TEST_F(OfferTriggers, AGameStartsWithTheStarterPack) {
    SellTheStarterPackAtEachStart();
    Start();
    RestartScene();
    EXPECT_EQ(TopWindow(), "OfferPackWindow");
    EXPECT_THAT(InHud(), ElementsAre("ticket"));
}

TEST_F(OfferTriggers, WhoLeavesTheShippedStarterPackFindsOtherOffersLater) {
    config = KwoWrapperGameConfig::Load(Files());
    Start();
    Get<GuideStatus>().OnGuideCompleted.Raise("SoftUpgradesGuide");
    Run(1);
    EXPECT_THAT(InHud(), ElementsAre("ticket"));
    PassHours(3);
    Get<RuntimeVariables>().isStarterPackShown = false;  // as in the next launch
    RestartScene();
    EXPECT_THAT(Live(), IsEmpty());
    Upgrade(BuildingTypes::City);
    Run(1);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_THAT(InHud(), ElementsAre("cap")) << "its window comes another day";
}

TEST_F(OfferTriggers, TheFirstInterstitialOfALaunchLeadsToTheOfferWithoutAds) {
    config.offersData = R"({"offer": [{"offerId": "mapwright_offer_no_ads_skip_ticket", "offerBuyType": "InStore",
        "productOfferId": "mapwright_offer_no_ads_pack", "offerType": "NoAds",
        "resources": [{"resourcesId": "currency_crystals", "count": 500}, {"resourcesId": "currency_skip_ticket", "count": 10}],
        "offerTriggersInfo": [{"type": "InterstitialTrigger"}]}]})";
    config.offerDelaySeconds = 300;
    Start();
    Raise(InterstitialShowSignal{false});
    Get<RuntimeVariables>().isDebugBuild = true;
    Raise(InterstitialShowSignal{true});  // no ad was seen
    Get<RuntimeVariables>().isDebugBuild = false;
    Run(0.5f);
    EXPECT_FALSE(game->tester.CanSee("NoAdsHudButton"));
    OpenAWindow();
    Raise(InterstitialShowSignal{true});
    Raise(InterstitialShowSignal{true});
    CloseWindows();
    EXPECT_EQ(TopWindow(), "NoAdsWindow");
    EXPECT_FALSE(Offers().IsDelayComplete());
    CloseWindows();
    Raise(InterstitialShowSignal{true});
    Run(0.5f);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_TRUE(game->tester.CanSee("NoAdsHudButton"));
}

}  // namespace
}  // namespace mapwright
