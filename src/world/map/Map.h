#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/flow/Flow.h"
#include "engine/math/Geometry.h"
#include "world/map/Hex.h"

namespace mapwright {

// What stands on a hex, as far as the map needs to know. Something new can only go on a hex with `None`.
enum class Occupant : std::uint8_t {
    None,
    MapObject,       // a coin or a chest; can be walked across
    HiddenBuilding,  // its quest isn't on offer now; paths and lines can cross it
    Track,           // can be walked across
    Building,
};

// One hex of the map.
struct HexTile {
    Hex hex;
    int sector = 1;
    bool open = false;
    bool allowOpen = false;    // the player can open or capture it now: see MapSectors
    bool locked = false;       // its sector hasn't been bought yet
    bool water = false;        // a shore is drawn where it meets the sea
    std::uint8_t borders = 0;  // bit i: an edge is drawn towards direction i
    Occupant occupant = Occupant::None;
    int building = -1;  // index in the list of buildings, -1 for none
    Color color;
    Color mountainsColor;  // of the mountains that stand here
    std::string owner;     // on the map of the territory event: "Player", a rival's id, or empty for nobody
    bool isHome = false;   // on the event's map: its owner's from the start, and can't be captured
    std::array<int, 6> neighbours{-1, -1, -1, -1, -1, -1};  // indices in the list of tiles, -1 outside the map

    bool HasEdge(int direction) const { return borders >> direction & 1; }
    bool Free() const { return occupant == Occupant::None; }
    bool IsRivals() const;
};

// The single source of truth for the loaded level's hexes: which exist, their state and what stands on them. Tiles keep
// their index until another level is loaded.
class Map {
public:
    // Replaces the map, links neighbours and counts the tiles. If two tiles have the same hex, the later one wins.
    void Load(std::vector<HexTile> tiles);

    std::span<const HexTile> Tiles() const { return tiles_; }
    const HexTile* Find(Hex hex) const;                                  // nullptr outside the map
    const HexTile& At(Hex hex) const;                                    // fails outside the map
    const HexTile* Neighbour(const HexTile& tile, int direction) const;  // nullptr at the edge of the map

    int OpenCount() const { return openCount_; }
    std::vector<Hex> GetEmptyOpenCells() const;    // open, with nothing on them
    std::vector<Hex> GetEmptyClosedCells() const;  // closed, with nothing on them

    // Sectors count from 1.
    int MaxSector() const { return sectors_.empty() ? 0 : sectors_.rbegin()->first; }
    int TileCount(int sector) const;
    int OpenCount(int sector) const;
    bool AreAllTilesOpenInSector(int sector) const { return OpenCount(sector) == TileCount(sector); }
    std::vector<Hex> GetHexesForSector(int sector) const;

    // Hex owners on the territory event's map. An empty owner means nobody.
    int OwnedCount(std::string_view owner) const;
    void SetOwner(Hex hex, std::string_view owner);

    // Opens a hex during play. On the territory event's map the hex goes to `owner`, even if somebody else had it. The
    // building on it opens at `Opening`; `Opened` is raised after that.
    void Open(Hex hex, std::string_view owner = {});
    Event<Hex> Opening;
    Event<Hex> Opened;

    // Puts a building on a hex, shows it again or hides it; only RemoveBuilding frees the hex.
    void PlaceBuilding(Hex hex, int building, Occupant as);
    void RemoveBuilding(Hex hex);
    // OccupyCell reserves a free hex for a coin, a chest or the like, and ReturnCell frees it again.
    void OccupyCell(Hex hex);
    void ReturnCell(Hex hex);

    // Only for code that maintains the map: sectors, colours, loading.
    void SetOpen(Hex hex, bool open);  // raises no event
    HexTile& Edit(Hex hex);            // for all fields except open, sector and owner, which are counted

private:
    struct Sector {
        std::vector<int> tiles;
        int open = 0;
    };

    template <class Condition>
    std::vector<Hex> HexesWhere(Condition condition) const;

    std::vector<HexTile> tiles_;
    std::unordered_map<Hex, int> index_;
    std::map<int, Sector> sectors_;
    std::map<std::string, int, std::less<>> owned_;
    int openCount_ = 0;
};

}  // namespace mapwright
