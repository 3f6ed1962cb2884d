#include "Replaced.h"
#include "features/hub/advisors/HubAdvisorSummonController.h"
#include "features/hub/advisors/HubMinistryService.h"
#include "features/hub/ui/HubNotificationService.h"
#include "features/rewards/RewardedGame.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/ids/GuideNames.h"
#include "services/persistence/SaveService.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/ResourcePriceCalculator.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The village is open from the start.
class AdvisorsTest : public RewardedGame {
protected:
    AdvisorsTest() { Tune(R"("CountSectorToActivate": 7)", R"("CountSectorToActivate": 0)"); }

    void Tune(std::string_view from, std::string_view to) {
        config.hubConfigJson = Replaced(config.hubConfigJson, from, to);
    }
    void Start(const Module& more = {}) {
        RewardedGame::Start(more);
        Wait(1);
    }
    void Wait(float seconds) { game->tester.Run(seconds); }
    void Tap(std::string_view name, float thenWait = 0.8f) {
        game->tester.Tap(name);
        Wait(thenWait);
    }
    // As a tap on it would.
    void OpenPopupOf(const Building& building) {
        Get<PopupsController>().ShowPopupForBuilding(const_cast<Building&>(building));
        Wait(0.5f);
    }
    const Building& City() {
        return *From(Get<Buildings>().All()).FirstOrDefault([](auto& building) {
            return building.Type() == BuildingTypes::City;
        });
    }

    HubAdvisorFeature& Advisors() { return Get<HubAdvisorFeature>(); }
    InventoryItem& Advisor(const std::string& name) { return *Advisors().TryGetItemByKey(IdOf("advisor_" + name)); }
    // Gives the player this advisor, at this level.
    void Hire(const std::string& name, int level = 1) { Run(fmt::format("item_level advisor_{} {}", name, level)); }
    std::vector<RewardData> Summon(int count) {
        Purse("summoning_crystal").Set(count);
        std::vector<RewardData> drops;
        for (int tens = 0; tens < count / 10; ++tens)
            EXPECT_EQ(Get<HubAdvisorSummonController>().TrySummon(SummonButton::X10, drops), Refusal::None);
        return drops;
    }
};

// --- Rules

TEST_F(AdvisorsTest, AnAdvisorHasOneWorkplaceAndAWorkplaceOneAdvisor) {
    Start();
    const ResourceId ann = "ann", bob = "bob";
    std::map<std::string, ResourceId> record;
    AdvisorAppointments<std::string> posts(record, Get<SaveService>(), LeftPlaces::AreRemembered);
    std::vector<std::string> told;
    const auto listening = posts.Appointed.Connect(
        [&](const std::string& place, ResourceId advisor) { told.push_back(fmt::format("{} {}", place, advisor)); });
    posts.Appoint("1", ann);
    posts.Appoint("2", ann);
    EXPECT_EQ(record, (std::map<std::string, ResourceId>{{"2", ann}}));
    posts.Appoint("2", bob);
    EXPECT_EQ(posts.PlaceOf(ann), std::nullopt);
    posts.Appoint("2", {});
    EXPECT_TRUE(posts.Knows("2") && posts.AdvisorAt("2").Empty());
    EXPECT_EQ(posts.PlaceOf({}), std::nullopt);
    EXPECT_THAT(told, ElementsAre("1 ann", "2 ann", "2 bob", "2 "));

    AdvisorAppointments<std::string> ministries(record, Get<SaveService>(), LeftPlaces::AreForgotten);
    const auto silence = ministries.Appointed.Connect([] { FAIL() << "nobody was appointed"; });
    ministries.Appoint("2", {});
    EXPECT_THAT(record, IsEmpty());
}

TEST_F(AdvisorsTest, AppointedAdvisorsAndMinistriesMultiplySales) {
    Start();
    const auto& city = City();
    const auto* forest =
        From(Get<Buildings>().All()).FirstOrDefault([](auto& building) { return building.data->title == "forest"; });
    ASSERT_TRUE(forest);
    const auto worth = [&] {
        return Get<ResourcePriceCalculator>().CalculateAmount(forest->data->producedResource, {forest->id, 1000}, city,
                                                              1);
    };
    const auto plain = worth();
    Hire("king", 2);
    Hire("monk", 25);
    Advisors().MapAdvisorAppointmentService.Appoint(city.id, Advisor("monk").Key());
    EXPECT_EQ(worth(), RoundHalfEven(static_cast<float>(plain) * 6.1f));
    Advisors().MapAdvisorAppointmentService.Appoint(city.id, {});

    // In the ministry of their own trade, advisors have a second bonus, which multiplies the usual one.
    for (auto [ministry, factor] : {std::pair{"axe_ministry", 6.25f}, {"fire_ministry", 1.f}}) {
        Advisors().MinistryAdvisorAppointmentService.Appoint(ministry, Advisor("king").Key());
        EXPECT_EQ(worth(), RoundHalfEven(static_cast<float>(plain) * factor)) << ministry;
    }
    EXPECT_EQ(Advisors().BonusInMinistry(Advisor("king"), "fire_ministry"), 2.5f);
    EXPECT_EQ(std::pair(RoundMultiplier(1.125f), RoundMultiplier(1.375f)), std::pair(1.12f, 1.38f));
}

TEST_F(AdvisorsTest, AMissingBonusOfAMinistryCostsNoAdvisor) {
    Tune(R"("bonus": 26.0}, {"id": 50, "bonus": 27.0}])", R"("bonus": 26.0}])");
    Start();
    const auto bonusAt = [&](int level) {
        return Advisors().CalculateMinistryBonusForLevel(Advisor("empress"), level);
    };
    EXPECT_GT(bonusAt(49), bonusAt(48));
    EXPECT_EQ(bonusAt(50), bonusAt(49));
}

TEST_F(AdvisorsTest, TheAcademyCapsLevelsAndCardsOfTheGreatBecomeCrystals) {
    Start();
    auto& monk = Advisor("monk");
    auto& upgrades = Advisors().Upgrades();
    Run("grant advisor_monk 2");
    EXPECT_EQ(upgrades.UpgradeInventoryItem(monk), Refusal::None);
    EXPECT_THAT(ledger, IsEmpty()) << "to own him costs no elixir";
    Hire("monk", 3);
    Run("grant advisor_monk 50 currency_elixir 500");
    EXPECT_EQ(upgrades.UpgradeInventoryItem(monk), Refusal::NotAvailable);
    Get<HubBuildingService>().academy.CompleteUpgrade();
    EXPECT_EQ(upgrades.UpgradeInventoryItem(monk), Refusal::None);
    EXPECT_EQ(monk.Level(), 4);

    Hire("scientist", 50);
    ledger.clear();
    Run("grant advisor_scientist 3");
    EXPECT_THAT(ledger, ElementsAre("+450 currency_crystals cheat"));
}

TEST_F(AdvisorsTest, TheShrineTakesSummoningCrystalsOrElseCrystals) {
    Start();
    const struct {
        Amount summoning, crystals;
        SummonButton button;
        std::size_t count;
        std::string paid;
    } cases[] = {
        {3, 0, SummonButton::X1, 3, "-3 summoning_crystal feature_hub_advisor_summon"},
        {12, 0, SummonButton::X1, 1, "-1 summoning_crystal feature_hub_advisor_summon"},
        {12, 0, SummonButton::X10, 10, "-10 summoning_crystal feature_hub_advisor_summon"},
        {9, 3000, SummonButton::X10, 10, "-3000 currency_crystals feature_hub_advisor_summon"},
        {0, 300, SummonButton::X1, 1, "-300 currency_crystals feature_hub_advisor_summon"},
        {0, 299, SummonButton::X1, 0, ""},
    };
    for (auto& [summoning, crystals, button, count, paid] : cases) {
        Purse("summoning_crystal").Set(summoning);
        Purse("currency_crystals").Set(crystals);
        ledger.clear();
        std::vector<RewardData> drops;
        EXPECT_EQ(Get<HubAdvisorSummonController>().TrySummon(button, drops) == Refusal::None, count > 0);
        EXPECT_EQ(drops.size(), count);
        if (count > 0) EXPECT_THAT(ledger, Contains(paid));
    }
}

TEST_F(AdvisorsTest, AHigherShrineBringsAsManyRareAdvisorsAsItPromises) {
    Tune(R"("guaranteedLegendaryAdvisorOpenCount": 35)", R"("guaranteedLegendaryAdvisorOpenCount": 1000000)");
    Start();
    auto& shrine = Get<HubBuildingService>().shrine;
    for (int level : {1, 10}) {
        shrine.data.level = level;
        constexpr int count = 1500;
        const auto drops = Summon(count);
        const auto rates = shrine.GetCurrentDropRate();
        for (auto [rarity, percent] : {std::pair{Rarity::Uncommon, rates.uncommonDropRate},
                                       {Rarity::Rare, rates.rareDropRate},
                                       {Rarity::Epic, rates.epicDropRate},
                                       {Rarity::Legendary, rates.legendaryDropRate}}) {
            const auto came = std::ranges::count_if(
                drops, [&](auto& drop) { return Get<InventoryRepository>().GetRarity(drop.Guid) == rarity; });
            EXPECT_NEAR(static_cast<float>(came) * 100 / count, percent, 6) << level << " " << ToWeight(rarity);
        }
    }
}

TEST_F(AdvisorsTest, AllAdvisorsOfARarityComeInTurn) {
    Start();
    Get<HubBuildingService>().shrine.data.level = 10;
    const auto drops = Summon(700);
    std::map<Rarity, std::vector<std::ptrdiff_t>> came;
    for (auto& advisor : Advisors().Items())
        came[advisor.settings.itemRarity].push_back(std::ranges::count(drops, advisor.Key(), &RewardData::Guid));
    for (auto& [rarity, counts] : came) {
        if (rarity == Rarity::Legendary) continue;  // the guaranteed ones are drawn at random
        const auto [least, most] = std::ranges::minmax(counts);
        EXPECT_LT(most, least * 1.5) << ToWeight(rarity);
    }
}

TEST_F(AdvisorsTest, OfTheRarityTheNextOfTheSequenceComesAndALegendInTime) {
    Tune(R"("rareDropRate": [4, )", R"("rareDropRate": [0, )");
    Tune(R"("epicDropRate": [2, )", R"("epicDropRate": [0, )");
    Tune(R"("legendaryDropRate": [1, )", R"("legendaryDropRate": [0, )");

    const auto begin = config.hubConfigJson.find(R"("hubAdvisorsDropSequence": [)");
    const auto end = config.hubConfigJson.find(']', begin);
    config.hubConfigJson.replace(begin, end - begin,
                                 R"("hubAdvisorsDropSequence": [{"Guid": "advisor_guard", "Amount": 3},
        {"Guid": "advisor_random_rare", "Amount": 2}, {"Guid": "advisor_monk", "Amount": 1})");
    Tune(R"("guaranteedLegendaryAdvisorOpenCount": 35)", R"("guaranteedLegendaryAdvisorOpenCount": 4)");
    Start();
    const auto drops = Summon(10);
    std::vector<Rarity> rarities;
    for (auto& drop : drops) rarities.push_back(Advisors().TryGetItemByKey(drop.Guid)->settings.itemRarity);
    using enum Rarity;
    EXPECT_THAT(rarities, ElementsAre(Uncommon, Uncommon, Uncommon, Uncommon, Legendary, Uncommon, Uncommon, Uncommon,
                                      Uncommon, Legendary));
    EXPECT_EQ(drops[1].Guid, Advisor("monk").Key());
    auto& summons = Get<HubAdvisorSummonController>();
    EXPECT_EQ(std::pair(summons.CurrentDropIndex(), summons.SummonsToLegend()), std::pair(0, 4));
    EXPECT_THAT(Stored("hubAdvisorSummon"), HasSubstr(R"("totalDropIndex":10)"));
}

TEST_F(AdvisorsTest, AppointmentsLastForTheLevelAndMinistersForGood) {
    Start();
    Hire("guard");
    Advisors().MapAdvisorAppointmentService.Appoint(City().id, Advisor("guard").Key());
    Advisors().MinistryAdvisorAppointmentService.Appoint("axe_ministry", Advisor("guard").Key());
    Get<SceneManagerService>().RestartCurrentScene();
    Wait(0.5f);
    EXPECT_EQ(Advisors().MapAdvisorAppointmentService.AdvisorAt(City().id), Advisor("guard").Key());
    Get<FinishLevelCommand>().ForceCompleteLevels(1);
    Wait(5);
    EXPECT_FALSE(Advisors().MapAdvisorAppointmentService.PlaceOf(Advisor("guard").Key()));
    EXPECT_EQ(Advisors().MinistryAdvisorAppointmentService.PlaceOf(Advisor("guard").Key()), "axe_ministry");
}

TEST_F(AdvisorsTest, TheTownHallCallsWhileSomebodyIsFreeForItsMinistries) {
    Start();
    auto& townHall = Get<HubBuildingService>().townHall;
    auto& news = Get<HubNotificationService>();
    const auto isCalling = [&] {
        Purse("summoning_crystal").Add(1);  // so that the village looks for news
        Wait(0.2f);
        return news.IsBuildingNotificatorActive(townHall);
    };
    townHall.data.level = 3;
    Hire("guard");
    EXPECT_FALSE(isCalling()) << "one for two ministries";
    Hire("monk");
    EXPECT_TRUE(isCalling());
    for (auto [ministry, advisor] : {std::pair{"axe_ministry", "guard"}, {"knife_ministry", "monk"}})
        Advisors().MinistryAdvisorAppointmentService.Appoint(ministry, Advisor(advisor).Key());
    townHall.data.level = 5;
    EXPECT_FALSE(isCalling()) << "a third is empty, but both have work";
    Hire("dealer");
    EXPECT_TRUE(isCalling());
}

// --- Windows

TEST_F(AdvisorsTest, ASummonsIsPaidOnceAndItsCeremonyEndsWithATap) {
    Start();
    Purse("summoning_crystal").Set(1);
    Run("window HubShrineWindow");
    Wait(1);
    const auto point = game->tester.Find("Summon1").StageBounds().Center();
    game->tester.Tap(point);
    game->tester.Tap(point);
    Wait(0.2f);
    // Nobody can leave before seeing who came.
    Tap("Bars/Crystal", 0.1f);
    Tap("HubShrineWindow/Close");
    EXPECT_EQ(Purse("summoning_crystal").Count(), 0);
    const auto came = std::ranges::find_if(Advisors().Items(), [](auto& advisor) { return advisor.cards.Count() > 0; });
    ASSERT_NE(came, Advisors().Items().end());
    ASSERT_EQ(TopWindow(), "HubAdvisorDropWindow");
    Tap("ClickObject", 8);
    EXPECT_EQ(TextOf("RewardName"), Localized(came->settings.localizationTitleKey));
    Tap("ClickObject", 0.6f);
    Tap("Summon1", 0.4f);
    EXPECT_EQ(TopWindow(), "HubShrineWindow") << "who taps once too often buys no more";
    EXPECT_EQ(game->tester.Find("HubShrineWindow/BotSafe").alpha, 1);
    Tap("Summon1", 1);
    EXPECT_EQ(TopWindow(), "ShopWindow");
}

TEST_F(AdvisorsTest, OfManyWhoAnswerATapBringsTheRestAtOnce) {
    Start();
    Purse("summoning_crystal").Set(10);
    Run("window HubShrineWindow");
    Wait(1);
    Tap("Summon10", 1);
    Tap("ClickObject", 0.2f);
    Tap("ClickObject", 2);
    EXPECT_EQ(game->tester.Find("Group").Children().size(), 10u);
    Tap("ClickObject", 1);
    EXPECT_EQ(TopWindow(), "HubShrineWindow");
}

TEST_F(AdvisorsTest, ThePopupOfACityLeadsToItsAdvisor) {
    Start();
    Hire("guard");
    Hire("monk", 3);
    OpenPopupOf(City());
    EXPECT_TRUE(Sees("PopupAdvisorButton/Nobody"));
    Tap("PopupAdvisorButton");
    ASSERT_EQ(TopWindow(), "HubAdvisorBuildingSelectWindow");
    Tap("Advisor[0]", 0.15f);
    Tap("Advisor[0]");
    auto& posts = Advisors().MapAdvisorAppointmentService;
    const auto first = posts.AdvisorAt(City().id);
    EXPECT_FALSE(first.Empty()) << "a double tap counts once";
    Tap("Advisor[0]");
    EXPECT_TRUE(posts.AdvisorAt(City().id).Empty()) << "a second tap takes him off";
}

TEST_F(AdvisorsTest, WhoWorksElsewhereMovesOnlyAfterAQuestion) {
    Start();
    Hire("guard");
    auto& ministries = Advisors().MinistryAdvisorAppointmentService;
    ministries.Appoint("fire_ministry", Advisor("guard").Key());
    Run("window HubAdvisorSelectWindow");  // for the axe ministry
    Wait(1);
    Tap("Advisor[0]");
    Tap("HubAdvisorSelectWindow/Confirm");
    ASSERT_EQ(TopWindow(), "AdvisorSelectConfirmationWindow");
    Tap("Cancel");
    EXPECT_EQ(ministries.PlaceOf(Advisor("guard").Key()), "fire_ministry");
    Tap("Advisor[0]");
    Tap("HubAdvisorSelectWindow/Close");
    Tap("AdvisorSelectConfirmationWindow/Confirm");
    EXPECT_EQ(ministries.PlaceOf(Advisor("guard").Key()), "axe_ministry");
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(AdvisorsTest, TheUpgradeWindowLeadsToWhatIsMissing) {
    Start();
    Run("window HubAcademyWindow");
    Wait(1);
    const struct {
        std::string prepare, leadsTo;
    } cases[] = {
        {"item_level advisor_monk 0", "HubShrineWindow"},   // no cards yet
        {"item_level advisor_monk 1", "HubShrineWindow"},   // no cards for the next level
        {"grant advisor_monk 9", "HubElixirMineWindow"},    // no elixir
        {"item_level advisor_monk 3", "HubAcademyWindow"},  // the cap
    };
    for (auto& [prepare, leadsTo] : cases) {
        Run(prepare);
        if (leadsTo == "HubAcademyWindow") Run("grant currency_elixir 100");
        Get<Navigator>().CloseAll();
        Run("window HubAcademyWindow");
        Wait(1);
        Tap("advisor_monk");
        ASSERT_EQ(TopWindow(), "HubAdvisorUpgradeWindow");
        Tap("UpgradeButton", 1);
        EXPECT_EQ(TopWindow(), leadsTo) << prepare;
    }
    Get<Navigator>().CloseAll();
    Run("window HubAdvisorUpgradeWindow");
    Wait(1);
    Tap("CurrencyContainer/Potion", 1);
    EXPECT_EQ(TopWindow(), "HubElixirMineWindow");
}

TEST_F(AdvisorsTest, SignsOverBuildingsFadeAsThePlayerComesNear) {
    Start();
    Hire("guard");
    auto& camera = Get<DragCamera>();
    for (auto [size, alpha] : {std::pair{8.f, 1.f}, {6.5f, 0.5f}, {6.f, 0.f}, {9.f, 1.f}}) {
        camera.SetCameraSize(size);
        Wait(0.5f);
        ASSERT_EQ(Sees("OpenedAdvisorBuildingPointer"), alpha > 0) << size;
        if (alpha > 0) EXPECT_NEAR(game->tester.Find("OpenedAdvisorBuildingPointer").alpha, alpha, 0.01f) << size;
    }
    game->tester.Drag({800, 1000}, {500, 1000});
    game->tester.Tap(game->tester.Find("OpenedAdvisorBuildingPointer").StageBounds().Center());
    EXPECT_FALSE(Sees("PopupAdvisorButton")) << "this finger only stops the map";
    Wait(0.5f);
    Tap("OpenedAdvisorBuildingPointer");
    EXPECT_TRUE(Sees("PopupAdvisorButton"));
}

}  // namespace
}  // namespace mapwright
