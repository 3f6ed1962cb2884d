#include "world/map/Map.h"

#include <stdexcept>

#include "services/core/ids/ContentNames.h"

namespace mapwright {

bool HexTile::IsRivals() const { return !owner.empty() && owner != CtConstants::Global::PLAYER_ID; }

void Map::Load(std::vector<HexTile> tiles) {
    tiles_.clear();
    index_.clear();
    sectors_.clear();
    owned_.clear();
    openCount_ = 0;
    tiles_.reserve(tiles.size());
    index_.reserve(tiles.size());
    for (auto& tile : tiles) {
        auto [entry, added] = index_.try_emplace(tile.hex, static_cast<int>(tiles_.size()));
        if (added)
            tiles_.push_back(std::move(tile));
        else
            tiles_[entry->second] = std::move(tile);
    }
    for (int place = 0; place < static_cast<int>(tiles_.size()); ++place) {
        HexTile& tile = tiles_[place];
        for (int direction = 0; direction < 6; ++direction) {
            auto neighbour = index_.find(tile.hex.Neighbor(direction));
            tile.neighbours[direction] = neighbour == index_.end() ? -1 : neighbour->second;
        }
        Sector& sector = sectors_[tile.sector];
        sector.tiles.push_back(place);
        sector.open += tile.open;
        openCount_ += tile.open;
        ++owned_[tile.owner];
    }
}

const HexTile* Map::Find(Hex hex) const {
    auto found = index_.find(hex);
    return found == index_.end() ? nullptr : &tiles_[found->second];
}

const HexTile& Map::At(Hex hex) const {
    if (auto* tile = Find(hex)) return *tile;
    throw std::out_of_range("The map has no hex (" + std::to_string(hex.q) + ", " + std::to_string(hex.r) + ")");
}

HexTile& Map::Edit(Hex hex) { return const_cast<HexTile&>(At(hex)); }

const HexTile* Map::Neighbour(const HexTile& tile, int direction) const {
    int place = tile.neighbours[direction];
    return place < 0 ? nullptr : &tiles_[place];
}

template <class Condition>
std::vector<Hex> Map::HexesWhere(Condition condition) const {
    std::vector<Hex> hexes;
    for (auto& tile : tiles_)
        if (condition(tile)) hexes.push_back(tile.hex);
    return hexes;
}

std::vector<Hex> Map::GetEmptyOpenCells() const {
    return HexesWhere([](auto& tile) { return tile.open && tile.Free(); });
}
std::vector<Hex> Map::GetEmptyClosedCells() const {
    return HexesWhere([](auto& tile) { return !tile.open && tile.Free(); });
}

int Map::TileCount(int sector) const {
    auto found = sectors_.find(sector);
    return found == sectors_.end() ? 0 : static_cast<int>(found->second.tiles.size());
}

int Map::OpenCount(int sector) const {
    auto found = sectors_.find(sector);
    return found == sectors_.end() ? 0 : found->second.open;
}

std::vector<Hex> Map::GetHexesForSector(int sector) const {
    std::vector<Hex> hexes;
    if (auto found = sectors_.find(sector); found != sectors_.end())
        for (int place : found->second.tiles) hexes.push_back(tiles_[place].hex);
    return hexes;
}

int Map::OwnedCount(std::string_view owner) const {
    auto found = owned_.find(owner);
    return found == owned_.end() ? 0 : found->second;
}

void Map::SetOwner(Hex hex, std::string_view owner) {
    HexTile& tile = Edit(hex);
    --owned_[tile.owner];
    ++owned_[tile.owner = owner];
}

void Map::SetOpen(Hex hex, bool open) {
    HexTile& tile = Edit(hex);
    if (tile.open == open) return;
    tile.open = open;
    int change = open ? 1 : -1;
    sectors_[tile.sector].open += change;
    openCount_ += change;
}

void Map::Open(Hex hex, std::string_view owner) {
    SetOpen(hex, true);
    SetOwner(hex, owner);
    HexTile& tile = Edit(hex);
    tile.allowOpen = false;
    tile.water = tile.borders != 0;
    Opening.Raise(hex);
    Opened.Raise(hex);
}

void Map::PlaceBuilding(Hex hex, int building, Occupant as) {
    HexTile& tile = Edit(hex);
    tile.building = building;
    tile.occupant = as;
}

void Map::RemoveBuilding(Hex hex) { PlaceBuilding(hex, -1, Occupant::None); }

void Map::OccupyCell(Hex hex) {
    HexTile& tile = Edit(hex);
    if (tile.Free()) tile.occupant = Occupant::MapObject;
}

void Map::ReturnCell(Hex hex) {
    HexTile& tile = Edit(hex);
    if (tile.occupant == Occupant::MapObject) tile.occupant = Occupant::None;
}

}  // namespace mapwright
