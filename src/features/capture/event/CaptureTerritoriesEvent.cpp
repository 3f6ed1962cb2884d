#include "features/capture/event/CaptureTerritoriesEvent.h"

#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/analytics/CtAnalyticsService.h"
#include "features/capture/economy/CtShopPackManager.h"
#include "features/capture/map/CtLevelRepository.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "services/core/ids/ResourceIds.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/PlayStateRecord.h"
#include "world/economy/WalletService.h"
#include "world/map/MapRules.h"

namespace mapwright {

CaptureTerritoriesEvent::CaptureTerritoriesEvent(const Services& services) : services_(services) {}

void CaptureTerritoriesEvent::Initialize() {
    services_.config.Initialize();
    services_.levels->Initialize();
    services_.config.InitializeBattlePassConfig(services_.levels->CurrentLevelName());
    services_.leaderboard.Initialize();
    services_.battlePass.Initialize();
    services_.offlineIncome->InitializeAsBonusOffline(services_.ticks);
    services_.shopPacks.Initialize();
}

void CaptureTerritoriesEvent::Start() {
    ResetParameters();
    services_.advisors.Register();
    services_.analytics.SetTime(StartTime, EndTime);
    services_.analytics.TrackEventAvailable();
    services_.leaderboard.SetTime(StartTime, EndTime);
    services_.leaderboard.Start();
    services_.battlePass.Start(StartTime, EndTime);
    services_.analytics.OnStageReached(services_.battlePass.ReachedStageNumber());
}

void CaptureTerritoriesEvent::Resume() {
    services_.advisors.Register();
    services_.analytics.SetTime(StartTime, EndTime);
    services_.leaderboard.SetTime(StartTime, EndTime);
    services_.leaderboard.Resume();
    services_.battlePass.Resume(StartTime, EndTime);
}

// Unclaimed coins from the player's absence still count for the ranking and the pass, even if the run ended while the
// game was closed. The player keeps all coins. The record, the map and the advisors stay until the next run begins.
void CaptureTerritoriesEvent::Finish() {
    Resume();
    using namespace CtConstants::Resource;
    auto& record = services_.dataLayer;
    services_.analytics.TrackEventResult();
    ++record->run.ctAnalyticsData.currentEventNumber;
    services_.wallet.TryGetStorage(COIN)->Add(services_.offlineIncome->TakeAllCoins());
    auto& end = record->run.end.emplace(CtRunEnd{.levelData = record->levelData});
    for (ResourceId currency : {ROYAL_MACHINE_TOKEN, BOOK, STAR}) {
        auto& storage = *services_.wallet.TryGetStorage(currency);
        end.currencies[currency] = storage.Count();
        storage.Set(0);
    }
    services_.levels->CompleteLevel();
    services_.leaderboard.Finish();
    services_.battlePass.Finish();
    services_.advisors.Unregister();
    services_.analytics.SetTime(0, 0);
}

bool CaptureTerritoriesEvent::TakeBackEnd(bool hasNextBegun) {
    auto& record = services_.dataLayer.GeneralData();
    if (hasNextBegun || !record.run.end) return false;
    const auto end = *std::exchange(record.run.end, std::nullopt);
    record.levelData = end.levelData;
    --record.run.ctAnalyticsData.currentEventNumber;
    for (auto& [currency, amount] : end.currencies)
        if (auto* storage = services_.wallet.TryGetStorage(currency)) storage->Add(std::max<Amount>(amount, 0));
    return services_.leaderboard.TakeBackEnd(hasNextBegun);
}

void CaptureTerritoriesEvent::Dispose() {
    services_.leaderboard.Dispose();
    services_.battlePass.Dispose();
}

OfflineIncomeService& CaptureTerritoriesEvent::OfflineIncome() const { return *services_.offlineIncome; }

bool CaptureTerritoriesEvent::HasUnclaimedRewards() const {
    return services_.leaderboard.HasUnclaimedReward() ||
           !services_.dataLayer->run.battlePassData.forgottenRewards.Entries().empty();
}

// The new run may be played on the same level, which then starts afresh.
void CaptureTerritoriesEvent::ResetParameters() {
    auto& record = services_.dataLayer.GeneralData();
    record.BeginRun();
    record.run.completeLevelAtStartEvent = services_.gameState->FinishedLevels();
    record.run.completedLevelsCountAfterHubVersion = services_.gameState->completedLevelsCountAfterHubVersion;
    services_.levels->Initialize();
    services_.advisors.Reset();
    EventMapRules().openPlayState(services_.saves)->FinishLevel(services_.levels->CurrentLevelName());
}

}  // namespace mapwright
