#include "features/capture/analytics/CtMapAnalytics.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/analytics/CtAnalyticsService.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "services/core/ids/ContentNames.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {
namespace {

// Contestants with the same points share the better place.
int PlaceOfPlayer(const Leaderboard& board) {
    int place = 1;
    while (place < board.GetMyRank() && board.GetMemberByRank(place).Points() > board.GetMyMember().Points()) ++place;
    return place;
}

}  // namespace

void CtMapAnalytics::Subscribe(Signals& signals, LeaderboardEvent& leaderboard, CtBattlePassEvent& battlePass,
                               SoftUpgradesService& upgrades) {
    listeners_.Add(signals.Get<CtMapOpenTileSignal>().Connect([this](const CtMapOpenTileSignal& captured) {
        if (captured.owner == CtConstants::Global::PLAYER_ID) run_.OnHexCaptured(captured.previousOwner);
    }));
    listeners_.Add(leaderboard.DataUpdate.Connect(
        [this, &board = leaderboard.Board()] { run_.OnLeaderboardPlace(PlaceOfPlayer(board)); }));
    listeners_.Add(
        battlePass.StageUnlock.Connect([this, &battlePass] { run_.OnStageReached(battlePass.ReachedStageNumber()); }));
    listeners_.Add(upgrades.Buy.Connect([this](const SoftUpgradeItem& upgrade) { run_.OnSoftUpgradeBought(upgrade); }));
}

void CtMapAnalytics::Tick() {
    constexpr float secondsBetweenSnapshots = 60;
    if ((secondsToSnapshot_ -= Loop::stepSeconds) > 0) return;
    manager_.TrackEvent("minute_state", gameState_->minutesInGame++, 0, progress_.GetLevelDataJson());
    secondsToSnapshot_ = secondsBetweenSnapshots;
}

void CtMapAnalytics::TrackIapOffer(std::string_view productId, std::string_view placement, OfferOpenedBy openedBy) {
    manager_.TrackTagEvent("iap_offer", productId, static_cast<int>(openedBy), 0, placement, "");
}

void CtMapAnalytics::TrackRewardedOffer(std::string_view placement) {
    manager_.TrackRewardedOffer(CtConstants::AnalyticsPlacements::EventAd(placement));
}

void CtMapAnalytics::TrackSoftIncome(std::string_view name, Amount amount, Amount balanceAfter) {
    run_.TrackCurrencyIncome(CtConstants::AnalyticsPlacements::COINS, amount, balanceAfter, name);
}

void CtMapAnalytics::TrackSoftOutcome(std::string_view name, Amount amount, Amount balanceAfter) {
    run_.TrackCurrencyOutcome(CtConstants::AnalyticsPlacements::COINS, amount, balanceAfter, name);
}

}  // namespace mapwright
