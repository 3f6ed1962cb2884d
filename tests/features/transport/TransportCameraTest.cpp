#include "features/transport/TransportCamera.h"

#include "RealGame.h"
#include "features/guides/GuideManager.h"
#include "features/transport/TransportTest.h"

namespace mapwright {
namespace {

// The real game on the small level, with a guide that runs until it is skipped.
class TransportFollow : public TransportTest {
protected:
    static Flow<> Idle() { co_await Seconds(1000); }

    void Start() {
        game.emplace(
            [this](Container& scene) {
                small.Install(scene);
                scene.Keep(LevelGuideSettings{{}, {"Idle"}});
                AddGuide(scene, {.name = "Idle",
                                 .invoker = "Idle",
                                 .isGuideAllowed = [this] { return isGuideAllowed; },
                                 .script = [] { return Idle(); }});
            },
            ScreenSettings(), OnlyGuides({"Idle"}));
        game->tester.Run(5);
        game->Get<DragCamera>().SetClampEnabled(false);
    }
    void StartGuide() {
        isGuideAllowed = true;
        ASSERT_TRUE(game->Get<GuideManager>().TryStartGuide("Idle"));
    }
    bool IsFollowed(const auto& vehicle) {
        game->tester.Run(0.5f);
        auto& camera = game->Get<DragCamera>();
        return (camera.MainCamera().position - camera.CalculateCameraMovePosition(vehicle.GetPose().position))
                   .Length() < 1e-3f;
    }
    void Touch() { game->tester.Tap(game->Get<DragCamera>().MainCamera().screen * 0.5f + Vec2{0, 200}); }

    bool isGuideAllowed = false;
    std::optional<RealGame> game;
};

TEST_F(TransportFollow, TheBoatOfANewRouteIsFollowedUntilATouchOrAGuide) {
    PlacePorts();
    Start();
    auto& port = game->Get<MapPortService>().Ports().front();
    game->Get<TryUnlockSectorCommand>().OnSectorUnlocked.Raise(2);
    game->tester.Run(1);
    EXPECT_TRUE(IsFollowed(port.boatAnimation));
    Touch();
    EXPECT_FALSE(IsFollowed(port.boatAnimation));

    game->Get<TransportCamera>().StartPortBoatFollow(port, 1.5f);
    Touch();
    EXPECT_TRUE(IsFollowed(port.boatAnimation)) << "the touch came too early";
    StartGuide();
    EXPECT_FALSE(IsFollowed(port.boatAnimation));
}

TEST_F(TransportFollow, AGuideFollowsTheTrainThatItSendsOffToItsNextStop) {
    Lay(Loop(), "-F-----S-----S----", 2);
    Start();
    game->tester.Run(30);
    auto& railroads = game->Get<RailroadService>();
    ASSERT_EQ(railroads.Trains().size(), 2);
    auto& station = *railroads.Railroads().at(0).Segments()[1].start;
    StartGuide();

    for (auto& train : railroads.Trains()) {
        Scope guide;
        const auto follow = guide.Start(game->Get<TransportCamera>().StartRailroadTrainFollow(station, 0));
        ASSERT_TRUE(game->application.loop.RunUntil([&] { return train.isRunning; }));
        EXPECT_EQ(train.path->start, &station);
        EXPECT_TRUE(IsFollowed(train));
        ASSERT_TRUE(game->application.loop.RunUntil([&] { return follow.IsOver(); }));
        EXPECT_NEAR(train.Progress(), train.path->EndProgress(), 1e-4f);
    }
}

}  // namespace
}  // namespace mapwright
