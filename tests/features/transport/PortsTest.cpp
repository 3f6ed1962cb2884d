#include "engine/base/Log.h"
#include "engine/flow/Commands.h"
#include "features/transport/TransportTest.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Ports : public TransportTest {
protected:
    PortBoatAnimation& Boat() { return PortAt(outPort).boatAnimation; }
    float PlayUntilBackwards(bool isBackwards) {
        return PlayUntil([&] { return Boat().isBackwards.Get() == isBackwards; });
    }
};

TEST_F(Ports, PairUpBySectorAndOnlyPairsTakeAColour) {
    constexpr Hex second{0, -4}, lonely{5, -3}, laterOut{0, 0}, laterIn{5, 0};
    for (auto& tile : small.map.tiles)
        if (tile.q == 5) tile.sector = tile.r < -3 ? 2 : tile.r < 0 ? 3 : 4;
    PlacePort(laterOut, 4);
    PlacePort(laterIn, 0);
    PlacePorts();
    PlacePort(second, 2);
    PlacePort(lonely, 0);
    Load();
    EXPECT_EQ(PortAt(inPort).paired, &PortAt(outPort));
    EXPECT_EQ(PortAt(inPort).variant, 0);
    EXPECT_EQ(PortAt(laterOut).variant, 1);
    for (Hex hex : {second, lonely}) EXPECT_FALSE(PortAt(hex).paired || PortAt(hex).variant);
    ASSERT_EQ(PortAt(laterOut).dottedLine.size(), 4);
    EXPECT_NEAR(PortAt(laterOut).dottedLine.front().x, 1, 1e-3f);
    EXPECT_NEAR(PortAt(laterOut).dottedLine.back().x, PortAt(laterIn).Position().x - 1, 1e-3f);
}

TEST_F(Ports, ARouteOpensWithItsSectorAndIsOpenAgainAfterARestart) {
    PlacePorts();
    Load();
    int openedHexes = 0;
    const auto counting = level->Get<Signals>().Get<MapOpenTileSignal>().Connect([&] { ++openedHexes; });
    Send(outPort, 100);
    level->Play(20);
    EXPECT_FALSE(PortAt(outPort).IsRouteOpen());

    Unlock(2);
    EXPECT_EQ(openedHexes, 1);
    EXPECT_TRUE(level->At(inPort).open && PortAt(inPort).IsRouteOpen());
    EXPECT_THAT(PortAt(outPort).dottedLine, IsEmpty());
    EXPECT_NEAR(PlayUntil([&] { return Storage(inPort).Count() == 30; }), 0.5f, 0.02f) << "the first load";

    Load();
    EXPECT_THAT(PortAt(outPort).dottedLine, IsEmpty());
    EXPECT_EQ(Storage(inPort).Count(), 60) << "what was at sea is delivered at once";
}

TEST_F(Ports, BoatsSailOutAndBackAndShowWhatIsMeantForThePortAhead) {
    PlacePorts();
    Load();
    Unlock(2);
    level->Play(0.5);
    Send(outPort, 100);
    Send(inPort, 5, "planks");
    level->Play(3);
    EXPECT_NEAR(Boat().GetPose().position.x - PortAt(outPort).Position().x, 2.5f, 0.03f);
    EXPECT_NEAR(PlayUntil([&] { return !Boat().HasWake(); }), 3, 0.04f);
    EXPECT_NEAR(PlayUntilBackwards(true), 0.2f, 0.02f);
    EXPECT_THAT(PortAt(outPort).boatCargo, ElementsAre("planks"));
    EXPECT_THAT(PortAt(inPort).boatCargo, ElementsAre("wood"));
    EXPECT_THAT(level->Get<Commands>().State(), HasSubstr(R"("boats":[{"line":2,"from":{"q":5,"r":-5})"));
    EXPECT_NEAR(Boat().GetPose().forward.x, 1, 0.01f);
    level->Play(1);
    EXPECT_NEAR(Boat().GetPose().forward.x, -1, 0.01f) << "it has turned round";

    level->Get<EconomyBonuses>().speedBoost = 2;
    level->Get<EconomyBonuses>().shipCapacityPercent = 10;
    EXPECT_NEAR(PlayUntilBackwards(false), 5.2f / 2, 0.03f);
    EXPECT_EQ(Storage(outPort, "planks").Count(), 5);
    EXPECT_EQ(Storage(inPort).Count(), 30);
    EXPECT_EQ(CountOf(Stop(inPort).InQueueResource()), 33);
    EXPECT_THAT(PortAt(outPort).boatCargo, ElementsAre("wood"));
    EXPECT_THAT(PortAt(inPort).boatCargo, IsEmpty());

    Send(inPort, 100, "planks");
    PlayUntilBackwards(true);
    EXPECT_EQ(CountOf(Stop(outPort).InQueueResource(), "planks"), 33) << "the larger hold counts both ways";
}

TEST_F(Ports, TheWindTurnsTheVanesOfOpenRoutesOnce) {
    PlacePorts();
    PlacePort({0, 0}, 0);
    Load();
    Unlock(2);
    level->Play(9.9);
    EXPECT_EQ(PortAt(outPort).weatherVane.Angle(), 0);
    level->Play(21);
    const float wind = PortAt(outPort).weatherVane.Angle();
    EXPECT_NE(wind, 0);
    level->Play(60);
    EXPECT_EQ(PortAt(inPort).weatherVane.Angle(), wind);
    EXPECT_EQ(PortAt({0, 0}).weatherVane.Angle(), 0);
}

TEST_F(Ports, RoundACapeTheOtherBoatTakesAsLongAsTheOutgoingOne) {
    PlacePorts();
    small.map.portData.back().boatTrajectoryPoints.push_back({-4, 0, 2});
    Load();
    Unlock(2);
    auto& other = PortAt(inPort).boatAnimation;
    ASSERT_GT(other.Course().Length(), Boat().Course().Length() + 1);
    EXPECT_EQ(Boat().Duration(), Boat().Course().Length() / PortBoatAnimation::speed);
    for (int second = 0; second < 60; ++second) {
        level->Play(1);
        EXPECT_EQ(Boat().isBackwards.Get(), other.isBackwards.Get()) << second;
        EXPECT_EQ(Boat().LegFraction(), other.LegFraction()) << second;
    }
}

TEST_F(Ports, ABoatWithoutACourseSailsStraightAcross) {
    PlacePorts();
    small.map.portData.front().boatTrajectoryPoints.clear();
    Load();
    Log::Capture log;
    Unlock(2);
    EXPECT_TRUE(log.Contains("(1, -5) has no course"));
    EXPECT_NEAR(Boat().Course().Length(), 4 * 1.732f - 2, 0.01f);
}

}  // namespace
}  // namespace mapwright
