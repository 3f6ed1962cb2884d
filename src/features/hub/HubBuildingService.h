#pragma once
#include <array>

#include "features/hub/HubBuildings.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class TimeService;

// The record "hubBuilding".
struct HubBuildingDataSet {
    std::vector<HubBuildingData> buildings;
    void Fields(RecordFields& field) { field("buildings", buildings); }
};

// The buildings of the village, by name or in their order. They exist from the scene's start, open or not.
class HubBuildingService {
public:
    HubBuildingService(SaveService& saves, const HubConfigProvider& config, const TimeService& time);

    HubBuilding* GetBuilding(std::string_view id);  // or nullptr

    // True while the town hall's level is too low. A building that was already upgraded stays open.
    bool IsBuildingLocked(const HubBuilding& building) const {
        return townHall.Level() < building.settings.requiredTownhallLevelToOpen && !building.WasRaised();
    }
    // The level that the building's window shows: 0 while the building is locked.
    int ShownLevel(const HubBuilding& building) const { return IsBuildingLocked(building) ? 0 : building.Level(); }
    std::int64_t GetRemainingUpgradeTime(const HubBuilding& building) const;  // seconds, never below 0

private:
    const TimeService& time_;
    SaveSlot<HubBuildingDataSet> data_;
    std::vector<HubBuildingData>& states_;  // of all, in the order of `Buildings`

public:
    HubBuilding townHall;
    HubMineBuilding crystalMine, elixirMine;
    HubShrineBuilding shrine;
    HubMarketBuilding market;
    HubAcademyBuilding academy;

    const std::array<HubBuilding*, 6> Buildings{&townHall, &crystalMine, &elixirMine, &shrine, &market, &academy};
    const std::array<HubMineBuilding*, 2> Mines{&crystalMine, &elixirMine};
};

}  // namespace mapwright
