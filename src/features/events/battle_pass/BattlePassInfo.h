#pragma once
#include "features/events/battle_pass/BattlePassConfig.h"
#include "features/events/battle_pass/BattlePassSettings.h"
#include "features/events/battle_pass/BattlePassUserData.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// The pass's record, how it is tuned and how it looks.
class BattlePassInfo {
public:
    BattlePassInfo(SaveService& saves, const BattlePassConfigProvider& tuned, const BattlePassSettingsRepository& looks)
        : record(saves, Constants::Database::BATTLE_PASS), config(tuned), repository(looks) {}

    const BattlePassSettings& Settings() const { return repository.FindSettingsOrDefaultById(record->currentId); }
    const std::vector<RewardData>& Forgotten() const { return record->forgottenRewardsData.rewards.Entries(); }
    bool HasForgottenRewards() const { return !Forgotten().empty(); }

    SaveSlot<BattlePassUserData> record;
    const BattlePassConfigProvider& config;
    const BattlePassSettingsRepository& repository;
};

}  // namespace mapwright
