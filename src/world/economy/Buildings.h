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

// The buildings of the loaded level with their stocks and their production. Time passes with Advance alone, so a whole
// level runs without a window.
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

    // Loading a level, in this order. Buildings begin closed, at level 1.
    void Load(MapData level);
    // Gives back, by building, the saved goods that have no place there now.
    [[nodiscard]] ThreadSafeList<BuildingData> Restore(const PlayStateData& saved);
    // Those on open hexes, but quests, which open when they are offered. Later ones open with their hex; one that
    // changes hands with it is reset.
    void OpenAll();
    // Shows the buildings of all sectors up to this one. The others wait and make nothing.
    void SetBuildingsVisibilityBySector(int sector);

    void Save(PlayStateData& saved) const;
    const MapData& Level() const { return level_; }  // what the level's file says of them

    std::deque<Building>& All() { return buildings_; }
    const std::deque<Building>& All() const { return buildings_; }
    Building* TryGetBuilding(Hex hex);  // nullptr when none stands there, or only one that waits for its quest
    const Building* TryGetBuilding(Hex hex) const { return const_cast<Buildings*>(this)->TryGetBuilding(hex); }
    const Building* Find(BuildingId id) const;  // nullptr for an unknown one

    // One frame.
    void Advance(double seconds);
    double now = 0;  // seconds of game time

    void SetOpen(Building& building);
    void LevelUp(Building& building) { LevelUpCustom(building, building.level + 1); }
    void LevelUpCustom(Building& building, int level);
    // Level 1, empty stocks, production from its beginning; it stays open and connected.
    void ResetToDefault(Building& building);
    // Its lines and goods stay.
    static void Damage(Building& building);
    static void Repair(Building& building);

    // For buildings that come and go during play. A hidden one keeps its hex, a removed one gives it back.
    Building& Add(const BuildingsSettings::BuildingData& data, Hex hex);
    void Spawn(Building& building);
    void Hide(Building& building);
    void Remove(Building& building);

    // What the building asks for from now on; it forgets what it held.
    void SetTasks(Building& building, std::span<const PriceAward> tasks);
    // Breaks all lines that start or end here.
    void BreakBuildingConnections(Building& building) { ConnectionsBreak.Raise(building); }

    Event<double> Advanced;  // after each frame's production
    Event<Building&> Opened;
    Event<Building&> LeveledUp;
    Event<Building&> WasReset;          // to its default
    Event<Building&> Generated;         // a cycle of production is complete
    Event<Building&> ConnectionsBreak;  // who keeps the lines breaks those of this building

private:
    ResourceStorage& NewStorage(ResourceId resource, Amount limit);
    void Stock(Building& building);
    void ApplyLevel(Building& building);

    const Services services_;

    MapData level_;
    std::deque<Building> buildings_;
    std::deque<ResourceStorage> storages_;  // none dies before the level: goods may still be on their way to it
    std::vector<Building*> producers_;
    Connection hexOpening_;
};

// What carries goods between buildings takes one unit out here and hands it over there when it arrives.
ResourceWithSource TakeForTransfer(ResourceStorage& from, ResourceStorage& to);
void CompleteTransfer(ResourceStorage& to, ResourceWithSource unit);

}  // namespace mapwright
