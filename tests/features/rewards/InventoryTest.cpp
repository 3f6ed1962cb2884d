#include "engine/base/Log.h"
#include "engine/device/Haptics.h"
#include "features/guides/GuideManager.h"
#include "features/rewards/RewardHaptics.h"
#include "features/rewards/RewardedGame.h"
#include "features/rewards/inventory/InventoryNotificationService.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/ids/GuideNames.h"
#include "world/economy/EconomyBonuses.h"
#include "world/economy/ResourcePriceCalculator.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum ItemPayment;

class InventoryTest : public RewardedGame {
protected:
    InventoryUpgradeService& Upgrades() { return Get<InventoryFeature>().Upgrades(); }
    void Restart() {
        Get<SceneManagerService>().RestartCurrentScene();
        game->tester.Run(0.1f);
    }
};

TEST(InventoryItem, EachKindTurnsItsLevelIntoABonusAlsoBeyondAnEndlessTable) {
    const InventoryItemUpgradeInfo table{.levels = {{1, 0.5f, 0, 35}, {2, 2, 10, 1}, {3, 4, 20, 3}},
                                         .isInfinite = true,
                                         .infinitePricePerLevelIncrement = 10,
                                         .infiniteCardPricePerLevelIncrement = 2,
                                         .infiniteBonusPerLevelIncrement = 1};
    const struct {
        std::string type;
        int level;
        float bonus, nextBonus, multiplier;
        int stars, cards;
    } cases[] = {
        {"Saw", 0, 0, -0.5f, 1, 0, 35},
        {"Saw", 3, 3, 4, 4, 30, 5},
        {"Saw", 5, 5, 6, 6, 50, 9},
        {"InvestorCrystalsChance", 0, -1, -0.5f, 0, 0, 35},
        {"SpeedBoosterMultiplier", 0, 3, 1.5f, 1, 0, 35},
        {"SpeedBoosterMultiplier", 2, 6, 12, 2, 20, 3},
        {"SpeedBoosterDuration", 0, 120, 60, 1, 0, 35},
        {"SpeedBoosterDuration", 5, 482, 483, 6, 50, 9},
    };
    for (auto& [type, level, bonus, nextBonus, multiplier, stars, cards] : cases) {
        const InventoryItemSettings settings{.itemType = type};
        const InventoryItem item(settings, table, level, 0);
        EXPECT_EQ(std::tuple(item.CurrentBonus(), item.NextBonus(), item.CurrentMultiplierBonus(), item.LevelUpPrice(),
                             item.CardLevelUpPrice()),
                  std::tuple(bonus, nextBonus, multiplier, stars, cards))
            << type << level;
        EXPECT_FALSE(item.IsMaxLevel());
    }

    const InventoryItemSettings saw, chance{.itemType = "InvestorCrystalsChance"};
    const InventoryItem item(saw, table, 0, 0);
    for (auto [extra, level] : {std::pair{34, 1}, {36, 1}, {37, 2}, {39, 2}, {40, 4}, {44, 4}, {45, 5}})
        EXPECT_EQ(item.CalculateLevelWithExtraCards(0, extra), level) << extra;
    for (auto [value, text] : {std::pair{1.5f, "x1.5"}, {1.999f, "x2"}, {10.f, "x10"}})
        EXPECT_EQ(item.GetBonusText(value), text);
    EXPECT_EQ(InventoryItem(chance, table, 0, 0).GetBonusText(0.1f), "10%");
}

TEST_F(InventoryTest, AnUpgradeTakesItsPriceOnceAndNoneGoesBeyondTheTable) {
    Start();
    auto& saw = Item("item_saw");
    Run("grant item_saw 36 currency_crystals 100");
    Purse("currency_stars").Set(9);
    EXPECT_EQ(Upgrades().CalculatePotentialLevel(saw, 3, 21), 3);
    EXPECT_EQ(Upgrades().CalculatePotentialLevel(saw, 99999, 999999), 30);
    ledger.clear();
    Get<Haptics>().TakePlayed();

    EXPECT_EQ(Upgrades().UpgradeInventoryItem(saw, CrystalsForTheRest), Refusal::None);
    EXPECT_EQ(Upgrades().UpgradeInventoryItem(saw), Refusal::NotEnoughCurrency);
    EXPECT_THAT(ledger, IsEmpty());
    EXPECT_THAT(tracked, Contains("item_upgrade 35 36 Saw_Common True"));
    EXPECT_THAT(Get<Haptics>().TakePlayed(), ElementsAre(HapticPreset::LightImpact, HapticPreset::SoftImpact));
    EXPECT_THAT(Stored("inventoryUserData"), HasSubstr(fmt::format(R"({{"guid":"{}","level":1}})", saw.Key())));

    Run("item_level item_saw 29");
    Run("grant item_saw 9000 currency_stars 90000");
    EXPECT_EQ(Upgrades().UpgradeInventoryItem(saw), Refusal::None);
    for (auto payment : {CardsAndStars, CrystalsForTheRest})
        EXPECT_EQ(Upgrades().UpgradeInventoryItem(saw, payment), Refusal::NotAvailable);
    EXPECT_EQ(std::pair(saw.Level(), saw.cards.Count()), (std::pair<int, Amount>(30, 7001)));
}

TEST_F(InventoryTest, CrystalsBuyWhatIsMissingOrNothingMoves) {
    Start();
    auto& saw = Item("item_saw");
    Run("item_level item_saw 3");  // the next level costs 5 cards and 30 stars
    Run("grant item_saw 2");
    Purse("currency_stars").Set(20);
    Purse("currency_crystals").Set(18);
    EXPECT_EQ(Upgrades().UpgradeInventoryItem(saw, CrystalsForTheRest), Refusal::NotEnoughCurrency);
    EXPECT_THAT(ledger, IsEmpty());

    Purse("currency_crystals").Set(19);
    EXPECT_EQ(Upgrades().UpgradeInventoryItem(saw, CrystalsForTheRest), Refusal::None);
    EXPECT_THAT(ledger, ElementsAre("-19 currency_crystals buy_resources_popup",
                                    "+10 currency_stars buy_resources_popup", "-30 currency_stars item_upgrade"));
    EXPECT_THAT(tracked,
                testing::IsSupersetOf({"item_income 3 2 Saw_Common gems", "item_upgrade 5 5 Saw_Common True"}));
    EXPECT_EQ(saw.cards.Count(), 0);
    EXPECT_EQ(Upgrades().GetPriceOfNeeded(Item("item_card_bag")).amount, 0);
}

TEST_F(InventoryTest, AnotherInventoryDiffersOnlyByItsRules) {
    Start();
    const ResourceId finn = IdOf("advisor_finn");
    int academy = 1;
    InventorySerializationData record;
    auto& rewards = Get<RewardService>();
    {
        Inventory advisors(record,
                           {.family = CardSubtype::AdvisorCt,
                            .settings = {Catalogue<InventoryItemSettings>({{.guid = finn}})},
                            .tables = {{.id = finn, .levels = {{1, 1.3f, 0, 2}, {2, 1.5f, 4, 1}}}},
                            .currency = IdOf("currency_elixir"),
                            .upgradeSource = "academy",
                            .levelCap = [&] { return academy; },
                            .isUnpricedRestFree = false,
                            .converter = {{{{Rarity::Uncommon, 2.f}}}, IdOf("ct_currency_roulette_token")}},
                           Get<InventoryServices>());
        auto& advisor = advisors.Items().at(0);
        auto& upgrades = advisors.Upgrades();
        // No advisor is epic, so the nearest rarity has to do.
        EXPECT_EQ(Describe(rewards.Grant({{"ct_advisor_random_common", 3}, {"ct_advisor_random_epic", 1}}, {}).cards),
                  "advisor_finn 3, advisor_finn 1");
        EXPECT_EQ(rewards.GetInfo({finn, 1}).subtype, CardSubtype::AdvisorCt);
        EXPECT_EQ(Get<InventoryNotificationService>().CountUpgradeMarkers(advisors), 1);
        EXPECT_EQ(Get<InventoryNotificationService>().CountUpgradeMarkers(Get<InventoryFeature>()), 0);
        EXPECT_EQ(upgrades.UpgradeInventoryItem(advisor), Refusal::None);
        EXPECT_EQ(upgrades.UpgradeInventoryItem(advisor), Refusal::NotAvailable);
        academy = 2;
        EXPECT_EQ(upgrades.UpgradeInventoryItem(advisor, CrystalsForTheRest), Refusal::NotEnoughCurrency);
        Purse("currency_elixir").Set(4);
        EXPECT_EQ(upgrades.UpgradeInventoryItem(advisor), Refusal::None);
        rewards.Grant({{finn, 3}}, {.placement = "gift"});
    }
    EXPECT_THAT(ledger, ElementsAre("-4 currency_elixir academy", "+6 ct_currency_roulette_token gift"));
    EXPECT_EQ(record.items.at(0).level, 2);
    EXPECT_THAT(rewards.Grant({{finn, 1}}, {}).cards, IsEmpty());
}

TEST_F(InventoryTest, AnItemThatTheTablesLackForAWhileKeepsItsLevelAndCards) {
    Start();
    Run("item_level item_tv 4");
    Run("grant item_tv 3");
    const auto allTables = std::exchange(config.inventoryUpgradesInfo,
                                         R"({"inventoryItemUpgradeInfos": [{"id": "item_saw", "levels": [{"bonus": 2}]},
            {"id": "nonsense", "levels": [{}]}]})");
    {
        Log::Capture log;
        Restart();
        EXPECT_TRUE(log.Contains("nonsense"));
    }
    EXPECT_EQ(Get<InventoryFeature>().Items().size(), 1u);
    Run("upgrade_item item_saw");
    config.inventoryUpgradesInfo = allTables;
    Restart();
    EXPECT_THAT(game->application.commands.State(),
                HasSubstr(R"("inventory":{"item_saw":{"level":1,"cards":0},"item_tv":{"level":4,"cards":3}})"));
}

TEST_F(InventoryTest, MarkersGoWhenSeenStayAwayAfterARestartAndComeBackWithTheNextLevel) {
    Start();
    auto markers = [&] {
        auto& service = Get<InventoryNotificationService>();
        return std::pair(service.IsNewMarkerVisible(Item("item_saw")), service.CountUpgradeMarkers());
    };
    auto look = [&] { Get<InventoryNotificationService>().SetMarkersAsSeen(Item("item_saw")); };
    auto feel = [&] {
        Get<RewardHaptics>().PlayFeedbackForResource(IdOf("item_saw"));
        return Get<Haptics>().TakePlayed().back();
    };
    look();  // before it has cards: that doesn't count
    Run("grant item_saw 36 item_sickle 35");
    EXPECT_EQ(markers(), std::pair(true, 2));
    EXPECT_EQ(feel(), HapticPreset::Success);
    look();
    Restart();
    EXPECT_EQ(markers(), std::pair(false, 1));
    EXPECT_EQ(feel(), HapticPreset::LightImpact);

    Purse("currency_stars").Set(10);
    Run("upgrade_item item_saw");
    EXPECT_EQ(markers(), std::pair(false, 2));
    Purse("currency_stars").Set(9);
    EXPECT_EQ(markers(), std::pair(false, 1));
}

TEST_F(InventoryTest, ItemsRaiseSalesAndSpeedsEvenBeforeTheirLessonAndAfterARestart) {
    guides = OnlyGuides({INVENTORY_GUIDE});
    Start();
    auto sale = [&](std::string_view goods) {
        return Get<ResourcePriceCalculator>().CalculateAmountWithMaxCity(IdOf(goods), {BuildingId::Unknown, 100}, 1);
    };
    const Amount boards = sale("resource_boards"), bread = sale("resource_bread");
    for (auto* command : {"item_level item_saw 1", "item_level item_academic_cap 1", "item_level item_backpack 30"})
        Run(command);
    for (int scene = 0; scene < 2; ++scene, Restart()) {
        EXPECT_EQ(sale("resource_boards"), boards * 9 / 4);
        EXPECT_EQ(sale("resource_bread"), bread * 3 / 2);
        EXPECT_EQ(Get<EconomyBonuses>().backpack, 1);
    }
    EXPECT_FALSE(Get<CoreFeaturesComposer>().IsFeatureActive<InventoryFeature>());
    Get<GuideManager>().TrySkipGuide(INVENTORY_GUIDE);
    EXPECT_TRUE(Get<CoreFeaturesComposer>().IsFeatureActive<InventoryFeature>());
}

TEST_F(InventoryTest, EachOfTheGoodsHasOneToolThatMultipliesItsPriceAndLiftsItsBuildings) {
    Start();
    auto& inventory = Get<InventoryFeature>();
    std::map<ResourceId, int> toolsOfGoods;
    for (auto* goods : Get<ResourceSettingsProvider>().ResourceTypes())
        if (goods->citySellAmount > 0) toolsOfGoods[goods->guid] = 0;
    auto sale = [&](ResourceId goods) {
        return Get<ResourcePriceCalculator>().CalculateAmountWithMaxCity(goods, {BuildingId::Unknown, 1}, 1);
    };
    for (auto& tool : inventory.Items()) {
        if (!tool.settings.BoostsBuildings()) continue;
        SCOPED_TRACE(tool.settings.title);
        std::map<ResourceId, Amount> before;
        for (auto& [goods, _] : toolsOfGoods) before[goods] = sale(goods);
        while (!tool.IsMaxLevel()) tool.LevelUp();
        const auto raised = std::ranges::count_if(before, [&](auto& price) {
            auto [goods, plain] = price;
            if (sale(goods) == plain) return false;
            EXPECT_EQ(sale(goods), 18 * plain);
            EXPECT_EQ(inventory.FindItemOfProduct(goods)->maxBuildingLevel, 9);
            ++toolsOfGoods[goods];
            return true;
        });
        EXPECT_GT(raised, 0);
    }
    EXPECT_THAT(toolsOfGoods,
                testing::AllOf(testing::Not(testing::IsEmpty()), testing::Each(testing::Pair(testing::_, 1))));
}

TEST_F(InventoryTest, TheBestBackpackDoublesWhatAWorkingForestEarns) {
    Start();
    game->tester.Run(6);
    game->tester.Tap(game->PointOf(Hex(5, 8)));
    game->tester.Drag(game->PointOf(Hex(4, 8)), game->PointOf(Hex(6, 8)), 0.1f);
    auto earnedInAMinute = [&] {
        game->tester.Run(5);
        Purse("currency_coins").Set(0);
        game->tester.Run(60);
        return Purse("currency_coins").Count();
    };
    EXPECT_NEAR(earnedInAMinute(), 60, 2);
    Run("item_level item_backpack 30");
    EXPECT_NEAR(earnedInAMinute(), 120, 4);
}

}  // namespace
}  // namespace mapwright
