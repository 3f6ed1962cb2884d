#include "features/events/lost_treasures/LostTreasuresInfo.h"

namespace mapwright {

LostTreasuresInfo::LostTreasuresInfo(SaveService& saves, const LostTreasuresConfigProvider& tuned)
    : record(saves, Constants::Database::LOST_TREASURES_DATA), config(tuned) {
    if (!config.IsUsable() || FitsPass(record->excavationPassProgress)) return;
    record.KeepAside("The dig stands where its pass has no stones");
    record->excavationPassProgress = {};
}

// The documents may have changed since the last launch.
bool LostTreasuresInfo::FitsPass(const LostTreasuresPassProgress& progress) const {
    auto& [stages, topRewards] = CurrentPass();
    return progress.stageIndex < std::ssize(stages) &&
           progress.stageProgress < stages[progress.stageIndex].StoneCount() &&
           progress.selectedTopRewardDataIndex < std::ssize(topRewards);
}

}  // namespace mapwright
