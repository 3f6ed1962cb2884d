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

// Which guides may start on which level, by the names of their invokers. If several are due together, the first in the
// list goes first.
struct LevelGuideSettings {
    std::vector<LevelGuidesData> levelGuidesData;
    std::vector<std::string> levelIndependentGuides;

    std::span<const std::string> GetGuidesForLevel(std::string_view levelName) const;

    void Fields(auto& field) {
        field("levelGuidesData", levelGuidesData);
        field("levelIndependentGuides", levelIndependentGuides);
    }
};

// Reads the settings, and warns of each guide of the scene that none of the file's lists names, so that it would never
// start. A guide that is only started by name has no invoker. If all lists are empty, no guide is meant to start.
LevelGuideSettings ReadGuideSettings(Container& scene, std::string_view address);

}  // namespace mapwright
