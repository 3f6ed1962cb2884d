#include "engine/base/Random.h"
#include "features/transport/TransportTest.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::Pair;
using testing::SizeIs;

class TransportGoods : public TransportTest {
protected:
    std::string Saved(std::string_view record) {
        level->Get<SaveService>().Commit();
        return level->Get<DatabaseService>().TryReadRaw(record).value_or("");
    }
};

TEST_F(TransportGoods, SelectingTakesAllThatIsAndComesAndDeselectingGivesItBack) {
    PlacePorts();
    Load();
    auto& port = Stop(outPort);
    Storage(outPort).Add(7, a);
    Storage(outPort).Add(3, b);
    EXPECT_THAT(port.GetHintResources(), ElementsAre("wood"));
    int changes = 0;
    const auto counting = port.Change.Connect([&] { ++changes; });

    port.MoveAllToSendFromModelStorage("nothing that it stores");
    port.MoveAllToModelFromSendStorage("wood");
    port.MoveAllToSendFromModelStorage("wood");
    EXPECT_EQ(std::exchange(changes, 0), 1);
    EXPECT_THAT(port.IncomingCargo(), IsEmpty()) << "selecting is no cargo";
    Storage(outPort).Add(1, c);
    EXPECT_EQ(Storage(outPort).Count(), 0);
    EXPECT_EQ(CountOf(port.ToSendResource()), 11);
    EXPECT_THAT(port.GetHintResources(), IsEmpty());

    changes = 0;
    port.MoveAllToModelFromSendStorage("wood");
    EXPECT_EQ(changes, 4) << "one for each producer, and one at the end";
    EXPECT_THAT(port.ToSendResource(), IsEmpty());
    EXPECT_EQ(Storage(outPort).Count(), 11);
    EXPECT_EQ(Storage(outPort).Sources().AmountOf(b), 3);
}

TEST_F(TransportGoods, ATripTakesItsCapacityOfEachKindAndTheRecordTellsFromWhom) {
    PlacePorts();
    Load();
    Send(outPort, 25);
    Storage(outPort).Add(10, b);
    Send(outPort, 5, "planks");
    Stop(inPort).MoveToQueueFromSendStorage(Stop(outPort), 30);

    const auto* expected = R"({"currentLevelName":"Small","data":[{"Key":{"q":1,"r":-5,"s":4},"Value":{"toSend":{)"
                           R"("wood":{"sourceResources":[{"Key":1,"Value":0},{"Key":2,"Value":5}]},)"
                           R"("planks":{"sourceResources":[{"Key":1,"Value":0}]}},)"
                           R"("inQueue":{"wood":{"sourceResources":[]},"planks":{"sourceResources":[]}}}},)"
                           R"({"Key":{"q":5,"r":-5,"s":0},"Value":{"toSend":{},"inQueue":{)"
                           R"("wood":{"sourceResources":[{"Key":1,"Value":25},{"Key":2,"Value":5}]},)"
                           R"("planks":{"sourceResources":[{"Key":1,"Value":5}]}}}}]})";
    EXPECT_EQ(Saved(Constants::Database::MAP_PORT_USER_DATA), expected);
    Load();
    EXPECT_EQ(Saved(Constants::Database::MAP_PORT_USER_DATA), expected);

    Stop(inPort).MoveAllToSendFromModelStorage("planks");
    Stop(inPort).MoveToModelStorageFromInQueue();
    EXPECT_EQ(Storage(inPort).Sources().AmountOf(b), 5);
    EXPECT_EQ(CountOf(Stop(inPort).ToSendResource(), "planks"), 5) << "what it sends itself travels on";
    EXPECT_THAT(Stop(inPort).InQueueResource(), IsEmpty());
}

TEST_F(TransportGoods, ProducersAreCountedAlsoWhenTheyCameWhileTheirKindWasSelected) {
    constexpr Hex forest{0, -4}, otherForest{2, -4}, warehouse{1, -3};
    PlacePorts();
    small.Place("Forest", forest);
    small.Place("Forest", otherForest);
    small.Place("Warehouse", warehouse);
    Load();
    auto& lines = level->Get<ConnectionsService>();
    lines.Create(level->At(forest), level->At(outPort));
    lines.Create(level->At(forest), level->At(warehouse));
    lines.Create(level->At(warehouse), level->At(outPort));
    Stop(outPort).MoveAllToSendFromModelStorage("wood");
    lines.Create(level->At(otherForest), level->At(outPort));
    EXPECT_THAT(Stop(outPort).GetPotentialResource(), IsEmpty());

    Stop(outPort).MoveAllToModelFromSendStorage("wood");
    EXPECT_THAT(Stop(outPort).GetPotentialResource(), ElementsAre(Pair("wood", 2)));
    lines.BreakBuildingConnections(level->At(otherForest));
    EXPECT_THAT(Stop(outPort).GetPotentialResource(), ElementsAre(Pair("wood", 1)));

    Storage(outPort).Add(1, a);
    EXPECT_THAT(Stop(outPort).GetHintResources(), ElementsAre("wood"));
    lines.Create(level->At(outPort), level->At(warehouse));
    EXPECT_THAT(Stop(outPort).GetHintResources(), IsEmpty()) << "the line takes it";
}

TEST_F(TransportGoods, TheRecordsEndWithTheLevelButOutlastASceneWithoutRailroads) {
    Lay(Straight(), "F---S");
    PlacePorts();
    Load();
    Send({-4, 0}, 12);
    Send(outPort, 12);
    level->Get<ConnectionsService>().Create(level->At({-4, 0}), level->At(outPort));
    level->At({-4, 0}).FindByResource("planks")->Add(7, a);

    small.config.isRailroadFeatureEnabled = 2;
    for (int start = 0; start < 2; ++start) Load();
    level->Play(5);
    EXPECT_THAT(Trains(), IsEmpty());
    EXPECT_THAT(level->Get<ConnectionsService>().AllConnections(), IsEmpty());
    EXPECT_EQ(level->Get<Transport>().StorageAdapterOf(level->At({-4, 0})), nullptr);
    small.config.isRailroadFeatureEnabled = 1;
    Load();
    EXPECT_EQ(CountOf(Stop({-4, 0}).ToSendResource()), 12);
    EXPECT_EQ(level->At({-4, 0}).FindByResource("planks")->Count(), 7);
    EXPECT_THAT(level->Get<ConnectionsService>().AllConnections(), SizeIs(1));

    level->Get<MapComposer>().FinishLevel();
    Load();
    for (auto record : {Constants::Database::RAILROAD_USER_DATA, Constants::Database::MAP_PORT_USER_DATA})
        EXPECT_THAT(Saved(record), Not(HasSubstr("wood")));
}

TEST_F(TransportGoods, CapacitiesAreRoundedUp) {
    Load();
    for (auto [percent, capacity] : {std::pair(0.f, 30), {5.f, 32}, {10.f, 33}, {25.f, 38}}) {
        level->Get<EconomyBonuses>().railwayCapacityPercent = percent;
        EXPECT_EQ(level->Get<TrainCargoHandler>().RailroadCapacity(), capacity);
        level->Get<EconomyBonuses>().shipCapacityPercent = percent;
        EXPECT_EQ(level->Get<MapPortService>().ShipCapacity(), capacity);
    }
}

// Goods go round by train, line and boat for two hours, while everything that a player can do happens to them.
TEST_F(TransportGoods, NoUnitIsEverLostOrDoubled) {
    const auto loop = Loop();
    const std::vector<Hex> stops = {loop[1], loop[7], loop[13], outPort, inPort};
    const std::vector<ResourceId> kinds = {"wood", "planks"};
    Lay(loop, "-F-----S-----S----", 3);
    PlacePorts();
    Load();
    Unlock(2);
    level->Get<ConnectionsService>().Create(level->At(loop[13]), level->At(outPort));
    level->Get<ConnectionsService>().Create(level->At(inPort), level->At(loop[7]));
    for (auto kind : kinds) {
        Storage(loop[1], kind).Add(170, a);
        Storage(outPort, kind).Add(45, b);
    }

    auto count = [&](ResourceId kind, BuildingId producer) {
        Amount sum = 0;
        for (Hex hex : stops) {
            sum += Storage(hex, kind).Sources().AmountOf(producer);
            for (auto* store : {&Stop(hex).ToSendResource(), &Stop(hex).InQueueResource()})
                for (auto& [stored, units] : *store) sum += stored == kind ? units.AmountOf(producer) : 0;
            EXPECT_FALSE(Stop(hex).IsSelected(kind) && !Storage(hex, kind).Empty()) << "goods missed their turn";
        }
        for (auto& flying : level->Get<ConnectionsService>().FlyingResources())
            sum += flying.target->Resource() == kind && flying.unit.sourceBuildingId == producer;
        return sum;
    };
    auto kill = [&] {
        level->Get<SaveService>().Commit();
        auto& database = level->Get<DatabaseService>();
        const auto lastSave = database.GetState();
        level->Play(7);
        ASSERT_TRUE(database.OverwriteData(lastSave));  // and nothing later reaches the file
        Load();
    };

    std::mt19937_64 chance(23);
    std::map<int, int> trips;  // how often goods were seen on their way to each stop
    for (int turn = 0; turn < 2400; ++turn) {
        auto& stop = Stop(Random::Pick(stops, chance));
        const auto kind = Random::Pick(kinds, chance);
        const int deed = Random::Range(0, 40, chance);
        if (deed < 16) stop.MoveAllToSendFromModelStorage(kind);
        if (deed >= 16 && deed < 26) stop.MoveAllToModelFromSendStorage(kind);
        if (deed == 26) level->Get<EconomyBonuses>().speedBoost = Random::Range(1.f, 4.f, chance);
        if (deed == 27) level->Get<EconomyBonuses>().railwayCapacityPercent += 15;
        if (deed == 28) Movement().RestartTrainFrom(*level->Get<RailroadService>().Find(level->At(loop[7])));
        if (deed == 29) Load();
        if (deed == 30) kill();
        level->Play(Random::Range(0.f, 6.f, chance));

        for (auto counted : kinds) {
            ASSERT_EQ(count(counted, a), 170) << "turn " << turn << ", deed " << deed;
            ASSERT_EQ(count(counted, b), 45) << "turn " << turn << ", deed " << deed;
        }
        for (Hex hex : stops) trips[level->At(hex).place] += !Stop(hex).IncomingCargo().empty();
    }
    for (auto [stop, seen] : trips) EXPECT_GT(seen, 100) << "building " << stop;
}

}  // namespace
}  // namespace mapwright
