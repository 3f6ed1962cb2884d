#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "services/core/resources/PriceAward.h"

namespace mapwright {

class Files;

// One goal of a level as its file tells it.
struct GoalInfo {
    std::int32_t id = 0;
    std::string type;
    Amount targetValueN = 0;
    std::string resourceType;  // readable id

    void Fields(auto& field) {
        field("id", id);
        field("type", type);
        field("targetValueN", targetValueN);
        field("resourceType", resourceType);
    }
};

struct LevelGoalInfo {
    std::vector<GoalInfo> goalInfos;

    void Fields(auto& field) { field("goalInfos", goalInfos); }

    static LevelGoalInfo Load(std::string_view levelName, const Files& files);
    // What the rocket asks for, in order.
    std::vector<PriceAward> RocketTasks() const;
};

}  // namespace mapwright
