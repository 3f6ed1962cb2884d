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

CaptureTerritoriesEvent::CaptureTerritoriesEvent(const Parts& parts, GameStateDataLayer& gameState,
                                                 WalletService& wallet, SaveService& saves, IntervalTickService& ticks)
    : parts_(parts), gameState_(gameState), wallet_(wallet), saves_(saves), ticks_(ticks) {}

void CaptureTerritoriesEvent::Initialize() {
    parts_.Config.Initialize();
    parts_.LevelRepository->Initialize();
    parts_.Config.InitializeBattlePassConfig(parts_.LevelRepository->CurrentLevelName());
    parts_.Leaderboard.Initialize();
    parts_.BattlePass.Initialize();
    parts_.OfflineIncome->InitializeAsBonusOffline(ticks_);
    parts_.ShopPacks.Initialize();
}

void CaptureTerritoriesEvent::Start() {
    ResetParameters();
    parts_.Advisors.Register();
    parts_.Analytics.SetTime(StartTime, EndTime);
    parts_.Analytics.TrackEventAvailable();
    parts_.Leaderboard.SetTime(StartTime, EndTime);
    parts_.Leaderboard.Start();
    parts_.BattlePass.Start(StartTime, EndTime);
    parts_.Analytics.OnStageReached(parts_.BattlePass.ReachedStageNumber());
}

void CaptureTerritoriesEvent::Resume() {
    parts_.Advisors.Register();
    parts_.Analytics.SetTime(StartTime, EndTime);
    parts_.Leaderboard.SetTime(StartTime, EndTime);
    parts_.Leaderboard.Resume();
    parts_.BattlePass.Resume(StartTime, EndTime);
}

// The coins of the last absence still count for ranking and pass, also when the run has ended while the game was
// closed. Coins stay with the player.
void CaptureTerritoriesEvent::Finish() {
    Resume();
    using namespace CtConstants::Resource;
    auto& record = parts_.DataLayer;
    parts_.Analytics.TrackEventResult();
    ++record->run.ctAnalyticsData.currentEventNumber;
    wallet_.TryGetStorage(COIN)->Add(parts_.OfflineIncome->CalculateMoney());
    for (ResourceId currency : {ROYAL_MACHINE_TOKEN, BOOK, STAR}) wallet_.TryGetStorage(currency)->Set(0);
    parts_.LevelRepository->CompleteLevel();
    parts_.Leaderboard.Finish();
    parts_.BattlePass.Finish();
    parts_.Advisors.Reset();
}

void CaptureTerritoriesEvent::Dispose() {
    parts_.Leaderboard.Dispose();
    parts_.BattlePass.Dispose();
}

bool CaptureTerritoriesEvent::HasUnclaimedRewards() const {
    return parts_.Leaderboard.HasUnclaimedReward() ||
           !parts_.DataLayer->run.battlePassData.forgottenRewards.Entries().empty();
}

// The new run may well be played on the same level, and begins it anew.
void CaptureTerritoriesEvent::ResetParameters() {
    auto& record = parts_.DataLayer.GeneralData();
    record.BeginRun();
    record.run.completeLevelAtStartEvent = gameState_->FinishedLevels();
    record.run.completedLevelsCountAfterHubVersion = gameState_->completedLevelsCountAfterHubVersion;
    parts_.LevelRepository->Initialize();
    parts_.Advisors.Reset();
    EventMapRules().openPlayState(saves_)->FinishLevel(parts_.LevelRepository->CurrentLevelName());
}

}  // namespace mapwright
