#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Json.h"

namespace mapwright {

struct OldSave;
struct PresentGame;

// Before 1.7.0 a level went by the id of its asset. Of those only five are known, but where the player stands in the
// chain was saved as well.
std::optional<std::string> NameOfAsset(const Json& asset);

// The name that a document gives its level; nothing for a value that is none.
std::optional<std::string> LevelIn(const Json& document);

// The level that the player is on, and the one to which his progress on the map belongs.
std::optional<std::string> CurrentLevel(const OldSave& save, const PresentGame& game);
std::optional<std::string> LevelOfMap(const Json& playerState, const OldSave& save, const PresentGame& game);

// The first levels of the chain.
Json LevelsFromChain(std::int64_t count, const PresentGame& game);

// What a level has now: in the tuned document, or else in a file of its own.
Json ContentOf(const std::optional<std::string>& level, std::string_view tuned,
               std::string (*address)(std::string_view), const PresentGame& game);

}  // namespace mapwright
