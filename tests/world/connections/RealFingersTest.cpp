#include "SmallGame.h"
#include "engine/base/Log.h"
#include "engine/widgets/Buttons.h"
#include "services/core/session/PlayerPrefsService.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/MapConnectionInput.h"

namespace mapwright {
namespace {

class RealFingersTest : public testing::Test, protected SmallGame {
protected:
    static constexpr Hex forest{-2, 0}, city{1, 0};
    static constexpr float frame = 1 / 60.f;

    RealFingersTest() {
        Place("Forest", forest);
        Place("City", city);
    }

    Input& Glass() { return Get<Input>(); }
    void Press(Vec2 point) {
        Glass().Press(1, point);
        Play(frame);
    }
    void Slide(Vec2 eachFrame, int frames) {
        for (int i = 0; i < frames; ++i) {
            Glass().Move(1, Glass().Pointer() + eachFrame);
            Play(frame);
        }
    }
    void Lift() {
        Glass().Release(1);
        Play(frame);
    }
    // Leaves the camera gliding.
    void Fling() {
        Get<DragCamera>().MoveCameraToHex(Hex{});
        Press(game->PointOf(Hex{0, -2}));
        Slide({30, 0}, 3);
        Lift();
    }
    float OffMiddle(Hex hex) { return (game->PointOf(hex) - Get<DragCamera>().MainCamera().screen / 2).Length(); }
    float DriftWithin(float seconds) {
        const auto before = game->PointOf(city);
        Play(seconds);
        return (game->PointOf(city) - before).Length();
    }
    std::size_t Lines() { return Get<ConnectionsService>().AllConnections().size(); }
};

TEST_F(RealFingersTest, NoLineRunsOverTheSea) {
    const Hex beyondALake{-2, 2}, beyondAStrait{-1, -2};
    Place("City", beyondALake);
    Place("City", beyondAStrait);
    std::erase_if(map.tiles, [&](auto& tile) {
        return tile.At() == Hex(-2, 1) || tile.At() == Hex(-2, -1) || tile.At() == Hex(-1, -1);
    });
    for (auto& tile : map.tiles) tile.open |= tile.At() == beyondAStrait;
    Start();
    DrawLine(forest, beyondALake);
    EXPECT_EQ(Lines(), 0u);
    DrawLine(forest, beyondAStrait);
    EXPECT_EQ(Lines(), 0u) << "nor along the edge between two hexes of it";
    DrawLine(forest, city);
    EXPECT_EQ(Lines(), 1u) << "but along its shore";
}

TEST_F(RealFingersTest, AGlideEndsWithAMoveALockOrAFinger) {
    Start();
    auto& camera = Get<DragCamera>();
    camera.SetCameraSize(5);
    Fling();
    ASSERT_GT(DriftWithin(1), 100);

    const std::function<void()> moves[] = {
        [&] { camera.MoveCameraToHex(city); }, [&] { camera.MoveCameraToHexTween(city, 0.1f); },
        [&] { camera.ForceMoveCameraToHexTween(city); }, [&] { camera.PullTowards(city, 1); }};
    for (auto& move : moves) {
        Fling();
        move();
        Play(2);
        EXPECT_LT(OffMiddle(city), 1);
    }

    Fling();
    camera.SetIsCameraLocked(true);
    Play(1);
    camera.SetIsCameraLocked(false);
    EXPECT_EQ(DriftWithin(1), 0);

    Fling();
    Press(game->PointOf(forest));
    EXPECT_EQ(DriftWithin(1), 0) << "while a line is drawn";
    Lift();

    Fling();
    Play(0.7f);
    EXPECT_EQ(DriftWithin(1), 0) << "soon it is quite at rest, which signs wait for";
}

TEST_F(RealFingersTest, AFingerThatCatchesTheMovingMapTouchesNothingElse) {
    Start();
    auto& camera = Get<DragCamera>();
    DrawLine(forest, city);
    const auto tapLine = [&] {
        Press((game->PointOf(forest) + game->PointOf(city)) / 2);
        Lift();
    };
    Fling();
    Play(0.1f);
    tapLine();
    EXPECT_EQ(Lines(), 1u);
    tapLine();
    EXPECT_EQ(Lines(), 1u) << "not even with a double tap";
    Play(0.4f);
    tapLine();
    EXPECT_EQ(Lines(), 0u) << "but the next tap counts";
    DrawLine(forest, city);
    camera.MoveCameraToHexTween(city, 0.5f);
    Play(0.2f);
    tapLine();
    EXPECT_EQ(Lines(), 1u) << "nor while it moves to a sign's place";
    Play(1);
    tapLine();
    EXPECT_EQ(Lines(), 0u) << "but once it rests";
}

TEST_F(RealFingersTest, APinchFlingsNothing) {
    Start();
    const Vec2 thumb{400, 900};
    for (float ofThumb : {-1.f, -0.3f, 0.f, 1.f}) {
        SCOPED_TRACE(ofThumb);
        Get<DragCamera>().MoveCameraToHex(Hex{});
        Get<DragCamera>().SetCameraSize(9);
        for (int finger : {1, 2}) Glass().Press(finger, thumb + Vec2{100.f * static_cast<float>(finger), 0});
        Play(frame);
        for (int step = 1; step < 8; ++step) {
            const float way = 30.f * static_cast<float>(step);
            Glass().Move(1, thumb + Vec2{100 + ofThumb * way, 0});
            Glass().Move(2, thumb + Vec2{200 + way, 0});
            Play(frame);
        }
        Glass().Release(1);
        Play(frame);
        Glass().Release(2);
        Play(frame);
        EXPECT_EQ(DriftWithin(1), 0);
    }
}

TEST_F(RealFingersTest, TheCameraIsNotSentToAHexThatTheMapLacks) {
    Start();
    auto& camera = Get<DragCamera>();
    const Hex atSea{40, 0};
    const std::function<void()> moves[] = {[&] { camera.MoveCameraToHex(atSea); },
                                           [&] { camera.MoveCameraToHexTween(atSea, 1); },
                                           [&] { camera.ForceMoveCameraToHexTween(atSea); },
                                           [&] { camera.ForceMoveAndScaleCameraToHexBySpeed(atSea, 6); }};
    for (auto& move : moves) {
        Log::Capture log;
        const auto before = game->PointOf(city);
        move();
        Play(1.5f);
        EXPECT_EQ(game->PointOf(city), before);
        EXPECT_TRUE(log.Contains("Hex not find 40, 0"));
    }
}

TEST_F(RealFingersTest, AForcedMoveZoomsAlsoWhereTheCameraIsThereAlready) {
    Start();
    auto& camera = Get<DragCamera>();
    camera.MoveCameraToHex(Hex{});
    camera.ForceMoveAndScaleCameraToHexBySpeed(Hex{}, 5);
    Play(1.1f);
    EXPECT_EQ(camera.OrthographicSize(), 5);
    EXPECT_LT(OffMiddle(Hex{}), 1);
}

TEST_F(RealFingersTest, AFingerThatCameDownOnACityBreaksNoLine) {
    Start();
    DrawLine(forest, city);
    Get<PlayerPrefsService>().IsLongTapBreakConnectionEnabled = true;
    Press(game->PointOf(city));
    Play(0.4f);
    Slide({-13, 0}, 5);
    Play(0.5f);
    Lift();
    EXPECT_EQ(Lines(), 1u) << "it rested, then dragged the map along the line";

    Get<PlayerPrefsService>().IsLongTapBreakConnectionEnabled = false;
    Press(game->PointOf(city));
    Slide({-13, 0}, 1);
    Lift();
    EXPECT_EQ(Lines(), 1u) << "a tap that rolled a little";

    // The first tap closes the city's popup, and another one so soon counts as the second half of a double tap.
    for (auto [pause, lines] : {std::pair(0.5f, 1), std::pair(0.1f, 1), std::pair(0.5f, 0)}) {
        Play(pause);
        game->tester.Tap(game->PointOf(Hex{-1, 0}));
        EXPECT_EQ(Lines(), lines);
    }
}

TEST_F(RealFingersTest, FromFarAwayALineStartsJustBelowItsSmallBuilding) {
    Start();
    auto& camera = Get<DragCamera>();
    camera.SetCameraSize(camera.CameraSizeSettings().max);
    const Vec2 below = game->PointOf(forest) - Vec2{0, 70};
    game->tester.Drag(below, game->PointOf(city));
    EXPECT_EQ(Lines(), 1u);
    Get<ConnectionsService>().BreakBuildingConnections(At(forest));
    game->tester.Drag(below - Vec2{0, 35}, game->PointOf(city));
    EXPECT_EQ(Lines(), 0u) << "who lands farther away moves the map";
}

TEST_F(RealFingersTest, ADragOnASignOrAPinchOnAButtonIsMeantForTheMap) {
    Start();
    auto& interface = Get<UiHierarchyProvider>();
    int clicks = 0;
    const auto addButton = [&](Node& canvas, Hex hex) {
        auto& node = canvas.AddChild("Sign");
        node.place.size = {100, 100};
        node.SetStagePoint(game->PointOf(hex));
        node.LifeScope().Add(node.Add<Button>().Clicked.Connect([&clicks] { ++clicks; }));
        return Handle(node);
    };
    const auto sign = addButton(interface.worldCanvas, forest);
    DrawLine(forest, city);
    EXPECT_EQ(Lines(), 1u);
    EXPECT_EQ(clicks, 0);
    game->tester.Tap(game->PointOf(forest));
    EXPECT_EQ(clicks, 1);
    const auto& camera = Get<DragCamera>();
    const float sizeBefore = camera.OrthographicSize();
    Glass().Wheel(sign->StagePoint(), -1);
    Play(1);
    EXPECT_GT(camera.OrthographicSize(), sizeBefore) << "the wheel pinches too";
    sign->Remove();

    const auto button = addButton(interface.hud, Hex{0, 0});
    const Vec2 thumb = button->StagePoint(), finger = thumb + Vec2{0, 300};
    const auto pinch = [&](float secondsBetween) {
        Glass().Press(2, finger);
        Play(frame);
        Glass().Move(2, finger + Vec2{0, 100});
        Play(frame + secondsBetween);
        Press(thumb);
        Glass().Move(2, finger);
        Play(frame);
        Lift();
        Glass().Release(2);
        Play(1);
    };
    const float size = camera.OrthographicSize();
    Glass().Wheel(thumb, -1);
    Play(1);
    EXPECT_EQ(camera.OrthographicSize(), size) << "with both fingers on it, the button is meant, or its window";
    pinch(0);
    EXPECT_EQ(clicks, 1);
    EXPECT_GT(camera.OrthographicSize(), size);
    pinch(0.5f);
    EXPECT_EQ(clicks, 2) << "while one thumb drags the map, the other may tap";
}

TEST_F(RealFingersTest, LandStaysInSight) {
    std::erase_if(map.tiles, [](auto& tile) { return tile.At().q > 0 || tile.At().r < 0; });
    map.buildings.clear();
    Start();
    auto& camera = Get<DragCamera>();
    camera.SetCameraSize(camera.CameraSizeSettings().min);
    const auto isLandInSight = [&] {
        return std::ranges::any_of(Get<Map>().Tiles(), [&](auto& tile) {
            const auto [x, y] = game->PointOf(tile.hex);
            return x > 0 && x < 1080 && y > 0 && y < 1920;
        });
    };
    for (Vec2 corner : {Vec2{1, 1}, {1, -1}, {-1, 1}, {-1, -1}})
        for (int i = 0; i < 6; ++i) {
            const Vec2 middle{540, 960};
            game->tester.Drag(middle, middle - corner * 400);
            Play(0.5f);
            ASSERT_TRUE(isLandInSight()) << corner.x << " " << corner.y;
        }
}

TEST_F(RealFingersTest, AFlickGlidesAsFastAsItWasThoughStepsSeeNoneOfItsMovesOrTwo) {
    Start();
    auto& camera = Get<DragCamera>();
    const auto glide = [&](std::initializer_list<float> steps) {
        camera.SetCameraSize(5);
        camera.MoveCameraToHex(Hex{});
        Press(game->PointOf(Hex{0, -1}));
        for (float step : steps) Slide({step, 0}, 1);
        Lift();
        return DriftWithin(1.5f);
    };
    const float even = glide({20, 20, 20, 20, 20, 20});
    EXPECT_GT(glide({20, 20, 20, 20, 40, 0}), even / 2);
    EXPECT_LT(glide({20, 20, 20, 20, 0, 40}), even * 1.5f);
}

TEST_F(RealFingersTest, AFlickGoesAsFarWhereFramesAreSlow) {
    Start();
    auto& camera = Get<DragCamera>();
    const auto flick = [&](int touchesAFrame) {
        camera.SetCameraSize(5);
        camera.MoveCameraToHex(Hex{});
        const Vec2 start = game->PointOf(Hex{0, -1}), before = game->PointOf(city);
        Glass().Press(1, start);
        for (int touch = 1; touch <= 12; ++touch) {
            if (touch <= 6) Glass().Move(1, start + Vec2{20, 0} * static_cast<float>(touch));
            if (touch == 7) Glass().Release(1);
            if (touch % touchesAFrame == 0)
                Loop::Current().Advance(static_cast<double>(touchesAFrame) / Loop::stepsPerSecond);
        }
        Play(1.5f);
        return (game->PointOf(city) - before).Length();
    };
    const float usual = flick(1);
    EXPECT_GT(usual, 150);
    for (const int touchesAFrame : {2, 4, 6, 12})
        EXPECT_NEAR(flick(touchesAFrame), usual, usual / 5) << 60 / touchesAFrame << " frames a second";
}

TEST_F(RealFingersTest, ADragEndsAFlight) {
    Start();
    auto& camera = Get<DragCamera>();
    camera.SetCameraSize(5);
    camera.MoveCameraToHex(Hex{});
    camera.MoveCameraToHexTween(city, 0.7f);
    Play(0.1f);
    Press(game->PointOf(Hex{0, -1}));
    Slide({40, 0}, 2);
    const auto held = game->PointOf(city);
    Play(0.5f);
    EXPECT_EQ(game->PointOf(city), held);
    Lift();
}

}  // namespace
}  // namespace mapwright
