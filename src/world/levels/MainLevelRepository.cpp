#include "world/levels/MainLevelRepository.h"

#include <algorithm>

#include "services/core/ids/SaveIds.h"
#include "services/persistence/GameStateData.h"
#include "services/persistence/PlayStateData.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

namespace {

constexpr int mostLevelsRetraced = 5000;

std::vector<std::string> ReadChain(const Files& files, const LevelsSettings& settings,
                                   const KwoWrapperGameConfig& config) {
    auto levelsOf = [&](const LevelChain& chain) { return chain.NamesAmong(settings.mainLevels); };
    return levelsOf(ReadTunedOrShipped<LevelChain>(config, files, "levelChain",
                                                   [&](auto& chain) { return !levelsOf(chain).empty(); }));
}

// Reads whatever it can of a record that another service owns.
template <class Record>
Record Peek(const SaveService& saves, std::string_view id) {
    Record record;
    std::string error;
    RecordFields::Read(Json::Parse(saves.Read(id)).value_or(Json()), record, error);
    return record;
}

}  // namespace

int PlaceInChain(std::string_view levelName, const LevelsSettings& settings, const KwoWrapperGameConfig& config) {
    const auto chain = ReadJson<LevelChain>(config.levelChain).NamesAmong(settings.mainLevels);
    const auto found =
        std::ranges::find_if(chain, [&](const std::string& level) { return IsSameLevel(level, levelName); });
    return found == chain.end() ? 0 : static_cast<int>(found - chain.begin());
}

MainLevelRepository::MainLevelRepository(SaveService& saves, const Files& files, const LevelsSettings& settings,
                                         const KwoWrapperGameConfig& config)
    : MainLevelRecord{{saves, Constants::Database::MAIN_LEVEL_DATA}},
      LevelRepository(*data, settings.mainLevels, ReadChain(files, settings, config), LevelOrder::OnFromCurrent,
                      config.levelChainCycleStartNumber - 1) {
    if (auto* saved = FindEdition(settings.mainLevels, CurrentLevelName()))
        SetCurrentLevel(saved->name);
    else
        FindPlaceInChain(saves, settings.mainLevels);
}

// Starts a new game with the first level. If this record is lost or names no known level, other records show where the
// player was, and must not be reset because of it.
void MainLevelRepository::FindPlaceInChain(const SaveService& saves, const std::vector<LevelData>& levels) {
    const int finished = Peek<GameStateData>(saves, Constants::Database::GAME_STATE_DATA).FinishedLevels();
    const auto played = Peek<PlayStateData>(saves, Constants::Database::PLAY_STATE_DATA).currentLevelName;
    if (!CurrentLevelName().empty() || finished > 0)
        data.BackUpSave(fmt::format("There is no level \"{}\"", CurrentLevelName()));

    SetCurrentLevel(TakeNextLevels(1)[0].name);
    if (TotalIndex() == 0)
        for (int level = 0; level < std::min(finished, mostLevelsRetraced); ++level) SetNextLevel();
    if (auto* level = FindEdition(levels, played)) SetCurrentLevel(level->name);
}

}  // namespace mapwright
