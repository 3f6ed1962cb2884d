#pragma once
#include "features/hub/HubBuildingUpgradeService.h"

namespace mapwright {

// The saved state of a mine.
struct HubMineData {
    std::string buildingId;
    std::int64_t startGeneratorTime = 0;  // of the last collection
    std::int64_t previousUpdateTime = 0;  // its production is counted up to here
    float storedAmount = 0;

    void Fields(RecordFields& field);
};

// The record "hubMineGenerator".
struct HubMineGeneratorDataSet {
    std::vector<HubMineData> mineData;
    void Fields(RecordFields& field) { field("mineData", mineData); }
};

// Fills the mines up to their capacity. A mine's contents are calculated from the time that has passed since they were
// last counted, so they are right after any absence, and a clock that is set back takes nothing away. During an
// upgrade, the mine produces nothing; afterwards, that time counts at the new speed.
class HubMineGeneratorService : public IHubService {
public:
    HubMineGeneratorService(HubBuildingService& buildings, HubBuildingUpgradeService& upgrades, WalletService& wallet,
                            SaveService& saves, const TimeService& time);

    void Open(Scope& open) override;

    PriceAward GetPriceAward(const HubMineBuilding& mine) const;  // whole units; none before the mine is open
    std::int64_t GetMineCapacity(const HubMineBuilding& mine) const { return mine.GetCurrentData().TotalCapacity; }
    std::int64_t GetCurrentMiningTime(const HubMineBuilding& mine) const;  // seconds since the last collection

    // Pays out what the mine holds and starts again at 0; a fraction of a unit is lost. Returns what was paid, if
    // anything.
    PriceAward Collect(const HubMineBuilding& mine);

    Event<const HubMineBuilding&> OnStorageUpdated;  // every 10 seconds, and after a collection

private:
    Flow<> Update();
    void CreateMissingRecords();
    const HubMineData* Find(const HubMineBuilding& mine) const;
    HubMineData* Find(const HubMineBuilding& mine) { return const_cast<HubMineData*>(std::as_const(*this).Find(mine)); }
    float Produced(const HubMineBuilding& mine, const HubMineData& data, std::int64_t until) const;
    void CountProduction(const HubBuilding& building);  // into its record, if it is a mine

    HubBuildingService& buildings_;
    HubBuildingUpgradeService& upgrades_;
    WalletService& wallet_;
    SaveService& saves_;
    const TimeService& time_;
    SaveSlot<HubMineGeneratorDataSet> data_;
};

}  // namespace mapwright
