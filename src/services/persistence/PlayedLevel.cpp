#include "services/persistence/PlayedLevel.h"

#include "services/core/catalogues/LevelEditions.h"

namespace mapwright {
namespace {

// If the map's record names no level at all, the game is new or that record was lost. The loss must not reset the
// level's other records too.
bool HasJustBegun(std::string_view level, const PlayStateData& map) {
    if (map.currentLevelName.empty()) return !map.finishedLevelName.empty();
    return !IsSameLevel(map.currentLevelName, level);
}

}  // namespace

PlayedLevel::PlayedLevel(std::string name, std::unique_ptr<IPlayStateRecord> map, std::string recordPrefix)
    : name_(std::move(name)),
      map_(std::move(map)),
      recordPrefix_(std::move(recordPrefix)),
      isNew_(HasJustBegun(name_, **map_)) {}

bool PlayedLevel::Continues(std::string_view id, std::string_view levelName) {
    const bool hasBegunHere = !known_.emplace(id).second;
    return IsSameLevel(levelName, name_) && (hasBegunHere || !isNew_);
}

}  // namespace mapwright
