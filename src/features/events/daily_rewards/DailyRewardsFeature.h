#pragma once
#include "features/events/daily_rewards/DailyRewardsAnalytics.h"
#include "features/events/daily_rewards/DailyRewardsNotificationManager.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/lifecycle/Features.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class AlarmOfflineClockManager;

// The feature's record and how it is tuned.
struct DailyRewardsInfo {
    DailyRewardsInfo(const KwoWrapperGameConfig& game, const Files& files, SaveService& saves)
        : config(DailyRewardsConfigProvider::Load(game, files)), data(saves, Constants::Database::DAILY_REWARDS_DATA) {}

    std::function<void(std::string_view reason)> BackUpAction() {
        return [this](std::string_view reason) { data.BackUpSave(reason); };
    }

    const DailyRewardsConfigProvider config;
    SaveSlot<DailyRewardsUserData> data;
};

// Gives players reasons to come back: daily quests, weekly quests and a calendar of gifts.
class DailyRewardsFeature : public IGameplayFeature {
public:
    DailyRewardsFeature(DailyRewardsInfo& info, const QuestsManager::Services& services,
                        AlarmOfflineClockManager& clocks, AnalyticsManager& analytics);

    bool CanBeEnabled() const { return info_.config.isFeatureActive; }
    void Initialize() override;
    void Tick() override;
    void Dispose() override;

private:
    Flow<> TurnDays();
    void PreSaveAction();

    DailyRewardsInfo& info_;
    AlarmOfflineClockManager& clocks_;

public:
    QuestsManager dailyQuestsManager, weeklyQuestsManager;
    DailyRewardManager dailyRewardManager;
    const DailyRewardsNotificationManager notificationManager{dailyQuestsManager, weeklyQuestsManager,
                                                              dailyRewardManager};

private:
    DailyRewardsAnalytics analytics_;
    Scope running_;
};

}  // namespace mapwright
