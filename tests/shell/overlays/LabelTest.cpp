#include "SmallLevel.h"
#include "shell/overlays/BuildingPopupInfo.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/QuestWorldSpaceUI.h"

namespace mapwright {
namespace {

class LabelTest : public testing::Test, protected SmallLevel {
protected:
    struct Economy {
        explicit Economy(LevelWithoutWindow& level)
            : map(*level.Scene().Make<MapEconomy>()), popup(*level.Scene().Make<PopupEconomy>(map)) {}
        MapEconomy map;
        PopupEconomy popup;
    };
};

TEST_F(LabelTest, StarsStartAgainWithEachKind) {
    struct {
        int level;
        LevelStars stars;
    } cases[] = {{0, {}},
                 {1, {1, StarKind::Silver}},
                 {3, {3, StarKind::Silver}},
                 {4, {1, StarKind::Gold}},
                 {9, {3, StarKind::Red}},
                 {10, {}}};
    for (auto [level, stars] : cases) EXPECT_EQ(StarsOf(level), stars) << level;
}

TEST_F(LabelTest, ProducersTellWhatTheyMakeAndWhatTheyLack) {
    Place("Forest", {-2, 0});
    Place("Sawmill", {0, 0});
    Place("City", {2, 0});
    Place("Forest", {-4, 0});  // on a closed hex
    auto& level = Load();
    Economy economy(level);
    auto label = [&](Hex hex) { return LabelOf(level.At(hex), economy.map); };
    EXPECT_FALSE(label({-4, 0}));
    EXPECT_EQ(label({-2, 0})->product, "wood");
    EXPECT_TRUE(label({-2, 0})->isIdle);
    EXPECT_TRUE(label({-2, 0})->canUpgrade);
    EXPECT_EQ(label({0, 0})->stars.count, 0) << "it has a single level";

    auto& lines = level.Get<ConnectionsService>();
    lines.Create(level.At({-2, 0}), level.At({0, 0}));
    EXPECT_FALSE(label({-2, 0})->isIdle);
    EXPECT_TRUE(label({0, 0})->isIdle) << "it receives, but sends nothing";
    lines.Create(level.At({0, 0}), level.At({2, 0}));
    EXPECT_FALSE(label({0, 0})->isIdle);

    level.Get<WalletService>().Coin().Set(0);
    EXPECT_FALSE(label({-2, 0})->canUpgrade);
    level.At({0, 0}).FindByResource("wood")->Set(7);
    EXPECT_EQ(label({0, 0})->goods[0].count, 7);
}

TEST_F(LabelTest, ACityGrowsAndAWarehouseShowsWhatItHolds) {
    Place("City", {2, 0});
    Place("Warehouse", {0, 0});
    Place("Forest", {-2, 0});
    auto& level = Load();
    Economy economy(level);
    auto &city = level.At({2, 0}), &warehouse = level.At({0, 0});
    const Amount target = level.Get<Cities>().NextLevelTargetExchangeCount(city);
    city.FindByResource(Constants::UserResource::CITY_EXP)->Set(target / 2);
    EXPECT_FLOAT_EQ(LabelOf(city, economy.map)->growth->progress, 0.5f);
    EXPECT_EQ(PopupInfoOf(city, economy.popup)->city->earned, target / 2);
    EXPECT_FALSE(PopupInfoOf(city, economy.popup)->upgrade);
    level.Get<Buildings>().LevelUp(city);
    EXPECT_FALSE(LabelOf(city, economy.map)->growth);
    EXPECT_FLOAT_EQ(PopupInfoOf(city, economy.popup)->city->trade, 1.2f);

    EXPECT_EQ(LabelOf(warehouse, economy.map)->goodsCount, 0u);
    EXPECT_TRUE(PopupInfoOf(warehouse, economy.popup)->storage->empty());
    EXPECT_EQ(PopupInfoOf(warehouse, economy.popup)->adviceKey, Constants::Localization::UpgradeHouse::NO_SUPPLY);
    level.Get<ConnectionsService>().Create(level.At({-2, 0}), warehouse);
    EXPECT_EQ(PopupInfoOf(warehouse, economy.popup)->adviceKey, "") << "all that comes may leave at once";
    warehouse.FindByResource("planks")->Set(3);
    EXPECT_EQ(LabelOf(warehouse, economy.map)->goods[0].resource, "planks");
    EXPECT_EQ(PopupInfoOf(warehouse, economy.popup)->storage->at(0).count, 3);
}

TEST_F(LabelTest, AQuestTellsHowFarEachTaskHasCome) {
    AddQuest({1, 0}, {.tasks = {Goods("wood", 10), Goods("planks", 2)}});
    auto& quest = Load().At({1, 0});
    quest.FindByResource("wood")->Set(4);
    quest.FindByResource("planks")->Set(2);
    const auto tasks = QuestWorldSpaceUI::TasksOf(quest);
    ASSERT_EQ(tasks.count, 2u);
    EXPECT_EQ(tasks.taskUis[0], (QuestTaskUI{"wood", 6, 0.4f}));
    EXPECT_EQ(tasks.taskUis[1], (QuestTaskUI{"planks", 0, 1}));
}

TEST_F(LabelTest, ThePopupTellsWhatTheNextLevelBrings) {
    Place("Forest", {-2, 0});
    Place("Sawmill", {0, 0});
    Place("City", {2, 0});
    Place("Mountains", {1, 0});
    auto& level = Load();
    Economy economy(level);
    auto& forest = level.At({-2, 0});
    auto info = *PopupInfoOf(forest, economy.popup);
    EXPECT_FLOAT_EQ(info.production->seconds, 2);
    EXPECT_FLOAT_EQ(*info.production->change, -1);
    EXPECT_EQ(info.production->price, 5);
    EXPECT_EQ(info.upgrade->check.price.amount, 100);
    EXPECT_EQ(info.upgrade->check, Refusal::None);
    EXPECT_EQ(info.adviceKey, Constants::Localization::UpgradeHouse::NO_BUYER);

    EXPECT_EQ(level.Get<UpgradeBuildingCommand>().TryUpgradeBuilding(forest), Refusal::None);
    info = *PopupInfoOf(forest, economy.popup);
    EXPECT_FALSE(info.production->change || info.upgrade) << "at its top level";
    EXPECT_EQ(PopupInfoOf(level.At({0, 0}), economy.popup)->inputs,
              (std::vector{BuildingPopupInfo::Goods{"wood", 0, 2}}));
    EXPECT_EQ(PopupInfoOf(level.At({0, 0}), economy.popup)->adviceKey,
              Constants::Localization::UpgradeHouse::NO_SUPPLY);
    level.Get<ConnectionsService>().Create(forest, level.At({2, 0}));
    EXPECT_EQ(PopupInfoOf(forest, economy.popup)->adviceKey, "");
    EXPECT_FALSE(PopupInfoOf(level.At({1, 0}), economy.popup));
}

}  // namespace
}  // namespace mapwright
