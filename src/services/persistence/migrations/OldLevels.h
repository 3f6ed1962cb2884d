#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Json.h"

namespace mapwright {

struct OldSave;
struct PresentGame;

// Before 1.7.0 a level was known by the id of its asset. Only five of those ids are known now, but the player's place
// in the chain was saved as well.
std::optional<std::string> NameOfAsset(const Json& asset);

// Returns the level name in a document, or nothing if the value there isn't a name.
std::optional<std::string> LevelIn(const Json& document);

// Return the level that the player is on, and the level that their progress on the map belongs to.
std::optional<std::string> CurrentLevel(const OldSave& save, const PresentGame& game);
std::optional<std::string> LevelOfMap(const Json& playerState, const OldSave& save, const PresentGame& game);

// Returns the names of the chain's first levels.
Json LevelsFromChain(std::int64_t count, const PresentGame& game);

// Returns a level's present content, from the tuned document or else from the level's own file.
Json ContentOf(const std::optional<std::string>& level, std::string_view tuned,
               std::string (*address)(std::string_view), const PresentGame& game);

}  // namespace mapwright
