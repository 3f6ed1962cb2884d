#pragma once
#include <span>
#include <string>
#include <vector>

namespace mapwright {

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

}  // namespace mapwright
