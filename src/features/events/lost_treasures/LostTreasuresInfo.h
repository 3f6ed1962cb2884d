#pragma once
#include "features/events/lost_treasures/LostTreasuresConfig.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// The event's record and its tuned values. It doesn't depend on the event, so any code may use it. The record names the
// pass of the last event, and the current pass is the next one.
class LostTreasuresInfo {
public:
    LostTreasuresInfo(SaveService& saves, const LostTreasuresConfigProvider& tuned, const Files& files);

    bool HasForgottenRewards() const { return !record->forgottenRewardsData.rewards.empty(); }

    int CurrentPassIndex() const { return config.PassAfter(record->eventData.previousPassIndex); }
    const ExcavationPass& CurrentPass() const;

    SaveSlot<LostTreasuresUserData> record;
    const LostTreasuresConfigProvider& config;

private:
    bool FitsPass(const LostTreasuresPassProgress& progress) const;

    // The shipped pass in which the player continues if the tuned document lacks their stones, and the index of the
    // pass before it.
    std::optional<ExcavationPass> shippedPass_;
    int passBeforeShipped_ = -1;
};

}  // namespace mapwright
