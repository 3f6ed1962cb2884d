#include "features/capture/goals/CtGoalInfoProvider.h"

#include "engine/data/AuthoredFile.h"
#include "features/capture/record/CtConfigProvider.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/ids/ContentNames.h"
#include "world/economy/PriceIncrementDataLayer.h"

namespace mapwright {
namespace {

constexpr std::string_view reader = "CtGoalInfoProvider";

std::optional<CtLevelGoalInfo> LoadGoals(const Files& files, std::string_view levelName) {
    const auto address = Constants::Path::CtGoalsRelativePath(levelName);
    const auto text = files.TryRead(address);
    std::string error = "there is no such file";
    auto list = text ? ReadLoggingSlips<CtLevelGoalInfo>(*text, address, reader, error) : std::nullopt;
    if (!list) Log::Error(reader, "CtLevelGoalInfo not find {}: {}", address, error);
    return list;
}

}  // namespace

CtGoalInfoProvider::CtGoalInfoProvider(const LevelData& level, const CtConfigProvider& config, const Files& files,
                                       const PriceIncrementDataLayer& increments)
    : increments_(increments) {
    auto& tuned = config.Config().goalConfig.goalMap;
    const auto own = tuned.find(level.name);
    list_ = own != tuned.end() ? own->second : LoadGoals(files, level.name);
}

std::vector<GoalInfo> CtGoalInfoProvider::ScaledGoals() const {
    if (!list_) return {};
    auto goals = list_->goalInfos;
    for (auto& goal : goals) AddPriceIncrement(goal, 1, increments_.GetGoalCollectCoinTask());
    return goals;
}

int CtGoalInfoProvider::CycleStartIndex() const { return (list_ ? list_->cycleStartNumber : 0) - 1; }

}  // namespace mapwright
