#include "world/levels/GoalInfo.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Record.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/resources/KnownResources.h"

namespace mapwright {

LevelGoalInfo LevelGoalInfo::Load(std::string_view levelName, const Files& files) {
    auto address = Constants::Path::MainGoalsRelativePath(levelName);
    if (auto text = files.TryRead(address)) return ReadJson<LevelGoalInfo>(*text);
    Log::Error("LevelGoalInfo", "LevelGoalInfo not find {}", address);
    return {};
}

std::vector<PriceAward> LevelGoalInfo::RocketTasks() const {
    std::vector<PriceAward> tasks;
    for (auto& goal : goalInfos)
        if (goal.type == "SendNResourcesToRocket")
            tasks.push_back({IdToGuidConverter::GetGuid(goal.resourceType), goal.targetValueN});
    return tasks;
}

}  // namespace mapwright
