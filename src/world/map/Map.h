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

// What stands on a hex, as far as the ground under it cares. Only a hex with nothing on it is free for something new.
enum class Occupant : std::uint8_t {
    None,
    MapObject,       // a coin or a chest; can be walked across
    HiddenBuilding,  // its quest waits to be offered; can be walked and drawn across
    Track,           // can be walked across
    Building,
};

// One hex of the map.
struct HexTile {
    Hex hex;
    int sector = 1;
    bool open = false;
    bool allowOpen = false;    // the player may have it now: see MapSectors
    bool locked = false;       // its sector is still to be bought
    bool water = false;        // the sea washes around it
    std::uint8_t borders = 0;  // bit i: an edge is drawn towards direction i
    Occupant occupant = Occupant::None;
    int building = -1;  // place in the list of buildings, -1 for none
    Color color;
    Color mountainsColor;  // of the mountains that stand here
    std::string owner;     // on the map of the territory event: "Player", a rival's id, or empty for nobody
    bool isHome = false;   // on that map: its owner's from the start, and can't be captured
    std::array<int, 6> neighbours{-1, -1, -1, -1, -1, -1};  // places in the list of tiles, -1 outside the map

    bool HasEdge(int direction) const { return borders >> direction & 1; }
    bool Free() const { return occupant == Occupant::None; }
    bool IsRivals() const;
};

// The one registry of the loaded level: which hexes there are, what state they are in and what stands on them.
// Tiles keep their places in the list for as long as the level lasts.
class Map {
public:
    // Replaces the map, links neighbours and counts the tiles. Of two tiles on one hex, the later one stays.
    void Load(std::vector<HexTile> tiles);

    std::span<const HexTile> Tiles() const { return tiles_; }
    const HexTile* Find(Hex hex) const;                                  // nullptr outside the map
    const HexTile& At(Hex hex) const;                                    // fails outside the map
    const HexTile* Neighbour(const HexTile& tile, int direction) const;  // nullptr at the rim

    int OpenCount() const { return openCount_; }
    std::vector<Hex> GetEmptyOpenCells() const;    // open, with nothing on them
    std::vector<Hex> GetEmptyClosedCells() const;  // closed, with nothing on them

    // Sectors count from 1.
    int MaxSector() const { return sectors_.empty() ? 0 : sectors_.rbegin()->first; }
    int TileCount(int sector) const;
    int OpenCount(int sector) const;
    bool AreAllTilesOpenInSector(int sector) const { return OpenCount(sector) == TileCount(sector); }
    std::vector<Hex> GetHexesForSector(int sector) const;

    // The owners of hexes on the map of the territory event; the empty text means nobody.
    int OwnedCount(std::string_view owner) const;
    void SetOwner(Hex hex, std::string_view owner);

    // Opens a hex during play. On the map of the territory event it gets the given owner, who may take it from another
    // one. The building on it opens at `Opening`; `Opened` follows when that is done.
    void Open(Hex hex, std::string_view owner = {});
    Event<Hex> Opening;
    Event<Hex> Opened;

    // Puts a building on a hex, shows it again or hides it; only RemoveBuilding frees the hex.
    void PlaceBuilding(Hex hex, int building, Occupant as);
    void RemoveBuilding(Hex hex);
    // Reserves a free hex for a coin, a chest or the like, and gives it back.
    void OccupyCell(Hex hex);
    void ReturnCell(Hex hex);

    // For the rules of the map itself: sectors, colours, loading.
    void SetOpen(Hex hex, bool open);  // without telling anyone
    HexTile& Edit(Hex hex);            // open, sector and owner are not for editing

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
