#include "CaptureGame.h"
#include "Replaced.h"
#include "debug/AutoPlayer.h"
#include "debug/InstallDebug.h"
#include "features/capture/advisors/AdvisorAppointmentsService.h"
#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/advisors/ui/AdvisorUpgradeWindows.h"
#include "features/capture/map/CtMapBuildingInfo.h"
#include "features/hub/HubFeature.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/WindowKit.h"
#include "world/connections/DragCamera.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/ResourcePriceCalculator.h"

namespace mapwright {
namespace {

using testing::IsEmpty;
using enum ItemPayment;

constexpr std::string_view me = "Player";

class CtAdvisorsTest : public CaptureGame {
protected:
    void Tune(std::string_view from, std::string_view to) {
        config.captureTerritoriesConfigJson = Replaced(config.captureTerritoriesConfigJson, from, to);
    }
    AdvisorsFeature& Advisors() { return Get<AdvisorsFeature>(); }
    InventoryItem& Advisor(std::string_view name) {
        return *Advisors().TryGetItemByKey(IdToGuidConverter::GetGuid(fmt::format("advisor_{}", name)));
    }
    void Hire(std::string_view name, int level = 1) { Do(fmt::format("item_level advisor_{} {}", name, level)); }
    AdvisorAppointmentsService& Posts() { return Get<AdvisorAppointmentsService>(); }
    Building& Own(BuildingTypes type) {
        for (auto* building : Get<CtMapBuildingInfo>().BuildingsOf(me))
            if (building->Type() == type) return *building;
        throw std::logic_error("The player has no such building");
    }
    Building& City() { return Own(BuildingTypes::City); }
    // Gives the player a factory far along its chain.
    Building& GainFactory() {
        for (auto& building : Get<Buildings>().All())
            if (building.data->buildingChainTypes >= BuildingChainTypes::Third) {
                Get<OpenHexCommand>().Capture(building.hex, me);
                return building;
            }
        throw std::logic_error("The level has no such factory");
    }
    void OpenPopupOf(Building& building) {  // as a tap on it would
        Get<PopupsController>().ShowPopupForBuilding(building);
        tester->Run(0.5f);
    }
    int SignsOverBuildings() {
        tester->Run(0.5f);
        int count = 0;
        Get<UiHierarchyProvider>().worldCanvas.ForEach<Button>(
            [&](Button& button) { count += button.node.name == "OpenedAdvisorBuildingPointer"; });
        return count;
    }
};

}  // namespace

TEST_F(CtAdvisorsTest, WhatIsMissingForALevelCostsCrystals) {
    Tune(R"("starToCrystal": 2)", R"("starToCrystal": 0.38)");
    Tune(R"("rare": 625)", R"("rare": 25)");
    Enter();
    auto& finn = Advisor("finn");
    auto& upgrades = Advisors().Upgrades();
    Do("grant advisor_finn 1");
    EXPECT_EQ(upgrades.UpgradeInventoryItem(finn), Refusal::None);  // the first level takes no stars
    EXPECT_EQ(finn.CurrentMultiplierBonus(), 3);

    const int stars = finn.LevelUpPrice(), cards = finn.CardLevelUpPrice();
    const Amount price = static_cast<Amount>(std::ceil(0.38f * static_cast<float>(stars - 4))) + 25 * cards;
    Give("ct_currency_stars", 4);
    auto& crystals = *Get<WalletService>().TryGetStorage(Constants::UserResource::CRYSTAL);
    crystals.Set(price - 1);
    EXPECT_EQ(upgrades.UpgradeInventoryItem(finn, CrystalsForTheRest), Refusal::NotEnoughCurrency);
    EXPECT_EQ(std::pair(Owned("ct_currency_stars"), crystals.Count()), std::pair(Amount(4), price - 1));
    crystals.Set(price);
    EXPECT_EQ(upgrades.UpgradeInventoryItem(finn, CrystalsForTheRest), Refusal::None);
    EXPECT_EQ(std::pair(finn.Level(), Owned("ct_currency_stars") + crystals.Count()), std::pair(2, Amount(0)));

    Hire("finn", finn.MaxLevel());
    EXPECT_EQ(upgrades.UpgradeInventoryItem(finn, CrystalsForTheRest), Refusal::NotAvailable);
    const auto tokens = Owned("ct_currency_roulette_token");
    Do("grant advisor_finn 3");
    EXPECT_EQ(Owned("ct_currency_roulette_token"), tokens + 6);
}

TEST_F(CtAdvisorsTest, AnOfferPromisesTheLevelsOfItsOwnCards) {
    Enter();
    auto& finn = Advisor("finn");
    Do("grant advisor_finn 50");
    const auto& steps = finn.upgradeInfo.levels;
    const auto levelWith = [&](Amount cards) {
        return Advisors().Upgrades().CalculatePotentialLevel(finn, cards, 1'000'000);
    };
    EXPECT_EQ(levelWith(0), 0);
    EXPECT_EQ(levelWith(steps[0].cardCount + steps[1].cardCount), 2);
    EXPECT_EQ(levelWith(1'000'000), finn.MaxLevel());
}

TEST_F(CtAdvisorsTest, CardsWithoutAPriceAreNotGivenAway) {
    Tune(R"("rare": 625, )", "");
    Enter();
    Hire("finn");
    Give("currency_crystals", 100000);
    Log::Capture log;
    EXPECT_EQ(Advisors().Upgrades().UpgradeInventoryItem(Advisor("finn"), CrystalsForTheRest),
              Refusal::NotEnoughCurrency);
    EXPECT_TRUE(log.Contains("Rarity not find Rare"));
    EXPECT_EQ(Advisor("finn").Level(), 1);
}

TEST_F(CtAdvisorsTest, WorkAsLongAsTheirBuildingIsThePlayers) {
    Enter();
    Hire("finn", 2);
    Hire("patrick");
    auto& city = City();
    auto& mine = Own(BuildingTypes::Mine);
    const auto worth = [&] {
        return Get<ResourcePriceCalculator>().CalculateAmount(mine.data->producedResource, {mine.id, 1000}, city, 1);
    };
    const auto plain = worth();
    Posts().Appoint(city.id, Advisor("finn").Key());
    EXPECT_EQ(worth(), RoundHalfEven(static_cast<float>(plain) * Advisor("finn").CurrentMultiplierBonus()));

    Get<OpenHexCommand>().Capture(city.hex, "bot_1");
    EXPECT_TRUE(Posts().Knows(city.id) && !Posts().PlaceOf(Advisor("finn").Key()));
    Get<OpenHexCommand>().Capture(city.hex, me);
    Posts().Appoint(city.id, Advisor("finn").Key());
    GoTo(Constants::Scene::GAMEPLAY);
    Enter();
    EXPECT_EQ(Posts().AdvisorAt(City().id), Advisor("finn").Key());

    // Appointments end at buildings that were lost while the game was closed, and on another level.
    Record().run.advisorAppointmentData.AdvisorDictionary = {
        {MakeBuildingId({0, 0}, "nothing"), Advisor("finn").Key()}};
    for (auto& building : Get<Buildings>().All())
        if (!Get<MapRules>().IsOwnedByPlayer(Get<Map>().At(building.hex)))
            Posts().Appoint(building.id, Advisor("patrick").Key());
    {
        Log::Capture log;
        Posts().Initialize();
        EXPECT_TRUE(log.Contains("a building that the level lacks"));
    }
    EXPECT_THAT(Posts().All(), IsEmpty());
    Posts().Appoint(City().id, Advisor("finn").Key());
    Record().run.advisorAppointmentData.LevelName = "CT Level 99";
    Posts().Initialize();
    EXPECT_THAT(Posts().All(), IsEmpty());
}

TEST_F(CtAdvisorsTest, CardsFromTheMainMapAreTheirsWhileTheRunLasts) {
    Launch();
    Do("grant advisor_finn 2");
    EXPECT_EQ(Get<InventoryRepository>().TryGetItemByKey(IdToGuidConverter::GetGuid("advisor_finn"))->cards.Count(), 2);
    EXPECT_FALSE(Get<InventoryRepository>().CanItemBeUpgraded(IdToGuidConverter::GetGuid("advisor_finn")));
    Enter();
    EXPECT_EQ(Advisor("finn").cards.Count(), 2);
    Do("upgrade_item advisor_finn");
    GoTo(Constants::Scene::GAMEPLAY);
    ComeBackAfter(3 * day);  // the run has ended
    EXPECT_EQ(Get<InventoryRepository>().TryGetFeature(IdToGuidConverter::GetGuid("advisor_finn")), nullptr);
    SkipTime(day);
    tester->Run(2);
    Enter();
    EXPECT_EQ(std::pair(Advisor("finn").Level(), Advisor("finn").cards.Count()), std::pair(0, Amount(0)));
}

TEST_F(CtAdvisorsTest, AreRaisedFromTheirButtonOnTheMap) {
    Enter();
    EXPECT_FALSE(Sees("AdvisorsButton/Badge"));
    Do("grant advisor_finn 1 advisor_sara 1");
    tester->Run(0.5f);
    EXPECT_TRUE(Sees("AdvisorsButton/Badge"));
    Tap("AdvisorsButton");
    ASSERT_EQ(TopWindow(), "AdvisorWindow");
    EXPECT_TRUE(Sees("advisor_finn/New") && Sees("advisor_finn/UpArrow"));
    Tap("advisor_finn");
    ASSERT_EQ(TopWindow(), "AdvisorUpgradeWindow");
    const auto button = tester->Find("UpgradeButton").StageBounds().Center();
    tester->Tap(button);
    tester->Tap(button);  // a hasty second tap buys nothing
    tester->Run(2);
    EXPECT_EQ(Advisor("finn").Level(), 1);
    ASSERT_EQ(TopWindow(), "AdvisorUpgradeWindow");

    // What the next level needs is for sale; a legend's cards aren't.
    Give("currency_crystals", 100000);
    Tap("UpgradeButton");
    ASSERT_EQ(TopWindow(), "BuyAdvisorCardWindow");
    tester->Run(0.5f);
    Tap("Buy");
    tester->Run(2);
    EXPECT_EQ(Advisor("finn").Level(), 2);
    EXPECT_EQ(TopWindow(), "AdvisorUpgradeWindow");
    Tap("AdvisorUpgradeWindow/Close");
    EXPECT_EQ(TopWindow(), "AdvisorWindow");
}

TEST_F(CtAdvisorsTest, WhoseCardsAreNotForSaleComeFromTheRoyalMachine) {
    Enter();
    Hire("niko");
    for (auto* name : {"niko", "carol"}) {  // a legend, and an advisor who isn't owned
        Tap("AdvisorsButton");
        Tap(fmt::format("advisor_{}", name));
        Tap("UpgradeButton");
        tester->Run(0.5f);
        EXPECT_EQ(TopWindow(), "CtRoyalMachineWindow") << name;
        EXPECT_FALSE(Get<Navigator>().IsControllerActiveInHistory<AdvisorUpgradeWindow>());
        Get<Navigator>().CloseAll();
        tester->Run(1);
    }
}

TEST_F(CtAdvisorsTest, AreAppointedInThePopupOfABuilding) {
    Enter();
    Hire("finn");
    OpenPopupOf(City());
    EXPECT_TRUE(Sees("PopupAdvisorButton/Nobody") && Sees("PopupAdvisorButton/Marker"));
    Tap("PopupAdvisorButton");
    ASSERT_EQ(TopWindow(), "CtAdvisorSelectWindow");
    Tap("Advisor[1]");  // they stand in the order of the settings
    EXPECT_EQ(Posts().AdvisorAt(City().id), Advisor("finn").Key());
    Tap("Advisor[1]");
    EXPECT_TRUE(Posts().AdvisorAt(City().id).Empty());
    Tap("Advisor[0]");  // not owned
    EXPECT_TRUE(Posts().AdvisorAt(City().id).Empty());
    Tap("Advisor[1]");
    Tap("CtAdvisorSelectWindow/Close");
    OpenPopupOf(City());
    EXPECT_EQ(TextOf("PopupAdvisorButton/Bonus"), "<sprite name=ct_coin>  x3");
    Tap("AdvisorsButton");
    EXPECT_TRUE(Sees("advisor_finn/Workplace"));
    Get<Navigator>().CloseAll();
    tester->Run(1);

    // A factory takes an advisor once the village is open. One who works elsewhere moves only after a question.
    auto& factory = GainFactory();
    OpenPopupOf(factory);
    EXPECT_FALSE(Sees("PopupAdvisorButton"));
    Get<PopupsController>().CloseAll();
    Get<HubFeature>().Initialize();
    OpenPopupOf(factory);
    Tap("PopupAdvisorButton");
    for (auto [button, place] : {std::pair{"Cancel", City().id}, {"Confirm", factory.id}}) {
        Tap("Advisor[1]");
        ASSERT_EQ(TopWindow(), "AdvisorSelectConfirmationWindow");
        EXPECT_EQ(TextOf("AdvisorSelectConfirmationWindow/Advisor/Bonus"), "<sprite name=ct_coin>x3");
        Tap(fmt::format("AdvisorSelectConfirmationWindow/{}", button));
        EXPECT_EQ(Posts().PlaceOf(Advisor("finn").Key()), place);
    }
    EXPECT_EQ(TopWindow(), "");

    // If a lesson holds the question back until the window has closed, it isn't asked any more.
    OpenPopupOf(City());
    Tap("PopupAdvisorButton");
    auto lesson = Get<Navigator>().Lock();
    Tap("Advisor[1]");
    Tap("CtAdvisorSelectWindow/Close");
    lesson.reset();
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(CtAdvisorsTest, SignsOverBuildingsFollowTheirOwner) {
    Enter();
    auto& hexes = Get<OpenHexCommand>();
    auto& city = City();
    EXPECT_EQ(SignsOverBuildings(), 1);
    auto& factory = GainFactory();
    EXPECT_EQ(SignsOverBuildings(), 1);
    Get<HubFeature>().Initialize();
    EXPECT_EQ(SignsOverBuildings(), 2);
    hexes.Capture(factory.hex, "bot_1");
    EXPECT_EQ(SignsOverBuildings(), 1);
    hexes.Capture(city.hex, "bot_1");
    EXPECT_EQ(SignsOverBuildings(), 0);
    hexes.Capture(city.hex, me);
    EXPECT_EQ(SignsOverBuildings(), 1);
    Get<DragCamera>().MoveCameraToHex(city.hex);
    Get<DragCamera>().SetCameraSize(6);  // so near that signs would fade on the main map
    tester->Run(0.5f);
    Tap("OpenedAdvisorBuildingPointer");
    EXPECT_TRUE(Sees("PopupAdvisorButton"));
}

TEST_F(CtAdvisorsTest, NobodyIsSentToABuildingThatARivalHasJustTaken) {
    Enter();
    Hire("finn");
    OpenPopupOf(City());
    Tap("PopupAdvisorButton");
    ASSERT_EQ(TopWindow(), "CtAdvisorSelectWindow");
    Get<OpenHexCommand>().Capture(City().hex, "bot_1");
    Tap("Advisor[1]");
    EXPECT_FALSE(Posts().PlaceOf(Advisor("finn").Key()));
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(CtAdvisorsTest, TheAutomaticPlayerEmploysThem) {
    Enter();
    Do("grant advisor_finn 1");
    AutoPlayer(application->scenes.Active()->container, [this](double seconds) {
        tester->Run(static_cast<float>(seconds));
    }).Compete(10);
    EXPECT_EQ(Posts().PlaceOf(Advisor("finn").Key()), City().id);
}

// --- Lessons

class CtAdvisorLessons : public CtAdvisorsTest {
protected:
    void Teach(std::string_view lesson) {
        guides = OnlyGuides({lesson});
        modules = DebugModules();
        Enter();
    }
    // Follows the lesson to its end, and returns its steps as analytics heard of them.
    std::string Follow() {
        tester->Run(2);
        told.Take();
        Do("follow_guide");
        std::string steps;
        for (auto& line : told.Take())
            if (line.starts_with("trackTutorialStep")) steps += line.substr(line.rfind(' '));
        return steps;
    }
    // Prepares the lesson about factories: the player has a factory, and one of the two advisors that it waits for.
    Building& TeachFactories() {
        config.hubConfigJson =
            Replaced(config.hubConfigJson, R"("CountSectorToActivate": 7)", R"("CountSectorToActivate": 0)");
        Teach("CtAdvisorBuildingAppointmentGuide");
        auto& factory = GainFactory();
        Hire("finn");
        return factory;
    }
    void HireSecond() {
        Do("grant advisor_patrick 1");
        Do("upgrade_item advisor_patrick");
    }
};

TEST_F(CtAdvisorLessons, LeadFromAFirstCardToAnOwnedAdvisor) {
    Teach("CtAdvisorGuide");
    tester->Run(2);
    EXPECT_EQ(State("guide")["name"].AsText().value_or(""), "");
    Do("grant advisor_finn 1");
    EXPECT_EQ(Follow(), " 1 2 3");
    EXPECT_EQ(Advisor("finn").Level(), 1);
    EXPECT_EQ(TopWindow(), "AdvisorUpgradeWindow");
}

TEST_F(CtAdvisorLessons, LeadToTheCityAndItsAdvisor) {
    Teach("CtAppointAdvisorGuide");
    Hire("finn");
    EXPECT_EQ(Follow(), " 1 2 3");
    EXPECT_EQ(Posts().AdvisorAt(City().id), Advisor("finn").Key());
    EXPECT_TRUE(Get<DragCamera>().IsCameraMoveAvailable());
}

TEST_F(CtAdvisorLessons, LeadToAFactoryOnceTwoAreOwned) {
    auto& factory = TeachFactories();
    HireSecond();
    EXPECT_EQ(Follow(), " 1 2 3");
    EXPECT_FALSE(Posts().AdvisorAt(factory.id).Empty());
    EXPECT_EQ(TopWindow(), "CtAdvisorSelectWindow");
}

TEST_F(CtAdvisorLessons, LetGoOfWhoseFactoryARivalTakes) {
    auto& factory = TeachFactories();
    HireSecond();
    tester->Run(5);
    ASSERT_EQ(State("guide")["name"], Json("CtAdvisorBuildingAppointmentGuide"));
    Log::Capture log;
    Get<OpenHexCommand>().Capture(factory.hex, "bot_1");
    tester->Run(5);
    EXPECT_EQ(log.Take().size(), 1u);
    EXPECT_EQ(State("guide")["name"].AsText().value_or(""), "");
    EXPECT_FALSE(Get<GuideStatus>().IsGuideComplete("CtAdvisorBuildingAppointmentGuide")) << "it comes again";
}

TEST_F(CtAdvisorLessons, ComeAgainIfARivalTakesTheFactoryBehindTheWindow) {
    auto& factory = TeachFactories();
    HireSecond();
    tester->Run(5);
    Do("follow_hand 2");
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "CtAdvisorSelectWindow");
    Get<OpenHexCommand>().Capture(factory.hex, "bot_1");
    Do("follow_hand 1");
    tester->Run(2);
    EXPECT_EQ(State("guide")["name"].AsText().value_or(""), "");
    EXPECT_FALSE(Get<GuideStatus>().IsGuideComplete("CtAdvisorBuildingAppointmentGuide"));
}

TEST_F(CtAdvisorLessons, AreSkippedByWhoHasAnAdvisorInAFactoryAlready) {
    auto& factory = TeachFactories();
    Do(fmt::format("appoint advisor_finn {} {}", factory.hex.q, factory.hex.r));
    int started = 0, skipped = 0;
    auto& guides = Get<GuideStatus>();
    const Connection starts = guides.OnGuideStarted.Connect([&] { ++started; }),
                     skips = guides.OnGuideSkipped.Connect([&] { ++skipped; });
    HireSecond();
    EXPECT_EQ(started, 0);
    EXPECT_EQ(skipped, 1);
    EXPECT_TRUE(guides.IsGuideComplete("CtAdvisorBuildingAppointmentGuide"));
}

}  // namespace mapwright
