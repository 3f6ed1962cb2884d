#include "services/persistence/migrations/OldLevels.h"

#include <array>

#include "engine/data/Files.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/catalogues/LevelEditions.h"
#include "services/persistence/migrations/MigrationSteps.h"

namespace mapwright {
namespace {

// Returns null if the levels can't be read: the rest of the save still shows where the player is.
Json LevelsOf(const OldSave& save) {
    return Json::Parse(save.preferences["levelData"].AsText().value_or("")).value_or(Json());
}

}  // namespace

std::optional<std::string> NameOfAsset(const Json& asset) {
    constexpr std::array names = {std::pair{"bc1d3edac27d98246b8cbca5cfaaa68d", "Level 12"},
                                  std::pair{"2589492e2f007e849827c48176b4bd01", "Level 30"},
                                  std::pair{"abe6e21bc2267ef4e9c2956f4db7bd9f", "Level 33"},
                                  std::pair{"104d5a4d68dc6de44a4fc0eda459e39f", "Level 46"},
                                  std::pair{"4f70774d471549f4ea4676fcd439b491", "Level 7"}};
    for (auto& [guid, name] : names)
        if (asset.AsText() == guid) return name;
    return std::nullopt;
}

std::optional<std::string> LevelIn(const Json& document) {
    const auto& level = document["currentLevelName"];
    const auto name = level.AsText();
    return name && !name->empty() && level == Json(*name) ? name : std::nullopt;
}

std::optional<std::string> CurrentLevel(const OldSave& save, const PresentGame& game) {
    const auto levels = LevelsOf(save);
    if (auto name = LevelIn(levels)) return name;
    if (auto name = NameOfAsset(levels["currentLevelGuid"])) return name;
    const auto place = save.preferences["CurrentLevelIndex"].AsInteger().value_or(0);
    const auto chain = Json::Parse(game.levelChain).value_or(Json());
    return chain["data"][static_cast<std::size_t>(place)]["levelName"].AsText();
}

std::optional<std::string> LevelOfMap(const Json& playerState, const OldSave& save, const PresentGame& game) {
    if (auto name = LevelIn(playerState)) return name;
    const auto asset = playerState["levelGuid"], current = LevelsOf(save)["currentLevelGuid"];
    if (auto name = NameOfAsset(asset)) return name;
    return asset == current || current.IsNull() ? CurrentLevel(save, game) : std::nullopt;
}

Json LevelsFromChain(std::int64_t count, const PresentGame& game) {
    auto names = Json::Array();
    const auto chain = Json::Parse(game.levelChain).value_or(Json());
    for (auto& level : chain["data"].GetItems())
        if (std::ssize(names.GetItems()) < count) names.Append(level["levelName"]);
    return names;
}

Json ContentOf(const std::optional<std::string>& level, std::string_view tuned,
               std::string (*address)(std::string_view), const PresentGame& game) {
    const auto* edition = level ? FindEdition(game.settings.levels.mainLevels, *level) : nullptr;
    if (!edition) return {};
    const auto document = Json::Parse(tuned).value_or(Json());
    if (auto* content = document.Find(edition->name)) return *content;
    return Json::Parse(game.files.TryRead(address(edition->name)).value_or("")).value_or(Json());
}

}  // namespace mapwright
