#include "world/map/MapData.h"

#include <fmt/format.h>

#include <stdexcept>
#include <unordered_set>

#include "engine/data/AuthoredFile.h"

namespace mapwright {

MapData MapData::Parse(std::string_view text, std::string_view levelName) {
    auto fail = [&](std::string_view reason) {
        throw std::runtime_error(fmt::format("The map of \"{}\" can't be used: {}", levelName, reason));
    };
    std::string error;
    auto data = ReadLoggingSlips<MapData>(text, fmt::format("The map of {}", levelName), "MapData", error);
    if (!data) fail(error);
    if (data->tiles.empty()) fail("it has no tiles");
    std::unordered_set<Hex> hexes;
    hexes.reserve(data->tiles.size());
    for (auto& tile : data->tiles)
        if (!hexes.insert(tile.At()).second) fail(fmt::format("it has the hex ({}, {}) twice", tile.q, tile.r));
    return *std::move(data);
}

std::vector<HexTile> MapData::Tiles() const {
    std::vector<HexTile> made;
    made.reserve(tiles.size());
    for (auto& data : tiles) {
        HexTile& tile = made.emplace_back();
        tile.hex = data.At();
        tile.sector = data.sector;
        tile.owner = data.owner;
        tile.isHome = !data.owner.empty();
        tile.open = data.open || !data.owner.empty();
    }
    return made;
}

}  // namespace mapwright
