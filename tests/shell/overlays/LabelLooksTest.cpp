// What the player sees of the labels, checked on the pixels of the real game.
#include "SmallGame.h"
#include "Snapshot.h"
#include "shell/overlays/GoalWorldSpaceUI.h"
#include "shell/overlays/WorldSpaceUI.h"

namespace mapwright {
namespace {

constexpr Color red = Color::FromHex(0xD91414), green = Color::FromHex(0x4BC45F);

class LabelLooksTest : public testing::Test, protected SmallGame {
protected:
    void Start() {
        SmallGame::Start([](Container& scene) { scene.Keep(MapColorSettings::Load(Files())); });
    }
    Snapshot Look() { return Snapshot(game->application); }
    // Counts the colour in the lower half of the hex and a little below it.
    int Count(Color color, Hex hex) { return Look().Count(color, game->PointOf(hex) - Vec2{0, 60}, {100, 40}); }
};

TEST_F(LabelLooksTest, AProducerTurnsRedThreeSecondsAfterItOpenedOrItsLinesChanged) {
    const Hex forest{0, 3}, city{0, 0};
    Place("Forest", forest);
    Place("City", city);
    Start();
    auto isRedAfter = [&](float seconds) {
        Play(seconds);
        return Count(red, forest) > 100;
    };
    game->tester.Tap(game->PointOf(forest));
    EXPECT_FALSE(isRedAfter(1.5f));
    EXPECT_FALSE(isRedAfter(2));
    EXPECT_TRUE(isRedAfter(0.6f));

    DrawLine(forest, city);
    EXPECT_FALSE(isRedAfter(1));
    Play(10);  // without drawing, as if the label were off the screen
    Get<ConnectionsService>().BreakBuildingConnections(At(forest));
    EXPECT_FALSE(isRedAfter(2.9f));
    EXPECT_TRUE(isRedAfter(1.2f));
}

TEST_F(LabelLooksTest, CountersAndStocksShowAtTheZoomsOfTheLessons) {
    const Hex sawmill{-1, 0}, warehouse{1, 0};
    Place("Sawmill", sawmill);
    Place("Warehouse", warehouse);
    Start();
    At(sawmill).generator->Stop();
    for (float size : {9.f, 12.f}) {
        Get<DragCamera>().SetCameraSize(size);
        auto lookAt = [&](Amount wood) {
            for (Hex hex : {sawmill, warehouse}) At(hex).FindByResource("wood")->Set(wood);
            Play(0.1f);
            return Look();
        };
        const auto empty = lookAt(0), stocked = lookAt(150);
        for (Hex hex : {sawmill, warehouse})
            EXPECT_GT(stocked.Differences(empty, game->PointOf(hex) - Vec2{0, 60}, {60, 40}), 200) << size;
    }
}

TEST(ShippedBuildings, HaveStarsAtTheirTopLevelAndRoomForAllGoodsOnTheirLabels) {
    RealGame game;
    for (auto& building : game.Get<Buildings>().All()) {
        if (IsProducer(building.Type())) EXPECT_EQ(StarsOf(building.MaxLevel()), (LevelStars{3, StarKind::Red}));
        if (building.Type() == BuildingTypes::Warehouse) EXPECT_LE(building.storages.size(), BuildingLabel::maxGoods);
    }
}

TEST_F(LabelLooksTest, EarnedCoinsFade) {
    Start();
    const Color digits = Color::FromHex(0x258439);
    const Vec2 above = game->PointOf(Hex{}) + Vec2{0, 80}, reach{100, 90};
    const auto before = Look();
    auto& sign = Get<WorldSpaceUI>().RegisterExternalUi([] { return Vec3(); }).AddChild("Sign");
    sign.place.size = {300, 300};
    sign.Add<Shape>();
    Get<WorldSpaceUI>().ShowGain({}, "wood", 888);
    EXPECT_GT(Look().Count(digits, above, reach), 200) << "no sign covers them";
    sign.Remove();
    Play(0.6f);
    EXPECT_EQ(Look().Count(digits, above, reach), 0);
    EXPECT_GT(Look().Differences(before, above, reach), 200);
}

TEST_F(LabelLooksTest, ACitysBarSlidesAndACoinTellsWhatFillsIt) {
    const Hex city{0, 0};
    const Color coin = Color::FromHex(0xFFC93C);
    Place("City", city);
    Start();
    auto& earned = *At(city).FindByResource(Constants::UserResource::CITY_EXP);
    auto coinShows = [&] { return Look().Count(coin, game->PointOf(city) + Vec2{66, -52}, {9, 9}) > 20; };
    EXPECT_TRUE(coinShows());

    earned.Set(Get<Cities>().NextLevelTargetExchangeCount(At(city)) - 1);
    Play(0.05f);
    const int onItsWay = Count(green, city);
    Play(1);
    EXPECT_GT(onItsWay, 0);
    EXPECT_LT(onItsWay, Count(green, city) * 2 / 3);

    At(city).FindByResource("wood")->Add(1);
    Play(0.1f);
    EXPECT_FALSE(coinShows());
}

TEST_F(LabelLooksTest, AQuestsBarFillsTurnsGreenAndLeavesWithTheQuest) {
    const Hex quest{0, 0};
    const Color filling = Color::FromHex(0xFFC93C);
    AddQuest(quest, {.tasks = {Goods("wood", 10)}});
    Start();
    auto lookAt = [&](Amount wood, Color color) {
        At(quest).FindByResource("wood")->Set(wood);
        return Count(color, quest);
    };
    EXPECT_LT(lookAt(0, filling) + 500, lookAt(4, filling));
    EXPECT_LT(lookAt(4, filling) + 500, lookAt(9, filling));
    EXPECT_EQ(lookAt(9, green), 0);
    EXPECT_GT(lookAt(10, green), 1500);
    EXPECT_EQ(Get<MapQuestsFeature>().TryCollectQuest(At(quest)), Refusal::None);
    Play(2);
    EXPECT_LT(Count(Color::FromHex(0xEDE6D8), quest), 20) << "no empty groove";
}

TEST_F(LabelLooksTest, TheRocketCallsUntilItHasALineAndMarksItsTasks) {
    const Hex rocket{0, 0}, forest{-2, 0};
    const Color groove = Color::FromHex(0xEDE6D8), alert = Color::FromHex(0xF2644F), current = Color::FromHex(0xFF9F45);
    Place("Rocket", rocket);
    Place("Forest", forest);
    goals = R"({"goalInfos": [{"id": 1, "type": "SendNResourcesToRocket", "resourceType": "wood", "targetValueN": 500},
                              {"id": 2, "type": "SendNResourcesToRocket", "resourceType": "planks", "targetValueN": 2}]})";
    Start();
    auto hasMark = [&] {
        return Look().Count(alert, game->PointOf(rocket) + GoalWorldSpaceUI::exclamationPlace, {30, 30}) > 400;
    };
    auto growth = [&] {
        const auto before = static_cast<float>(Count(groove, rocket));
        Play(0.5f);
        return static_cast<float>(Count(groove, rocket)) / before;
    };
    EXPECT_TRUE(hasMark());
    DrawLine(forest, rocket);
    EXPECT_FALSE(hasMark());
    EXPECT_NEAR(growth(), 1, 0.1f);
    EXPECT_EQ(Count(green, rocket), 0);

    At(rocket).FindByResource("wood")->Set(500);  // the finished task takes the line away
    EXPECT_NEAR(growth(), 1.25f * 1.25f, 0.15f);
    EXPECT_TRUE(hasMark());
    const int oneDone = Count(green, rocket);
    EXPECT_GT(oneDone, 50);
    EXPECT_GT(Count(current, rocket), 50);

    At(rocket).FindByResource("planks")->Add(2);
    EXPECT_EQ(Count(current, rocket), 0);
    EXPECT_GT(Count(green, rocket), 2 * oneDone);
    EXPECT_FALSE(hasMark()) << "its goals are still to be claimed";
    Get<Commands>().Run("finish_goals 2");
    EXPECT_TRUE(hasMark()) << "ready to fly";
}

}  // namespace
}  // namespace mapwright
