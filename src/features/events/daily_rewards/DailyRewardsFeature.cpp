#include "features/events/daily_rewards/DailyRewardsFeature.h"

#include "services/persistence/AlarmOfflineClockManager.h"

namespace mapwright {

DailyRewardsFeature::DailyRewardsFeature(DailyRewardsInfo& info, const QuestsManager::Services& services,
                                         AlarmOfflineClockManager& clocks, AnalyticsManager& analytics)
    : info_(info),
      clocks_(clocks),
      dailyQuestsManager(QuestPeriod::Day, info.config.dailyQuestsConfig, info.data->dailyQuestsData,
                         info.BackUpAction(), services),
      weeklyQuestsManager(QuestPeriod::Week, info.config.weeklyQuestsConfig, info.data->weeklyQuestsData,
                          info.BackUpAction(), services),
      dailyRewardManager(info.config.dailyRewardsConfig, info.data->dailyRewardsData, services.time,
                         services.forChain.rewards),
      analytics_(analytics, services.signals, info.data->dailyRewardsAnalyticData) {}

void DailyRewardsFeature::Initialize() {
    analytics_.Initialize(dailyQuestsManager, weeklyQuestsManager, dailyRewardManager);
    dailyQuestsManager.Initialize();
    weeklyQuestsManager.Initialize();
    dailyRewardManager.Initialize();
    running_.Start(TurnDays());
    info_.data.BeforeSave([this] { PreSaveAction(); });
}

Flow<> DailyRewardsFeature::TurnDays() {
    while (true) {
        const auto midnight = clocks_.GetOrCreateMidnightClock();
        co_await midnight->Completed.Next();
        dailyQuestsManager.OnMidnight();
        weeklyQuestsManager.OnMidnight();
        dailyRewardManager.OnMidnight();
    }
}

void DailyRewardsFeature::Tick() {
    dailyQuestsManager.Tick();
    weeklyQuestsManager.Tick();
}

void DailyRewardsFeature::PreSaveAction() {
    dailyQuestsManager.PreSaveAction();
    weeklyQuestsManager.PreSaveAction();
}

void DailyRewardsFeature::Dispose() {
    running_.End();
    PreSaveAction();
    info_.data.BeforeSave({});
}

}  // namespace mapwright
