#include <gtest/gtest.h>

#include "world/connections/ConnectionBlocker.h"
#include "world/connections/SmallMap.h"

using namespace mapwright;

namespace {

class ConnectionsTest : public testing::Test, protected SmallMap {};

Amount Held(const Building& building, std::string_view resource) { return building.FindByResource(resource)->Count(); }

}  // namespace

TEST_F(ConnectionsTest, UnitsFlyFromStorageToStorageAndKeepTheirOrigin) {
    auto &forest = Build("forest", {0, 0}), &warehouse = Build("warehouse", {2, 0});
    forest.generator->out->Add(3, forest.id);
    connections.Create(forest, warehouse);
    Play(0.5f);
    EXPECT_EQ(Held(forest, "wood"), 1);
    EXPECT_EQ(Held(warehouse, "wood"), 0);
    EXPECT_EQ(warehouse.FindByResource("wood")->Queue(), 2);
    auto position = connections.FlyingResources()[0].Position();
    EXPECT_GT(position.x, 0);
    EXPECT_LT(position.x, connections.AllConnections()[0]->End().x);

    Play(5);
    EXPECT_EQ(Held(warehouse, "wood"), 3);
    EXPECT_EQ(warehouse.FindByResource("wood")->Queue(), 0);
    EXPECT_EQ(warehouse.FindByResource("wood")->GetAndRemove().sourceBuildingId, forest.id);
    EXPECT_TRUE(connections.FlyingResources().empty());
}

TEST_F(ConnectionsTest, OfADenseQueueTheMapShowsEachKindAndNoUnitOnAnother) {
    auto &warehouse = Build("warehouse", {-4, 0}), &other = Build("warehouse", {4, 0});
    warehouse.connectable.transferInterval = 0.1f;
    for (auto goods : {"wood", "planks"}) warehouse.FindByResource(goods)->Add(100);
    connections.Create(warehouse, other);
    Play(5);
    const auto all = connections.FlyingResources();
    std::vector<FlyingResource> seen;
    std::ranges::copy_if(all, std::back_inserter(seen), &FlyingResource::isSeen);
    ASSERT_GT(seen.size(), 5u);
    EXPECT_LT(seen.size(), all.size());
    for (std::size_t i = 1; i < seen.size(); ++i)
        EXPECT_GT((seen[i].Position() - seen[i - 1].Position()).Length(), 0.5f);
    for (auto goods : {"wood", "planks"})
        EXPECT_TRUE(std::ranges::any_of(seen, [&](auto& unit) { return unit.target->Resource() == goods; })) << goods;
}

TEST_F(ConnectionsTest, AProducerServesItsLinesInTurnAndSkipsFullStorages) {
    auto& forest = Build("forest", {0, 0});
    auto &first = Build("warehouse", {2, 0}), &second = Build("warehouse", {0, 2}), &full = Build("warehouse", {-2, 0});
    full.FindByResource("wood")->SetLimit(0);
    forest.generator->out->Add(20, forest.id);
    for (auto* target : {&first, &second, &full}) connections.Create(forest, *target);
    Play(20);
    EXPECT_EQ(Held(first, "wood"), 10);
    EXPECT_EQ(Held(second, "wood"), 10);
    EXPECT_EQ(Held(full, "wood"), 0);
}

TEST_F(ConnectionsTest, AWarehouseServesFactoriesBeforeCitiesBeforeWarehouses) {
    auto& warehouse = Build("warehouse", {0, 0});
    auto &other = Build("warehouse", {2, 0}), &city = Build("city", {0, 2}), &sawmill = Build("sawmill", {-2, 0});
    for (auto* target : {&other, &city, &sawmill}) connections.Create(warehouse, *target);
    sawmill.FindByResource("wood")->SetLimit(2);
    city.FindByResource("wood")->SetLimit(3);
    warehouse.FindByResource("wood")->Add(6);
    // The sawmill takes no planks, since it makes them itself.
    warehouse.FindByResource("planks")->Add(1);
    Play(20);
    EXPECT_EQ(Held(sawmill, "wood"), 2);
    EXPECT_EQ(Held(city, "wood"), 3);
    EXPECT_EQ(Held(other, "wood"), 1);
    EXPECT_EQ(Held(sawmill, "planks"), 0);
    EXPECT_EQ(Held(city, "planks"), 1);
}

// If two kinds of goods took turns in step with two lines, one receiver would get all the wood and the other all the
// planks.
TEST_F(ConnectionsTest, EachReceiverGetsItsShareOfEachKind) {
    struct {
        float planksEvery, interval;
    } const cases[] = {{0.6f, 0.25f}, {0.6f, 0.1f}, {0.3f, 0.25f}, {1.8f, 0.25f}};
    for (auto [planksEvery, interval] : cases) {
        SmallMap field;
        auto& warehouse = field.Build("warehouse", {0, 0});
        auto &first = field.Build("warehouse", {2, 0}), &second = field.Build("warehouse", {0, 2});
        for (auto* target : {&first, &second}) field.connections.Create(warehouse, *target);
        warehouse.connectable.transferInterval = interval;
        for (int step = 0; step < 600; ++step) {
            if (step % 2 == 0) warehouse.FindByResource("wood")->Add(1);
            if (step % static_cast<int>(std::lround(planksEvery / 0.3f)) == 0)
                warehouse.FindByResource("planks")->Add(1);
            field.Play(0.3f);
        }
        for (auto goods : {"wood", "planks"})
            EXPECT_NEAR(static_cast<double>(Held(first, goods)), static_cast<double>(Held(second, goods)), 3)
                << goods << " " << planksEvery << " " << interval;
    }
}

TEST_F(ConnectionsTest, LinesAreOneForEachDirectionAndTellTheirEnds) {
    auto &first = Build("warehouse", {0, 0}), &second = Build("warehouse", {2, 0}), &third = Build("warehouse", {0, 2});
    std::vector<std::string> heard;
    auto hear = [&](auto& event, std::string name) {
        return event.Connect([&heard, &first, &second, name](Building& building) {
            heard.push_back(name + (&building == &first ? " 1" : &building == &second ? " 2" : " 3"));
        });
    };
    auto connected = hear(connections.Connected, "connected"),
         disconnected = hear(connections.Disconnected, "disconnected");

    connections.Create(first, second);
    connections.Create(first, second);
    connections.Create(second, first);
    connections.Create(second, third);
    EXPECT_EQ(connections.AllConnections().size(), 3u);
    auto id = connections.AllConnections()[0]->id;
    connections.Break(id);
    connections.Break(id);
    EXPECT_EQ(connections.Find(id), nullptr);
    EXPECT_FALSE(connections.HasConnection(first, second));
    EXPECT_TRUE(connections.HasConnection(second, first));
    // The line back remains, but no line starts at the first warehouse any more, and none ends at the second.
    EXPECT_EQ(heard, (std::vector<std::string>{"connected 1", "connected 2", "connected 3", "disconnected 1",
                                               "disconnected 2"}));
    connections.BreakBuildingConnections(second);
    EXPECT_TRUE(connections.AllConnections().empty());
}

TEST_F(ConnectionsTest, ClosedHexesMountainsAndBuildingsBlockLines) {
    auto &from = Build("warehouse", {-2, 0}), &to = Build("warehouse", {2, 0});
    EXPECT_FALSE(IsConnectionIntersected(map, buildings, from, to));
    map.SetOpen({0, 0}, false);
    EXPECT_TRUE(IsConnectionIntersected(map, buildings, from, to));
    map.SetOpen({0, 0}, true);
    // Beside the line, closed hexes don't matter, and neither does the ground on which it starts.
    for (Hex hex : {Hex{0, 1}, Hex{1, -1}, Hex{-2, 0}}) map.SetOpen(hex, false);
    EXPECT_FALSE(IsConnectionIntersected(map, buildings, from, to));

    auto& quest = Build("quest", {1, 0});
    EXPECT_TRUE(IsConnectionIntersected(map, buildings, from, to));
    EXPECT_FALSE(IsConnectionIntersected(map, buildings, from, quest));
    buildings.Hide(quest);
    EXPECT_FALSE(IsConnectionIntersected(map, buildings, from, to));
    Build("mountains", {0, 0});
    auto blocker = FindConnectionBlocker(map, buildings, {-5, 0}, {5, 0});
    ASSERT_TRUE(blocker);
    EXPECT_EQ(blocker->hex, from.hex);
}
