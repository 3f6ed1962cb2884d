// The signs at the edge of the screen, in the real game.
#include "SmallGame.h"
#include "engine/widgets/Visuals.h"
#include "features/guides/GuideManager.h"
#include "features/guides/Lesson.h"
#include "shell/overlays/IBuildingOverload.h"
#include "shell/overlays/PointerService.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/TilesPricesUI.h"

namespace mapwright {
namespace {

constexpr Hex west{-2, 0}, farEast{5, 0};

// The smaller of the two angles between them, in degrees.
float AngleBetween(float from, float to) { return std::abs(std::remainder(to - from, 360.f)); }

class EdgeSignsTest : public testing::Test, protected SmallGame {
protected:
    // Looks at the hex from so near that all open hexes but the nearest are out of sight.
    void LookAt(Hex hex) {
        Get<DragCamera>().SetClampEnabled(false);
        Get<DragCamera>().SetCameraSize(5);
        Get<DragCamera>().MoveCameraToHex(hex);
        Play(0.5f);
    }
    std::vector<Node*> Signs(std::string_view kind) {
        std::vector<Node*> signs;
        for (auto* layer : {&Get<UiHierarchyProvider>().topHud, &Get<UiHierarchyProvider>().backHud})
            for (auto& sign : layer->Children())
                if (sign->name == kind && sign->Active()) signs.push_back(sign.get());
        return signs;
    }
    bool IsInTheMiddle(Hex hex) { return (game->PointOf(hex) - game->application.stage.Size() / 2).Length() < 2; }
    const Building* Popup() { return Get<BuildingPopup>().Shown(); }
    void AddWoodQuest(Hex hex) { AddQuest(hex, {.tasks = {Goods("wood", 3)}}); }
    void Fulfil(Hex quest) { At(quest).FindByResource("wood")->Set(3); }
};

TEST_F(EdgeSignsTest, ASignKeepsToTheFreeAreaAndTurnsToItsTarget) {
    config.isBannerEnabled = 1;
    AddWoodQuest(west);
    Start();
    Fulfil(west);
    LookAt(farEast);
    auto sign = Get<Anchors>().Find("MapQuestsPointer");
    ASSERT_TRUE(sign) << "a lesson's hand finds it";
    auto angle = [&] { return sign->Find("Direction").place.rotation; };
    EXPECT_NEAR(sign->place.position.x, Get<Hud>().BetweenBars().x + 15 + 78, 1);
    EXPECT_LT(AngleBetween(90, angle()), 0.1f);

    LookAt({-5, 5});
    const Vec2 point = game->PointOf(west);
    ASSERT_LT(point.y, 0);
    ads.SetBannerEnable(false);
    Play(2);
    const float withoutBanner = sign->place.position.y;
    EXPECT_LT(AngleBetween(180, angle()), 25);
    ads.SetBannerEnable(true);
    Play(2);
    EXPECT_GT(sign->place.position.y, withoutBanner + 100);

    LookAt(west);
    EXPECT_FALSE(sign->Active());
    for (float north = 0; north < 20 && game->PointOf(west).y > 80; north += 0.05f)
        Get<DragCamera>().MoveCameraToHex(FractionalHex(-2 - north / 2, north));
    Play(0.1f);
    ASSERT_GT(game->PointOf(west).y, 0);
    EXPECT_TRUE(sign->Active()) << "under the banner it is out of sight";
}

TEST_F(EdgeSignsTest, ASignStaysWhereItIsUntilItsTargetPullsItAlong) {
    AddWoodQuest(west);
    Start();
    Fulfil(west);
    LookAt(farEast);
    auto& sign = *Signs("MapQuestsPointer").at(0);
    const Vec2 before = sign.place.position;
    float farthest = 0, farthestFromTarget = 0, widestAngle = 0;
    auto drag = [&](float north) {
        for (int frame = 0; frame < 40; ++frame) {
            const Vec2 middle = game->application.stage.Size() / 2;
            const Vec3 ground = Get<DragCamera>().MainCamera().ScreenToGround(middle + Vec2{0, north / 40});
            Get<DragCamera>().MoveCameraToHex(hexLayout.PixelToHex(ground));
            game->application.loop.Step();
            const Vec2 at = sign.place.position, way = game->PointOf(west) - at;
            farthest = std::max(farthest, (at - before).Length());
            farthestFromTarget = std::max(farthestFromTarget, std::abs(way.y));
            const float angle = std::atan2(way.y, way.x) / degree - 90;
            widestAngle = std::max(widestAngle, AngleBetween(angle, sign.Find("Direction").place.rotation));
        }
    };
    for (float north : {150.f, -150.f, -150.f, 150.f}) drag(north);
    EXPECT_LT(farthest, 35);
    drag(-500);
    EXPECT_GT(farthest, 200);
    EXPECT_LT(farthestFromTarget, 300);
    EXPECT_LT(widestAngle, 10) << "it points there all the time";
}

TEST_F(EdgeSignsTest, AQuestsPopupOpensOnArrivalUnlessATouchStoppedTheCamera) {
    AddWoodQuest(west);
    Start();
    Fulfil(west);
    LookAt(farEast);
    game->tester.Tap("MapQuestsPointer");
    Play(0.2f);
    game->tester.Tap(Vec2{540, 500});
    const Vec2 stoppedAt = game->PointOf(west);
    Play(1);
    EXPECT_EQ(game->PointOf(west), stoppedAt);
    EXPECT_FALSE(IsInTheMiddle(west));
    EXPECT_EQ(Popup(), nullptr);

    LookAt(farEast);
    game->tester.Tap("MapQuestsPointer");
    Play(0.55f);
    EXPECT_EQ(Popup(), nullptr);
    Play(0.2f);
    EXPECT_TRUE(IsInTheMiddle(west));
    EXPECT_EQ(Popup(), &At(west));

    Get<PopupsController>().CloseAll();
    LookAt(farEast);
    const Vec2 place = Signs("MapQuestsPointer").at(0)->StageBounds().Center();
    for (int tap = 0; tap < 2; ++tap) {
        game->tester.Tap(place);
        Play(0.4f);
    }
    Play(0.6f);
    EXPECT_EQ(Popup(), &At(west)) << "after a second tap too";

    Get<PopupsController>().CloseAll();
    LookAt(farEast);
    Get<DragCamera>().SetMoveCamera(false);
    game->tester.Tap("MapQuestsPointer");
    EXPECT_EQ(Popup(), &At(west)) << "at once where the camera is held";
    EXPECT_TRUE(IsInTheMiddle(farEast));
}

TEST_F(EdgeSignsTest, ThreeQuestsHaveSignsAndEachSignStaysWithItsQuest) {
    const Hex quests[] = {{-2, 0}, {-2, 1}, {-2, 2}, {-1, -1}, {0, -2}};
    for (Hex hex : quests) AddWoodQuest(hex);
    Start();
    LookAt(farEast);
    Fulfil(quests[4]);
    Play(0.1f);
    auto& first = *Signs("MapQuestsPointer").at(0);
    for (Hex hex : quests) Fulfil(hex);
    Play(0.5f);
    auto signs = Signs("MapQuestsPointer");
    ASSERT_EQ(signs.size(), 3u);
    for (std::size_t i = 0; i < 3; ++i)
        EXPECT_GT((signs[i]->place.position - signs[(i + 1) % 3]->place.position).Length(), 116);

    game->tester.Tap(first.place.position);
    EXPECT_EQ(Get<MapQuestsFeature>().TryCollectQuest(At(quests[0])), Refusal::None);
    Play(0.8f);
    EXPECT_EQ(Popup(), &At(quests[4]));
    LookAt(farEast);
    EXPECT_EQ(Signs("MapQuestsPointer").size(), 3u) << "one that waited has the free place";

    game->tester.Tap(first.place.position);
    EXPECT_EQ(Get<MapQuestsFeature>().TryCollectQuest(At(quests[4])), Refusal::None);
    Play(0.8f);
    EXPECT_EQ(Popup(), nullptr) << "it left while the camera was on its way";
}

TEST_F(EdgeSignsTest, ACityThatCanGrowIsOnlyLookedAt) {
    Place("City", west);
    Place("Forest", {2, 0});
    Start();
    LookAt({3, 0});
    EXPECT_THAT(Signs("CityPointer"), testing::IsEmpty());
    auto& earned = *At(west).FindByResource(Constants::UserResource::CITY_EXP);
    auto signsWith = [&](Amount count) {
        earned.Set(count);
        Play(0.4f);
        return Signs("CityPointer").size();
    };
    At(west).FindByResource("wood")->Add(100);
    EXPECT_EQ(signsWith(500), 1u);
    EXPECT_EQ(signsWith(1), 0u);
    EXPECT_EQ(signsWith(500), 1u);

    Get<PopupsController>().ShowPopupForBuilding(At({2, 0}));
    Play(0.5f);
    game->tester.Tap("CityPointer");
    Play(0.8f);
    EXPECT_TRUE(IsInTheMiddle(west));
    EXPECT_EQ(Popup(), nullptr);

    Get<Buildings>().LevelUp(At(west));
    LookAt(farEast);
    EXPECT_THAT(Signs("CityPointer"), testing::IsEmpty());
}

TEST_F(EdgeSignsTest, TheRocketHasASignWhileItIsOpenAndWaitsForALine) {
    const Hex rocket{-3, 0};
    Place("Rocket", rocket);
    Place("Forest", west);
    goals = R"({"goalInfos": [{"type": "SendNResourcesToRocket", "resourceType": "wood", "targetValueN": 50}]})";
    Start();
    auto hasSign = [&] {
        LookAt(farEast);
        return !Signs("GoalPointer").empty();
    };
    EXPECT_FALSE(hasSign());
    auto noWindow = Get<Navigator>().Lock<>();
    Get<OpenHexCommand>().OpenHexForFree(rocket);
    EXPECT_TRUE(hasSign());
    Get<ConnectionsService>().Create(At(west), At(rocket));
    EXPECT_FALSE(hasSign());
    Get<ConnectionsService>().BreakBuildingConnections(At(rocket));
    EXPECT_TRUE(hasSign());
    At(rocket).FindByResource("wood")->Add(50);
    EXPECT_FALSE(hasSign());
}

struct Overload : IBuildingOverload {
    bool IsBuildingOverloaded(const Building&) const override { return isOverloaded; }
    Amount BuildingOverloadResourceAmount() const override { return 50; }
    bool isOverloaded = true;
};

TEST_F(EdgeSignsTest, AnOverloadedFactoryShowsWhatPilesUp) {
    for (Hex hex : {west, Hex{-1, -1}, Hex{0, -2}}) Place("Sawmill", hex);
    Place("Forest", {-2, 1});
    Start([](Container& scene) { scene.Bind<Overload>().As<IBuildingOverload>(); });
    At(west).generator->Stop();
    At(west).FindByResource("wood")->Set(50);
    LookAt(farEast);
    auto signs = Signs("BuildingOverloadPointer");
    ASSERT_EQ(signs.size(), 2u) << "a mine has none, and a third one waits";
    EXPECT_EQ(signs[0]->Find<Image>("Icon").picture.Address(), "Assets/Pictures/Resources/logs.svg");
    game->tester.Tap(signs[0]->place.position);
    Play(0.8f);
    EXPECT_EQ(Popup(), &At(west));

    Get<Overload>().isOverloaded = false;
    LookAt(farEast);
    EXPECT_THAT(Signs("BuildingOverloadPointer"), testing::IsEmpty());
}

struct Crowd : IEdgeSignSource {
    void AddSigns(std::vector<EdgeSign>& signs) override {
        for (int i = 0; i < 24; ++i) {
            const Vec2 way = Towards(static_cast<float>(i) * 15) * 60;
            signs.push_back({&PointerSettings::CityPointer, hexLayout.PixelToHex(way)});
        }
    }
};

float Gap(Rect one, Rect other) {
    const Vec2 way = one.Center() - other.Center();
    return std::max(std::abs(way.x) - (one.width + other.width) / 2, std::abs(way.y) - (one.height + other.height) / 2);
}

TEST_F(EdgeSignsTest, InACrowdTheyLeaveAllThatCanBeTappedFree) {
    for (int q = -3; q <= 3; ++q) Place(q % 2 == 0 ? "Forest" : "Sawmill", {q, 0});
    Start();
    Crowd crowd;
    Get<PointerService>().SetSources({&crowd});
    for (float size : {5.f, 8.f, 12.f})
        for (int q = -2; q <= 2; ++q) {
            SCOPED_TRACE(fmt::format("{} from {}", q, size));
            Get<DragCamera>().SetCameraSize(size);
            Get<DragCamera>().MoveCameraToHex(Hex{q, 0});
            Get<PopupsController>().CloseAll();
            Get<PopupsController>().ShowPopupForBuilding(At({q, 0}));
            Play(1.5f);
            const auto signs = Signs("CityPointer");
            EXPECT_FALSE(signs.empty());
            for (auto* sign : signs) {
                EXPECT_GT(Gap(sign->StageBounds(), Get<BuildingPopup>().View().StageBounds()), -1);
                for (auto* other : signs)
                    if (other != sign) EXPECT_GT((sign->place.position - other->place.position).Length(), 110);
                for (Hex price : Get<TilesPricesUI>().PricedHexes())
                    EXPECT_GT((sign->place.position - game->PointOf(price)).Length(), 110);
            }
        }
}

TEST_F(EdgeSignsTest, ALessonHasTheScreenForItselfUnlessItWaits) {
    guides = OnlyGuides({"Trial"});
    AddWoodQuest(west);
    Start([](Container& scene) {
        AddGuide(scene, {.name = "Trial", .script = [](Lesson& lesson) -> Flow<> {
                             co_await Seconds(1);
                             const auto interface = lesson.LockUiStep();
                             co_await Seconds(5);
                         }});
    });
    Fulfil(west);
    LookAt(farEast);
    Get<GuideManager>().TryStartGuide("Trial");
    Play(0.5f);
    EXPECT_THAT(Signs("MapQuestsPointer"), testing::SizeIs(1)) << "it may lead to what the lesson waits for";
    Play(1);
    EXPECT_THAT(Signs("MapQuestsPointer"), testing::IsEmpty());
    Get<GuideManager>().TrySkipGuide("Trial");
    Play(1);
    EXPECT_THAT(Signs("MapQuestsPointer"), testing::SizeIs(1));
}

}  // namespace
}  // namespace mapwright
