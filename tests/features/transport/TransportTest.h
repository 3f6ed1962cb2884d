#pragma once
#include "SmallLevel.h"
#include "features/transport/Transport.h"

namespace mapwright {

// A small level on which tests lay rails and place ports. All is open but sector 2, which is the column q = 5.
class TransportTest : public testing::Test {
protected:
    static constexpr Hex outPort{1, -5}, inPort{5, -5};
    static constexpr BuildingId a{1}, b{2}, c{3};  // producers

    TransportTest() {
        for (auto& tile : small.map.tiles) {
            tile.sector = tile.q < 5 ? 1 : 2;
            tile.open = tile.sector == 1;
        }
    }

    static std::vector<Hex> Loop() { return Hex::Ring({}, 3); }
    static std::vector<Hex> Straight() {
        std::vector<Hex> row;
        for (int q = -4; q <= 4; ++q) row.emplace_back(q, 0);
        return row;
    }

    // Lays rails, one letter for each hex: - for track, x for track on a closed hex, T for a tunnel, S for a station,
    // and F for the first station, which faces right.
    void Lay(const std::vector<Hex>& hexes, std::string_view letters, int trains = 1, bool isClockwise = true) {
        for (std::size_t i = 0; i < letters.size(); ++i) {
            const char letter = letters[i];
            small.Place(letter == 'F' || letter == 'S' ? "Station" : letter == 'T' ? "Tunnel" : "Track", hexes[i]);
            small.map.railroadData.push_back({{hexes[i].q, hexes[i].r}, 0, 0, letter == 'F', trains, isClockwise});
            for (auto& tile : small.map.tiles)
                if (letter == 'x' && tile.At() == hexes[i]) tile.open = false;
        }
    }
    // Its boat's course is three units long.
    void PlacePort(Hex hex, int sectorToOpen) {
        const float side = sectorToOpen > 0 ? 1 : -1;
        small.Place("Port", hex);
        small.map.portData.push_back({{hex.q, hex.r}, sectorToOpen, {{side, 0, 0}, {4 * side, 0, 0}}});
    }
    void PlacePorts() {
        PlacePort(outPort, 2);
        PlacePort(inPort, 0);
    }

    void Load() { level = &small.Load(); }
    void Unlock(int sector) {
        ASSERT_TRUE(level->Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force).IsDone());
    }
    // Plays until the condition holds, and returns how many seconds that took.
    float PlayUntil(const std::function<bool()>& condition) {
        int steps = 0;
        for (; !condition() && steps < 60 * 120; ++steps) level->Step();
        EXPECT_TRUE(condition());
        return static_cast<float>(steps) / 60;
    }

    StorageAdapter& Stop(Hex hex) { return *level->Get<Transport>().StorageAdapterOf(level->At(hex)); }
    ResourceStorage& Storage(Hex hex, ResourceId goods = "wood") { return *level->At(hex).FindByResource(goods); }
    void Send(Hex hex, Amount amount, ResourceId goods = "wood") {
        Storage(hex, goods).Add(amount, a);
        Stop(hex).MoveAllToSendFromModelStorage(goods);
    }
    static Amount CountOf(const GoodsByKind& kinds, ResourceId goods = "wood") {
        for (auto& [kind, units] : kinds)
            if (kind == goods) return units.GetItemsCount();
        return 0;
    }

    const RailroadInfo& Line() { return level->Get<RailroadService>().Railroads().at(0); }
    TrainMovement& Movement() { return level->Get<RailroadService>().GetTrainMovement(); }
    const std::deque<RailroadTrain>& Trains() { return Movement().Trains(); }
    Port& PortAt(Hex hex) { return *level->Get<MapPortService>().Find(level->At(hex)); }

    SmallLevel small;
    LevelWithoutWindow* level = nullptr;
};

}  // namespace mapwright
