#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "services/core/resources/PriceAward.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class Files;
class PriceIncrementDataLayer;
struct KwoWrapperGameConfig;

// The prices of one sector of the main map: of its hexes, and of the sector itself.
struct SectorInfo {
    std::int32_t tileBasePrice = 0;
    float tilePriceIncrease = 0;  // for each open hex of the sector
    std::int32_t sectorOpenPrice = 0;

    friend bool operator==(const SectorInfo&, const SectorInfo&) = default;
    void Fields(auto& field) {
        field("tileBasePrice", tileBasePrice);
        field("tilePriceIncrease", tilePriceIncrease);
        field("sectorOpenPrice", sectorOpenPrice);
    }
};

// The prices of a level, sector by sector. The last row applies to all further sectors.
struct LevelSectorInfo {
    std::vector<SectorInfo> rows;

    const SectorInfo& ForSector(int sector) const;

    // Reads the tunable table, the level's own file or built-in values, whichever exists first. The result always has
    // rows.
    static LevelSectorInfo Load(std::string_view levelName, const KwoWrapperGameConfig& config, const Files& files);
};

// What hexes cost on one level of the territory event.
struct CtSectorInfo {
    std::int32_t tileBasePrice = 100;
    float tilePriceIncrease = 0.05f;
    float enemyTileCaptureCoeff = 5;
    std::int32_t tileIncreaseCount = 5;
    float tileIncreaseCoefficient = 1.05f;
    float formulaX1 = 6;
    float formulaX2 = 4.4f;
    float formulaX3 = 1.21f;

    void Fields(auto& field) {
        field("tileBasePrice", tileBasePrice);
        field("tilePriceIncrease", tilePriceIncrease);
        field("enemyTileCaptureCoeff", enemyTileCaptureCoeff);
        field("tileIncreaseCount", tileIncreaseCount);
        field("tileIncreaseCoefficient", tileIncreaseCoefficient);
        field("formulaX1", formulaX1);
        field("formulaX2", formulaX2);
        field("formulaX3", formulaX3);
    }
};
using CtLevelSectorInfo = std::map<std::string, CtSectorInfo, std::less<>>;  // by level name

CtSectorInfo FindCtSectorInfo(std::string_view levelName, const CtLevelSectorInfo& table, const Files& files);

// For each sector, the player's income per minute when the previous sector was completed.
struct LevelSectorData {
    std::map<std::int32_t, std::uint64_t> sectorData;
    void Fields(auto& field) { field("sectorData", sectorData, MapForm::Object); }
};

// Prices of the current level's sectors. A sector costs a fixed amount plus a share of the player's income at the time
// when the previous sector was completed.
class LevelSectorInfoProvider {
public:
    LevelSectorInfoProvider(SaveService& saves, const Files& files, const KwoWrapperGameConfig& config,
                            PriceIncrementDataLayer& increments);

    void Initialize(std::string_view levelName);
    const LevelSectorInfo& CurrentLevelSectorInfo() const { return info_; }
    void Reprice(LevelSectorInfo info) { info_ = std::move(info); }  // PriceWorkshop changes prices during play
    PriceAward GetSectorOpenPrice(int sector) const;
    void OnAllTilesOpenedInSector(int filledSector, std::uint64_t incomePerMinute);
    bool HasCompletedSector() const { return !data_->sectorData.empty(); }
    void Clear();  // when a level starts afresh

private:
    const Files& files_;
    const KwoWrapperGameConfig& config_;
    PriceIncrementDataLayer& increments_;
    SaveSlot<LevelSectorData> data_;
    LevelSectorInfo info_;
};

}  // namespace mapwright
