#include "world/economy/LevelSectorInfo.h"

#include <algorithm>

#include "engine/data/AuthoredFile.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SaveIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {
namespace {

// Returns nothing and logs an error when the file is missing or broken.
template <class Info>
std::optional<Info> ReadLevelFile(std::string_view tag, std::string_view levelName, const std::string& address,
                                  const Files& files) {
    std::string error = "There is no file " + address;
    if (auto text = files.TryRead(address))
        if (auto info = ReadLoggingSlips<Info>(*text, address, tag, error)) return info;
    Log::Error(tag, "{} not found for level: {}. {}", tag, levelName, error);
    return {};
}

using Rows = std::vector<SectorInfo>;

// Without a price, the sector's hexes would be free.
std::string FindMistake(const Rows&, const Json& rows) {
    const bool areAllPriced = std::ranges::all_of(rows.GetItems(), [](auto& row) { return row.Find("tileBasePrice"); });
    return areAllPriced ? "" : "a sector has no \"tileBasePrice\"";
}

}  // namespace

const SectorInfo& LevelSectorInfo::ForSector(int sector) const {
    return rows[std::clamp(sector, 1, static_cast<int>(rows.size())) - 1];
}

LevelSectorInfo LevelSectorInfo::Load(std::string_view levelName, const KwoWrapperGameConfig& config,
                                      const Files& files) {
    auto rows = TryReadLevelEntry<Rows>(config.levelSectorInfoJson, levelName, "levelSectorInfoJson", "LevelSectorInfo",
                                        FindMistake);
    if (!rows)
        rows = ReadLevelFile<Rows>("LevelSectorInfo", levelName, Constants::Path::MainSectorInfoRelativePath(levelName),
                                   files);
    if (!rows) return {{{1, 1, 0}, {25, 3, 125}, {125, 6, 1200}}};
    if (rows->empty())
        for (int sector = 1; sector <= 30; ++sector)
            rows->push_back({sector, static_cast<float>(sector), 1000 * sector});
    return {*std::move(rows)};
}

CtSectorInfo FindCtSectorInfo(std::string_view levelName, const CtLevelSectorInfo& table, const Files& files) {
    if (auto found = table.find(levelName); found != table.end()) return found->second;
    auto address = Constants::Path::CtSectorInfoRelativePath(levelName);
    return ReadLevelFile<CtSectorInfo>("CtLevelSectorInfo", levelName, address, files).value_or(CtSectorInfo{});
}

LevelSectorInfoProvider::LevelSectorInfoProvider(SaveService& saves, const Files& files,
                                                 const KwoWrapperGameConfig& config,
                                                 PriceIncrementDataLayer& increments)
    : files_(files), config_(config), increments_(increments), data_(saves, Constants::Database::LEVEL_SECTOR_DATA) {}

void LevelSectorInfoProvider::Initialize(std::string_view levelName) {
    info_ = LevelSectorInfo::Load(levelName, config_, files_);
}

PriceAward LevelSectorInfoProvider::GetSectorOpenPrice(int sector) const {
    auto income = data_->sectorData.find(sector);
    float storedIncome =
        income == data_->sectorData.end() ? 0 : static_cast<float>(static_cast<double>(income->second));
    float price =
        config_.sectorPriceGpmCoefficient * storedIncome + static_cast<float>(info_.ForSector(sector).sectorOpenPrice);
    float whole = static_cast<float>(RoundHalfEven(price));
    return {Constants::UserResource::COIN, Truncate(whole * increments_.GetSectorStepPriceIncrement())};
}

void LevelSectorInfoProvider::OnAllTilesOpenedInSector(int filledSector, std::uint64_t incomePerMinute) {
    data_->sectorData[filledSector + 1] = incomePerMinute;
}

void LevelSectorInfoProvider::Clear() {
    data_->sectorData.clear();
    data_.Save();
}

}  // namespace mapwright
