#include "engine/flow/Commands.h"
#include "features/transport/TransportTest.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr float hexWidth = 1.732f;

class Railroads : public TransportTest {
protected:
    // "1-7 5": from the hex at place 1 to that at place 7, over five rails.
    static std::string Describe(const RailroadSegment& segment, const std::vector<Hex>& hexes) {
        auto place = [&](auto* part) { return std::ranges::find(hexes, part->building->hex) - hexes.begin(); };
        return fmt::format("{}-{} {}", place(segment.start), place(segment.end), segment.rails.size());
    }
    std::vector<std::string> NextRuns(const std::vector<Hex>& hexes, std::size_t count) {
        std::vector<std::string> runs;
        const auto starts = Movement().OnTrainStart.Connect([&](auto& run) { runs.push_back(Describe(run, hexes)); });
        PlayUntil([&] { return runs.size() == count; });
        return runs;
    }
    const RailroadTrain& Train() { return Trains().front(); }
    float PlayUntilRunning() {
        return PlayUntil([&] { return !Trains().empty() && Train().isRunning; });
    }
    float PlayUntilArrival() {
        return PlayUntil([&] { return !Train().isRunning; });
    }
};

TEST_F(Railroads, AreWalkedFromTheirFirstStationAndRunAsFarAsTheyAreOpen) {
    struct Case {
        std::vector<Hex> hexes;
        std::string letters;
        bool isClockwise, isClosed;
        std::vector<std::string> segments, runs;
    };
    const Case cases[] = {
        {Loop(),
         "-F-----S---S------",
         true,
         true,
         {"1-7 5", "7-11 3", "11-1 7"},
         {"1-7 5", "7-11 3", "11-1 7", "1-7 5"}},
        {Loop(), "-F-----S---S------", false, true, {"1-11 7", "11-7 3", "7-1 5"}, {"1-11 7", "11-7 3"}},
        {Loop(), "-F-----S---S--x---", true, true, {"1-7 5", "7-11 3", "11-1 7"}, {"1-7 5", "7-11 3", "1-7 5"}},
        {Loop(), "-F--x--S---S------", true, true, {"1-7 5", "7-11 3", "11-1 7"}, {"7-11 3", "11-1 7", "7-11 3"}},
        {Loop(), "-F----------------", true, true, {"1-1 17"}, {"1-1 17", "1-1 17"}},
        {Straight(), "F--S-S--", true, false, {"0-3 2", "3-5 1"}, {"0-3 2", "3-5 1", "0-3 2"}},
        {Straight(), "TF---S--T", true, false, {"0-1 0", "1-5 3", "5-8 0"}, {"0-1 0", "1-5 3", "5-1 2", "1-5 3"}},
        {Straight(), "F---S--T", true, false, {"0-4 3", "4-7 0"}, {"0-4 3", "4-7 0", "0-4 3"}},
        // No trains run on these.
        {Straight(), "F-x-S", true, false, {"0-4 3"}, {}},
        {Straight(), "S---S", true, false, {}, {}},
        {Straight(), "F---T", true, false, {"0-4 0"}, {}},
        {Straight(), "F", true, false, {}, {}},
    };
    const auto empty = small.map;
    for (auto& [hexes, letters, isClockwise, isClosed, segments, runs] : cases) {
        SCOPED_TRACE(letters);
        small.map = empty;
        Lay(hexes, letters, 1, isClockwise);
        Load();
        EXPECT_EQ(Line().IsClosed(), isClosed);
        std::vector<std::string> found;
        float length = 0;
        for (auto& segment : Line().Segments()) found.push_back(Describe(segment, hexes)), length += segment.Lenght();
        EXPECT_EQ(found, segments);
        if (isClosed) EXPECT_NEAR(length, 1, 1e-4f);
        EXPECT_EQ(NextRuns(hexes, runs.size()), runs);
        level->Play(30);
        EXPECT_EQ(Trains().size(), runs.empty() ? 0 : 1);
        level->Get<MapComposer>().FinishLevel();
    }
}

TEST_F(Railroads, AnOpenLineWaitsForItsLastRailAndTakesItsLimitFromItsSecondStation) {
    Lay(Straight(), "F-x-----S");
    small.map.railroadData.back().maxTrainCount = 2;
    Load();
    level->Play(2);
    EXPECT_EQ(level->At({-3, 0}).connectable.maxInTransfersCount, 0);
    EXPECT_EQ(level->Get<Transport>().DestinationOf(level->At({-4, 0})), nullptr);

    level->Get<OpenHexCommand>().OpenHexForFree({-2, 0});
    level->Play(60);
    EXPECT_EQ(Trains().size(), 2);
    EXPECT_EQ(level->Get<Transport>().DestinationOf(level->At({4, 0})), &level->At({-4, 0}));
}

TEST_F(Railroads, ATrainGrowsInLoadsRunsAndDeliversOnTime) {
    Lay(Straight(), "F---S---S");
    Load();
    Send({-4, 0}, 50);
    Send({-4, 0}, 50, "planks");
    Stop({0, 0}).MoveAllToSendFromModelStorage("planks");
    Stop({0, 0}).MoveAllToSendFromModelStorage(Constants::UserResource::CITY_EXP);

    EXPECT_NEAR(PlayUntilRunning(), 0.9f, 0.02f) << "it appears, stops and takes on carts";
    EXPECT_THAT(Train().cargo, ElementsAre("planks", "wood"));
    EXPECT_EQ(CountOf(Stop({-4, 0}).ToSendResource()), 20);
    EXPECT_FALSE(Train().IsTrainVfxActive());
    level->Play(2);
    EXPECT_TRUE(Train().IsTrainVfxActive());
    EXPECT_NEAR(Train().GetPose().position.x - Train().GetCartPose(1).position.x, 2, 0.01f);
    EXPECT_THAT(level->Get<Commands>().State(), HasSubstr(R"("from":{"q":-4,"r":0},"to":{"q":0,"r":0})"));

    level->Get<EconomyBonuses>().speedBoost = 2;
    EXPECT_NEAR(PlayUntilArrival(), (4 * hexWidth / 2 - 2) / 2, 0.02f);
    EXPECT_NEAR(Train().GetPose().position.x, 0, 0.01f);
    EXPECT_EQ(Storage({0, 0}).Count(), 0);
    EXPECT_NEAR(PlayUntilRunning(), 0.6f, 0.02f) << "the booster doesn't hurry a stop";
    EXPECT_EQ(Storage({0, 0}).Count(), 30);
    EXPECT_THAT(Train().carts, ElementsAre("planks"));

    // The last station sends to the first, by the train that appears there next.
    Send({4, 0}, 4, Constants::UserResource::CITY_EXP);
    PlayUntil([&] { return !Train().isLive; });
    EXPECT_EQ(Storage({4, 0}, "planks").Count(), 30);
    PlayUntilRunning();
    EXPECT_EQ(Storage({-4, 0}, Constants::UserResource::CITY_EXP).Count(), 4);
}

TEST_F(Railroads, GoodsArriveAlsoIfNoVisitIsAsLongAsATrip) {
    Lay(Straight(), "F-------S");
    Load();
    Send({-4, 0}, 50);
    for (int visit = 0; visit < 3; ++visit) {
        level->Play(1);
        Load();
    }
    EXPECT_EQ(Storage({4, 0}).Count(), 50);
}

TEST_F(Railroads, GoodsAndCartsGoThroughTheTunnelsToTheFirstStation) {
    Lay(Straight(), "TF---S--T");
    Load();
    Send({1, 0}, 9);
    NextRuns(Straight(), 3);
    const float seconds = PlayUntil([&] { return Train().GetPose().position.x < 0; });
    EXPECT_NEAR(seconds, 3 * hexWidth / 2, 0.03f);
    EXPECT_GT(Train().GetCartPose(0).position.x, 3 * hexWidth) << "the cart hasn't reached the tunnel yet";
    EXPECT_NEAR(PlayUntilArrival(), hexWidth / 2, 0.03f);
    PlayUntilRunning();
    EXPECT_EQ(Storage({-3, 0}).Count(), 9);
}

TEST_F(Railroads, TrainsOnALoopKeepTheirDistanceAndStayOnTheTrack) {
    const auto loop = Loop();
    Lay(loop, "-F--S-----S---S---", 3);
    Load();
    level->Play(60);
    ASSERT_EQ(Trains().size(), 3);
    // Loaded trains stop longer than empty ones, which could catch up with them.
    for (int step = 0; step < 60 * 600; ++step) {
        if (Train().isRunning && Train().path->end == Line().Railroad()[0] && Train().runFraction == 0)
            Send(loop[1], 5);
        level->Step();
        for (auto& train : Trains()) {
            ASSERT_EQ(hexLayout.PixelToHex(train.GetPose().position).HexRound().Length(), 3);
            for (auto& other : Trains())
                ASSERT_TRUE(&other == &train || (other.GetPose().position - train.GetPose().position).Length() > 4)
                    << step;
        }
    }
}

TEST_F(Railroads, ATrainThatIsStartedAnewForgetsItsRun) {
    const auto loop = Loop();
    Lay(loop, "-F-----S-----S----");
    Load();
    auto& station = *level->Get<RailroadService>().Find(level->At(loop[13]));
    EXPECT_EQ(Movement().RestartTrainFrom(station), nullptr);
    level->Play(3);
    int arrivals = 0;
    const auto counting = Movement().OnAnimationComplete.Connect([&] { ++arrivals; });

    EXPECT_EQ(Movement().RestartTrainFrom(station), &Train());
    EXPECT_THAT(NextRuns(loop, 2), ElementsAre("13-1 5", "1-7 5"));
    EXPECT_EQ(arrivals, 1);
    EXPECT_EQ(Trains().size(), 1);
}

}  // namespace
}  // namespace mapwright
