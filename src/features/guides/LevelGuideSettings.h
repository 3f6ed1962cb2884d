#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace mapwright {

class Container;

struct LevelGuidesData {
    std::string levelName;
    std::vector<std::string> availableGuides;

    void Fields(auto& field) {
        field("levelName", levelName);
        field("availableGuides", availableGuides);
    }
};

// Which guides may start where, by the names of their invokers. Of those that are due together the first goes first.
struct LevelGuideSettings {
    std::vector<LevelGuidesData> levelGuidesData;
    std::vector<std::string> levelIndependentGuides;

    std::span<const std::string> GetGuidesForLevel(std::string_view levelName) const;

    void Fields(auto& field) {
        field("levelGuidesData", levelGuidesData);
        field("levelIndependentGuides", levelIndependentGuides);
    }
};

// Warns of each of the scene's guides that no list of the file names, so that it would never start; one that is only
// started by name has no invoker. Where nothing is listed none is meant to start.
LevelGuideSettings ReadGuideSettings(Container& scene, std::string_view address);

}  // namespace mapwright
