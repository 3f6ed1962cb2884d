#pragma once
#include "features/events/lost_treasures/LostTreasuresConfig.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// The event's record and how it is tuned. It needs no event, so that everybody may ask for it. The pass that is played
// is the one after the last event's, which the record names.
class LostTreasuresInfo {
public:
    LostTreasuresInfo(SaveService& saves, const LostTreasuresConfigProvider& tuned);

    bool HasForgottenRewards() const { return !record->forgottenRewardsData.rewards.empty(); }

    int CurrentPassIndex() const { return config.PassAfter(record->eventData.previousPassIndex); }
    const ExcavationPass& CurrentPass() const { return config.excavation.excavationPasses.at(CurrentPassIndex()); }

    SaveSlot<LostTreasuresUserData> record;
    const LostTreasuresConfigProvider& config;

private:
    bool FitsPass(const LostTreasuresPassProgress& progress) const;
};

}  // namespace mapwright
