#pragma once
#include <algorithm>
#include <string>

#include "features/hub/HubConfig.h"

// The kinds of buildings in the village. Each combines a building's saved state with its settings; all figures depend
// on its level.
namespace mapwright {

// The saved state of a building.
struct HubBuildingData {
    std::string id;
    int level = 0;
    std::int64_t upgradeEndTime = 0;  // Unix seconds, 0 while none runs
    bool isUpgrade = false;

    void Fields(RecordFields& field);
};

struct HubBuilding {
    HubBuildingData& data;
    const HubBuildingSettingsData& settings;

    const std::string& Id() const { return data.id; }
    int Level() const { return data.level; }
    const HubBuildngLevelSettings* NextUpgrade() const { return settings.TryGetNextUpgrade(data.level); }
    bool IsMaxLevel() const { return !NextUpgrade(); }
    bool WasRaised() const { return data.isUpgrade || Level() > settings.startLevel; }
    std::string NameKey() const;
    std::string Icon() const;  // the address of its picture

    void StartUpgrade(std::int64_t endTime);
    void CompleteUpgrade();

    bool operator==(const HubBuilding& other) const { return &data == &other.data; }

protected:
    // Returns the entry for a level, or an empty one for level 0. The last entry also applies to all higher levels.
    template <class Entry>
    static Entry At(const std::vector<Entry>& table, int level) {
        return level <= 0 || table.empty() ? Entry() : table[std::min<std::size_t>(level, table.size()) - 1];
    }
};

struct HubMineLevelData {
    std::int64_t TotalCapacity = 0;
    float ProductionSpeed = 0;  // units per second
    ResourceId Currency;
};

struct HubMineBuilding : HubBuilding {
    const HubMineBuildingSettingsData& mine;

    ResourceId GetMiningCurrency() const { return mine.currency; }
    HubMineLevelData GetData(int level) const;
    HubMineLevelData GetCurrentData() const { return GetData(Level()); }
    HubMineLevelData GetNextData() const { return GetData(Level() + 1); }
    Amount MinAvailableAmount() const;  // below this, the village offers nothing to collect
};

struct HubShrineBuilding : HubBuilding {
    const HubShrineBuildingSettingsData& shrine;

    struct Data {  // percent
        float uncommonDropRate = 0, rareDropRate = 0, epicDropRate = 0, legendaryDropRate = 0;
    };
    Data GetCurrentDropRate() const { return GetDropRate(Level()); }
    Data GetNextDropRate() const { return GetDropRate(IsMaxLevel() ? Level() : Level() + 1); }

private:
    Data GetDropRate(int level) const;
};

struct HubMarketBuilding : HubBuilding {
    const HubMarketBuildingSettingsData& market;
};

struct HubAcademyBuilding : HubBuilding {
    const HubAcademyBuildingSettingsData& academy;

    int GetCurrentAdvisorMaxLevel() const { return At(academy.maxAdvisorsLevel, Level()); }
    int GetNextAdvisorMaxLevel() const { return At(academy.maxAdvisorsLevel, IsMaxLevel() ? Level() : Level() + 1); }
};

}  // namespace mapwright
