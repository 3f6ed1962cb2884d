#pragma once
#include <vector>

#include "engine/flow/Flow.h"
#include "services/core/catalogues/SectorsSettings.h"
#include "world/map/Map.h"

namespace mapwright {

struct MapRules;

// The lock over a sector that hasn't been bought yet.
struct SectorLock {
    int sector;
    FractionalHex hex;
};

// Knows which sectors are unlocked, which one is next, and which hexes the player can open now. On the main map these
// are closed hexes in unlocked sectors, next to an open hex; on the event's map, all hexes next to the player's own
// except homes.
class MapSectors {
public:
    MapSectors(Map& map, const MapRules& rules, const SectorsSettings& settings);

    void Initialize(int lastOpenedSector);
    void InitializeTilesAllowOpenState();
    void InstantiateLocks();

    int Current() const { return unlockedSectors_.empty() ? 0 : unlockedSectors_.back(); }
    int MaxSector() const { return map_.MaxSector(); }
    const std::vector<int>& UnlockedSectors() const { return unlockedSectors_; }
    bool IsUnlocked(int sector) const;

    const std::vector<SectorLock>& SectorLocks() const { return sectorLocks_; }
    FractionalHex GetSectorLockPosition(int sector) const;  // also for a sector without a lock
    const SectorLock* GetSectorLock(int sector) const;
    // Whether the sector is locked and every hex of the previous sector is open.
    bool IsSectorAvailableToBuy(int sector) const;

    // Removes the lock and makes the sector the current one. Does nothing if there is no lock.
    void Unlock(int sector);

    Event<> CurrentSectorChanged;
    Event<> AllowOpenStateReinitialized;
    Event<int> AllTilesInSectorOpened;  // raised again with each further hex until the next sector is unlocked
    Event<int> SectorUnlocked;
    Event<int> SectorAvailableToBuy;  // raised again with each further hex

private:
    void OnTileOpened(Hex hex);
    void AllowOpenNeighbours(const HexTile& tile);
    void UpdateAllowCapture(const HexTile& tile);
    void AnnounceAvailableSectors();

    Map& map_;
    const MapRules& rules_;
    const SectorsSettings& settings_;
    std::vector<int> unlockedSectors_;
    std::vector<SectorLock> sectorLocks_;
    Connection opened_;
};

}  // namespace mapwright
