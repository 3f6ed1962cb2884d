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

// Returns the level's rows in the publisher's table. Only they have to be valid, and each has to name the price of its
// hexes, which would be free otherwise.
std::optional<Rows> FindTunedRows(std::string_view levelName, const std::string& table) {
    if (table.empty()) return {};
    std::string error;
    if (const auto levels = Json::Parse(table, &error)) {
        const auto* entry = levels->Find(levelName);
        if (!entry) return {};
        auto rows = FromJsonLoggingSlips<Rows>(*entry, "levelSectorInfoJson", "LevelSectorInfo", error);
        if (rows && std::ranges::all_of(entry->GetItems(), [](auto& row) { return row.Find("tileBasePrice"); }))
            return rows;
        if (rows) error = fmt::format("{} has a sector without a \"tileBasePrice\"", levelName);
    }
    Log::Error("LevelSectorInfo", "The table of sector prices can't be used: {}", error);
    return {};
}

}  // namespace

const SectorInfo& LevelSectorInfo::ForSector(int sector) const {
    return rows[std::clamp(sector, 1, static_cast<int>(rows.size())) - 1];
}

LevelSectorInfo LevelSectorInfo::Load(std::string_view levelName, const KwoWrapperGameConfig& config,
                                      const Files& files) {
    auto rows = FindTunedRows(levelName, config.levelSectorInfoJson);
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
