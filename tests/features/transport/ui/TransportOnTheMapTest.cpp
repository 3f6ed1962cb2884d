#include "TransportGame.h"
#include "features/transport/ui/CargoLabels.h"
#include "features/transport/ui/StopLabels.h"
#include "features/transport/ui/TrainView.h"
#include "world/connections/ConnectionBlocker.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

class TransportOnTheMapTest : public TransportGame {
protected:
    // How many triangles the layer draws by itself.
    std::size_t TrianglesOf(IMapLayer& layer) {
        WorldBatch batch;
        auto& camera = Get<DragCamera>().MainCamera();
        application.painter.Begin(camera.screen, 1);
        layer.AddTo({batch, camera, 0});
        batch.Draw(application.painter, camera);
        return std::as_const(application.painter).List().Indices().size() / 3;
    }
    // How often the clip has been played since the last call.
    std::ptrdiff_t TakePlayCount(std::string_view clip) {
        return std::ranges::count(application.sound.TakePlayed(), fmt::format("Assets/Sounds/{}.ogg", clip));
    }
    // The building that a lesson connects to the station or port.
    const Building* NearestSender(const Building& stop) {
        const Building* nearest = nullptr;
        for (auto& other : Get<Buildings>().All())
            if (&other != &stop && other.open && other.data->maxOutTransfersCount != 0 && Sees(stop, other) &&
                (!nearest || other.hex.Distance(stop.hex) < nearest->hex.Distance(stop.hex)))
                nearest = &other;
        return nearest;
    }
    bool Sees(const Building& from, const Building& to) {
        return !IsConnectionIntersected(Get<Map>(), Get<Buildings>(), from, to);
    }
};

TEST_F(TransportOnTheMapTest, AStationTurnsRedOverGoodsThatNoLineTakesAndItsBarFollowsTheTrain) {
    Enter(trainLevel, 2);
    auto& labels = Get<StopLabels>();
    auto& station = *FirstSegment().end->building;
    station.FindByResource(Goods(0))->Add(1000);
    tester.Run(2.2f);
    EXPECT_EQ(labels.RednessOf(station), 1);
    EXPECT_EQ(labels.RednessOf(Station()), 0);
    Connect(station, BuildingCalled("iron_crusher"));
    tester.Run(2.2f);
    EXPECT_EQ(labels.RednessOf(station), 1) << "it takes other goods";
    Connect(station, BuildingCalled("city"));
    tester.Run(2.2f);
    EXPECT_EQ(labels.RednessOf(station), 0);

    auto& train = Get<RailroadService>().Trains().at(0);
    RunUntil([&] { return train.isRunning && train.path->end->building == &station && train.runFraction > 0.5f; });
    EXPECT_EQ(labels.FillOf(station), train.runFraction);
    EXPECT_EQ(labels.FillOf(Station()), 0);
    RunUntil([&] { return !train.isRunning; });
    EXPECT_EQ(labels.FillOf(station), 0);
}

TEST_F(TransportOnTheMapTest, APortsBarFillsWhileGoodsSailToItsPartnerWhichTurnsRedOverThem) {
    Enter(boatLevel, 1);
    auto& labels = Get<StopLabels>();
    auto& port = OutgoingPort();
    auto& partner = port.paired->building;
    Unlock(2);
    tester.Run(1);
    port.building.FindByResource(Goods(0))->Add(10);
    AdapterOf(port.building).MoveAllToSendFromModelStorage(Goods(0));
    EXPECT_EQ(labels.FillOf(port.building), 0);

    RunUntil([&] { return port.boatAnimation.isBackwards.Get(); });
    tester.Run(port.boatAnimation.Duration() / 2);
    EXPECT_NEAR(labels.FillOf(port.building), 0.5f, 0.01f);
    Get<EconomyBonuses>().speedBoost = 3;
    tester.Run(port.boatAnimation.Duration() / 12);
    EXPECT_NEAR(labels.FillOf(port.building), 0.75f, 0.01f);
    EXPECT_EQ(labels.FillOf(partner), 0);
    EXPECT_EQ(labels.RednessOf(port.building), 0);

    RunUntil([&] { return !port.boatAnimation.isBackwards.Get(); });
    tester.Run(1.1f);
    EXPECT_EQ(labels.FillOf(port.building), 0);
    EXPECT_EQ(labels.RednessOf(partner), 1);
}

TEST_F(TransportOnTheMapTest, APortsBarWaitsForItsBoatToSetOut) {
    Enter(boatLevel, 1);
    auto& port = OutgoingPort();
    port.building.FindByResource(Goods(0))->Add(10);
    AdapterOf(port.building).MoveAllToSendFromModelStorage(Goods(0));
    Unlock(2);
    ASSERT_THAT(port.boatCargo, SizeIs(1));
    EXPECT_EQ(Get<StopLabels>().FillOf(port.building), 0);
}

TEST_F(TransportOnTheMapTest, ATrainIsHeardWhenItArrivesNearby) {
    Enter(trainLevel, 2);
    auto& train = Get<RailroadService>().Trains().at(0);
    RunUntil([&] { return train.isRunning; });
    TakePlayCount("railroad_station");
    RunUntil([&] { return train.runFraction > 0.9f; });
    EXPECT_EQ(TakePlayCount("railroad_station"), 0);
    RunUntil([&] { return !train.isRunning; });
    EXPECT_EQ(TakePlayCount("railroad_station"), 1);

    const auto fromStation = [&](const HexTile& tile) { return tile.hex.Distance(Station().hex); };
    LookAt(std::ranges::max(Get<Map>().Tiles(), {}, fromStation).hex);
    for (int arrivals = 0; arrivals < 4; ++arrivals) {
        RunUntil([&] { return train.isRunning; });
        RunUntil([&] { return !train.isRunning; });
    }
    EXPECT_EQ(TakePlayCount("railroad_station"), 0) << "far away";
}

TEST_F(TransportOnTheMapTest, BoatsAreHeardWhileTheyAreNear) {
    Enter(boatLevel, 1);
    LookAt(OutgoingPort().building.hex);
    EXPECT_EQ(TakePlayCount("ship_loop"), 0);
    Unlock(2);
    tester.Run(20);
    EXPECT_EQ(TakePlayCount("ship_loop"), 2) << "once for each boat of the route";

    tester.Tap(PointOf(OutgoingPort().building.hex + Hex(3, -1)));  // on the sea; the camera leaves the boat
    LookAt(BuildingCalled("rocket").hex);
    tester.Run(1);  // the boats' sounds fade
    LookAt(OutgoingPort().building.hex);
    EXPECT_EQ(TakePlayCount("ship_loop"), 2) << "they had given up their voices";
}

TEST_F(TransportOnTheMapTest, CargoStandsThreeToARowWithoutGaps) {
    std::vector<ResourceId> cargo;
    for (std::size_t i = 0; i < 7; ++i) cargo.push_back(Goods(i));
    cargo.insert(cargo.begin() + 1, ResourceId("unknown"));
    EXPECT_THAT(Get<CargoLabels>().RowsOf(cargo), ElementsAre(SizeIs(3), SizeIs(3), SizeIs(1)));
}

TEST_F(TransportOnTheMapTest, ALocomotiveVanishesInOneTunnelAndComesOutOfTheOther) {
    Enter(trainLevel, 2);
    application.commands.Run("zoom 15");
    LookAt(FirstSegment().rails[2]->building->hex);
    auto& view = Get<TrainView>();
    auto& train = Get<RailroadService>().Trains().at(0);
    RunUntil([&] { return train.isRunning && train.path->start->building == &Station(); });
    const auto whole = TrianglesOf(view);
    RunUntil([&] { return train.way > 0.999f; });
    EXPECT_LT(TrianglesOf(view), whole / 20) << "only its smoke is left";
    RunUntil([&] { return !train.isRunning; });
    EXPECT_GT(TrianglesOf(view), whole * 3 / 4);
}

TEST_F(TransportOnTheMapTest, TheFirstRailroadFitsItsLesson) {
    Enter(trainLevel, 2);
    auto* sender = NearestSender(Station());
    ASSERT_TRUE(sender && sender->generator);
    EXPECT_LE(sender->hex.Distance(Station().hex), 3);
    auto &end = *FirstSegment().end->building, &city = BuildingCalled("city");
    EXPECT_EQ(Get<Map>().At(end.hex).sector, Get<Map>().At(city.hex).sector);
    EXPECT_TRUE(Sees(end, city));
}

TEST_F(TransportOnTheMapTest, NoLineCanDoTheWorkOfTheFirstTrains) {
    Enter(trainLevel, 3);
    auto sectorOf = [&](const Building& building) { return Get<Map>().At(building.hex).sector; };
    for (auto& from : Get<Buildings>().All()) {
        if (sectorOf(from) == 1 || !(from.generator || from.kind->isWarehouse)) continue;
        for (auto& to : Get<Buildings>().All()) {
            if (sectorOf(to) == sectorOf(from) || !(to.Type() == BuildingTypes::City || to.kind->isWarehouse)) continue;
            EXPECT_FALSE(Sees(from, to)) << from.data->title << " sees " << to.data->title;
        }
    }
}

TEST_F(TransportOnTheMapTest, TheFirstPortFitsItsLesson) {
    Enter(boatLevel, 1);
    EXPECT_TRUE(OutgoingPort().building.open);
    EXPECT_EQ(NearestSender(OutgoingPort().building), &BuildingCalled("flour_factory")) << "the island needs bread";
}

}  // namespace
}  // namespace mapwright
