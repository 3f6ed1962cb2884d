#include "world/levels/MainLevelRepository.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/GameStateData.h"
#include "services/persistence/PlayStateData.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/map/MapRules.h"

namespace mapwright {

namespace {

constexpr int mostLevelsRetraced = 5000;

auto FindLevel(const std::vector<std::string>& levels, std::string_view name) {
    return std::ranges::find_if(levels, [&](const std::string& level) { return IsSameLevel(level, name); });
}

std::vector<std::string> ChainOf(const LevelsSettings& settings, const KwoWrapperGameConfig& config) {
    return ReadJson<LevelChain>(config.levelChain).NamesAmong(settings.mainLevels);
}

// What can be read of a record that somebody else owns.
template <class Record>
Record Peek(const SaveService& saves, std::string_view id) {
    Record record;
    std::string error;
    RecordFields::Read(Json::Parse(saves.Read(id)).value_or(Json()), record, error);
    return record;
}

}  // namespace

int PlaceInChain(std::string_view levelName, const LevelsSettings& settings, const KwoWrapperGameConfig& config) {
    const auto chain = ChainOf(settings, config);
    const auto found = FindLevel(chain, levelName);
    return found == chain.end() ? 0 : static_cast<int>(found - chain.begin());
}

MainLevelRepository::MainLevelRepository(SaveService& saves, const LevelsSettings& settings,
                                         const KwoWrapperGameConfig& config)
    : settings_(settings),
      config_(config),
      levels_(ChainOf(settings, config)),
      data_(saves, Constants::Database::MAIN_LEVEL_DATA) {
    if (levels_.empty()) {
        Log::Error("MainLevelRepository", "The chain names no level that there is; all of them are played in turn");
        for (auto& level : settings.mainLevels) levels_.push_back(level.name);
    }
    if (levels_.empty()) throw std::runtime_error("Levels is not initialized.");

    if (auto* saved = FindEdition(settings.mainLevels, CurrentLevelName()))
        SetCurrentLevel(saved->name);
    else
        FindPlaceInChain(saves);
}

// For a new game that is the first level. Where this record is lost or names no level, the others tell where the player
// was, and must not be reset for it.
void MainLevelRepository::FindPlaceInChain(const SaveService& saves) {
    const int finished = Peek<GameStateData>(saves, Constants::Database::GAME_STATE_DATA).continentNumber - 1;
    const auto played = Peek<PlayStateData>(saves, MainMapRules().playStateRecord).currentLevelName;
    if (!CurrentLevelName().empty() || finished > 0)
        data_.KeepAside(fmt::format("There is no level \"{}\"", CurrentLevelName()));

    SetCurrentLevel(TakeNextLevels(1)[0].name);
    if (TotalIndex() == 0)
        for (int level = 0; level < std::min(finished, mostLevelsRetraced); ++level) SetNextLevel();
    if (auto* level = FindEdition(settings_.mainLevels, played)) SetCurrentLevel(level->name);
}

const LevelData* MainLevelRepository::GetCurrentLoadLevelData() const {
    return LevelsSettings::Find(settings_.mainLevels, CurrentLevelName());
}

std::size_t MainLevelRepository::CycleStart() const {
    return static_cast<std::size_t>(
        std::clamp(config_.levelChainCycleStartNumber - 1, 0, static_cast<int>(levels_.size()) - 1));
}

std::vector<std::string> MainLevelRepository::NotCompletedLevels() const {
    auto first = levels_.begin() + (data_->levelCycleCount > 0 ? static_cast<std::ptrdiff_t>(CycleStart()) : 0);
    std::vector<std::string> cycle(first, levels_.end());
    if (auto current = FindLevel(cycle, CurrentLevelName()); current != cycle.end())
        cycle.erase(cycle.begin(), current + 1);
    std::erase_if(cycle, [&](const std::string& level) {
        return FindLevel(data_->completeLevels, level) != data_->completeLevels.end();
    });
    return cycle;
}

void MainLevelRepository::SetNextLevel() {
    data_->completeLevels.Add(CurrentLevelName());
    auto left = NotCompletedLevels();
    ++data_->currentCycledIndex;
    ++data_->currentNotCycledIndex;
    data_->isNewLevel = true;
    if (left.empty()) {
        ++data_->levelCycleCount;
        data_->completeLevels.clear();
        data_->currentCycledIndex = static_cast<std::int32_t>(CycleStart());
        left = {TakeNextLevels(1)[0].name};
    }
    SetCurrentLevel(left[0]);
}

std::vector<MainLevelRepository::Entry> MainLevelRepository::TakeNextLevels(int count) const {
    std::vector<Entry> next;
    for (auto& level : NotCompletedLevels())
        if (level != CurrentLevelName()) next.push_back({level, data_->levelCycleCount});
    for (int cycle = data_->levelCycleCount + 1; std::ssize(next) < count; ++cycle)
        for (auto i = CycleStart(); i < levels_.size(); ++i) next.push_back({levels_[i], cycle});
    next.resize(static_cast<std::size_t>(std::max(count, 0)));
    return next;
}

std::vector<MainLevelRepository::Entry> MainLevelRepository::TakePreviousLevels(int count) const {
    std::vector<Entry> previous{{CurrentLevelName(), data_->levelCycleCount}};
    for (auto level = data_->completeLevels.rbegin(); level != data_->completeLevels.rend(); ++level)
        previous.push_back({*level, data_->levelCycleCount});
    // Only the first time round did the player see the whole chain.
    for (int cycle = data_->levelCycleCount - 1; cycle >= 0 && std::ssize(previous) < count; --cycle)
        for (auto i = levels_.size(); i > (cycle > 0 ? CycleStart() : 0); --i)
            previous.push_back({levels_[i - 1], cycle});
    if (std::ssize(previous) > count) previous.resize(static_cast<std::size_t>(std::max(count, 0)));
    return previous;
}

}  // namespace mapwright
