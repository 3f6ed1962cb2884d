#pragma once
#include <deque>
#include <optional>

#include "engine/flow/Flow.h"
#include "engine/flow/Signals.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/persistence/PlayStateData.h"
#include "world/economy/Building.h"
#include "world/economy/CityConfig.h"
#include "world/economy/EconomyBonuses.h"
#include "world/map/Map.h"
#include "world/map/MapData.h"

namespace mapwright {

struct KwoWrapperGameConfig;

// The buildings of the loaded level with their stocks and their production. Time passes only in Advance, so a whole
// level can run without a window.
class Buildings {
public:
    struct Services {
        Map& map;
        Signals& signals;
        const BuildingSettingProvider& kinds;
        const ResourceSettingsProvider& resources;
        const CityConfig& cities;
        const EconomyBonuses& bonuses;
        const KwoWrapperGameConfig& config;
    };
    explicit Buildings(const Services& services) : services_(services) {}
    Buildings(const Buildings&) = delete;
    Buildings& operator=(const Buildings&) = delete;

    // To load a level, call the next four functions in this order. Buildings begin closed, at level 1.
    void Load(MapData level);
    // Returns the saved goods for which their building has no storage now, grouped by building.
    [[nodiscard]] ThreadSafeList<BuildingData> Restore(const PlayStateData& saved);
    // Opens the buildings on open hexes, except quests, which open when they are offered. From now on a building opens
    // with its hex, and is reset when the hex changes hands.
    void OpenAll();
    // Shows the buildings of all sectors up to this one. The others wait and make nothing.
    void SetBuildingsVisibilityBySector(int sector);

    void Save(PlayStateData& saved) const;
    const MapData& Level() const { return level_; }  // the level's file

    std::deque<Building>& All() { return buildings_; }
    const std::deque<Building>& All() const { return buildings_; }
    Building* TryGetBuilding(Hex hex);  // nullptr if there is none, or only a hidden one
    const Building* TryGetBuilding(Hex hex) const { return const_cast<Buildings*>(this)->TryGetBuilding(hex); }
    const Building* Find(BuildingId id) const;  // nullptr for an unknown id

    // Runs one frame of production.
    void Advance(double seconds);
    double now = 0;  // seconds of game time

    void SetOpen(Building& building);
    void LevelUp(Building& building) { LevelUpCustom(building, building.level + 1); }
    void LevelUpCustom(Building& building, int level);
    // Takes the building back to level 1, empties its stocks and restarts its production. It stays open and connected.
    void ResetToDefault(Building& building);
    // A damaged building makes nothing and gets no new lines, but keeps its lines and goods.
    static void Damage(Building& building);
    static void Repair(Building& building);

    // For buildings that come and go during play. A hidden building keeps its hex; a removed one frees it.
    Building& Add(const BuildingsSettings::BuildingData& data, Hex hex);
    void Spawn(Building& building);
    void Hide(Building& building);
    void Remove(Building& building);

    // Sets what the building asks for from now on. Goods that it already had are lost.
    void SetTasks(Building& building, std::span<const PriceAward> tasks);
    // Breaks all lines that start or end here.
    void BreakBuildingConnections(Building& building) { ConnectionsBreak.Raise(building); }

    Event<double> Advanced;  // after each frame's production
    Event<Building&> Opened;
    Event<Building&> LeveledUp;
    Event<Building&> WasReset;          // to its default
    Event<Building&> Generated;         // a cycle of production is complete
    Event<Building&> ConnectionsBreak;  // asks ConnectionsService to break the building's lines

private:
    ResourceStorage& NewStorage(ResourceId resource, Amount limit);
    void Stock(Building& building);
    void ApplyLevel(Building& building);

    const Services services_;

    MapData level_;
    std::deque<Building> buildings_;
    std::deque<ResourceStorage> storages_;  // kept until the level ends: goods may still be on their way to one
    std::vector<Building*> producers_;
    Connection hexOpening_;
};

// The start and end of a unit's trip between buildings. TakeForTransfer removes it from `from` and reserves room in
// `to`; CompleteTransfer delivers it.
ResourceWithSource TakeForTransfer(ResourceStorage& from, ResourceStorage& to);
void CompleteTransfer(ResourceStorage& to, ResourceWithSource unit);

}  // namespace mapwright
