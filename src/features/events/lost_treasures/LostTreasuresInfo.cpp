#include "features/events/lost_treasures/LostTreasuresInfo.h"

#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {

LostTreasuresInfo::LostTreasuresInfo(SaveService& saves, const LostTreasuresConfigProvider& tuned, const Files& files)
    : record(saves, Constants::Database::LOST_TREASURES_DATA), config(tuned) {
    if (auto& waiting = record->unlistedProgress; waiting && FitsPass(*waiting))
        record->excavationPassProgress = *std::exchange(waiting, std::nullopt);
    if (FitsPass(record->excavationPassProgress)) return;
    const auto shipped =
        LostTreasuresConfigProvider::ReadExcavation(KwoWrapperGameConfig::Load(files), files).excavationPasses;
    passBeforeShipped_ = record->eventData.previousPassIndex;
    if (CurrentPassIndex() < std::ssize(shipped)) shippedPass_ = shipped[CurrentPassIndex()];
    if (FitsPass(record->excavationPassProgress)) return;
    shippedPass_.reset();
    record.BackUpSave("The dig stands where its pass has no stones");
    record->unlistedProgress = std::exchange(record->excavationPassProgress, {});
}

const ExcavationPass& LostTreasuresInfo::CurrentPass() const {
    if (shippedPass_ && record->eventData.previousPassIndex == passBeforeShipped_) return *shippedPass_;
    return config.excavation.excavationPasses.at(CurrentPassIndex());
}

// The documents may have changed since the last launch.
bool LostTreasuresInfo::FitsPass(const LostTreasuresPassProgress& progress) const {
    auto& [stages, topRewards] = CurrentPass();
    return progress.stageIndex < std::ssize(stages) &&
           progress.stageProgress < stages[progress.stageIndex].StoneCount() &&
           progress.selectedTopRewardDataIndex < std::ssize(topRewards);
}

}  // namespace mapwright
