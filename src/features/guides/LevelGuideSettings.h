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

// Which guides may start on which level, by the names of their invokers. If several are due at once, they start in the
// list's order.
struct LevelGuideSettings {
    std::vector<LevelGuidesData> levelGuidesData;
    std::vector<std::string> levelIndependentGuides;

    std::span<const std::string> GetGuidesForLevel(std::string_view levelName) const;

    void Fields(auto& field) {
        field("levelGuidesData", levelGuidesData);
        field("levelIndependentGuides", levelIndependentGuides);
    }
};

// Reads the settings, and warns about guides of the scene that would never start because no list in the file names
// them. It doesn't warn about guides without an invoker, which are only started by name, nor if all lists are empty,
// which means that no guide is to start.
LevelGuideSettings ReadGuideSettings(Container& scene, std::string_view address);

}  // namespace mapwright
