#include "world/map/MapSectors.h"

#include <algorithm>

#include "services/query/Query.h"
#include "world/map/MapRules.h"

namespace mapwright {

MapSectors::MapSectors(Map& map, const MapRules& rules, const SectorsSettings& settings)
    : map_(map), rules_(rules), settings_(settings) {
    if (rules.sectors == SectorSale::ForCoins) opened_ = map.Opened.Connect([this](Hex hex) { OnTileOpened(hex); });
    if (rules.owners == HexOwners::PlayerAndRivals)
        opened_ = map.Opening.Connect([this](Hex hex) {
            UpdateAllowCapture(map_.At(hex));
            for (int direction = 0; direction < 6; ++direction)
                if (auto* neighbour = map_.Neighbour(map_.At(hex), direction)) UpdateAllowCapture(*neighbour);
        });
}

void MapSectors::Initialize(int lastOpenedSector) {
    for (int sector = 1; sector <= lastOpenedSector; ++sector) unlockedSectors_.push_back(sector);
}

bool MapSectors::IsUnlocked(int sector) const { return std::ranges::count(unlockedSectors_, sector) > 0; }

void MapSectors::InitializeTilesAllowOpenState() {
    for (auto& tile : map_.Tiles())
        if (rules_.owners == HexOwners::PlayerAndRivals)
            UpdateAllowCapture(tile);
        else if (tile.open)
            AllowOpenNeighbours(tile);
    AllowOpenStateReinitialized.Raise();
}

void MapSectors::UpdateAllowCapture(const HexTile& tile) {
    bool isBesideOwned = false;
    for (int direction = 0; direction < 6; ++direction)
        if (auto* neighbour = map_.Neighbour(tile, direction)) isBesideOwned |= rules_.IsOwnedByPlayer(*neighbour);
    map_.Edit(tile.hex).allowOpen = isBesideOwned && !tile.isHome && !rules_.IsOwnedByPlayer(tile);
}

void MapSectors::AllowOpenNeighbours(const HexTile& tile) {
    for (int direction = 0; direction < 6; ++direction) {
        auto* neighbour = map_.Neighbour(tile, direction);
        if (neighbour && !neighbour->open && IsUnlocked(neighbour->sector)) map_.Edit(neighbour->hex).allowOpen = true;
    }
}

void MapSectors::OnTileOpened(Hex hex) {
    AllowOpenNeighbours(map_.At(hex));
    if (map_.AreAllTilesOpenInSector(Current())) AllTilesInSectorOpened.Raise(Current());
    AnnounceAvailableSectors();
}

void MapSectors::AnnounceAvailableSectors() {
    for (auto lock : std::vector(sectorLocks_))
        if (IsSectorAvailableToBuy(lock.sector)) SectorAvailableToBuy.Raise(lock.sector);
}

void MapSectors::InstantiateLocks() {
    sectorLocks_.clear();
    for (int sector = Current() + 1; sector <= MaxSector(); ++sector)
        sectorLocks_.push_back({sector, GetSectorLockPosition(sector)});
    if (rules_.sectors == SectorSale::ForCoins) AnnounceAvailableSectors();
}

FractionalHex MapSectors::GetSectorLockPosition(int sector) const {
    std::vector<Vec2> points;
    if (auto* data = settings_.GetData(sector)) points = data->centerHexes;
    if (points.empty())
        for (Hex hex : map_.GetHexesForSector(sector))
            points.push_back({static_cast<float>(hex.q), static_cast<float>(hex.r)});
    if (points.empty()) return {};
    Vec2 sum;
    for (Vec2 point : points) sum += point;
    Vec2 center = sum / static_cast<float>(points.size());
    return {center.x, center.y};
}

const SectorLock* MapSectors::GetSectorLock(int sector) const {
    return From(sectorLocks_).FirstOrDefault([=](auto& lock) { return lock.sector == sector; });
}

bool MapSectors::IsSectorAvailableToBuy(int sector) const {
    return GetSectorLock(sector) && map_.AreAllTilesOpenInSector(sector - 1);
}

void MapSectors::Unlock(int sector) {
    if (std::erase_if(sectorLocks_, [&](auto& lock) { return lock.sector == sector; }) == 0) return;
    unlockedSectors_.push_back(sector);
    CurrentSectorChanged.Raise();
    SectorUnlocked.Raise(sector);
}

}  // namespace mapwright
