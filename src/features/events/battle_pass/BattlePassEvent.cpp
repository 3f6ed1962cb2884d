#include "features/events/battle_pass/BattlePassEvent.h"

#include "engine/flow/Signals.h"
#include "features/offers/controller/OfferController.h"
#include "services/core/session/IntervalTickService.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {

BattlePassEvent::BattlePassEvent(BattlePassInfo& info, ActiveBattlePassState& state, CoinBattlePass& coins,
                                 OfferController& offers, Signals& signals, IntervalTickService& ticks)
    : info_(info), state_(state), coins_(coins), offers_(offers), signals_(signals), ticks_(ticks) {}

void BattlePassEvent::Initialize() {
    if (info_.repository.entries.empty()) throw std::runtime_error("its settings can't be read");
}

// If the calendar has lost a pass's period, the pass continues in the new one, with everything won and bought.
void BattlePassEvent::Start() {
    if (IsPassLeftUnfinished())
        Resume();
    else
        StartNewPass();
}

// Older saves don't mark a finished pass, but their forgotten rewards name it.
bool BattlePassEvent::IsPassLeftUnfinished() const {
    return state_.Data().isStartEventSent && !state_.Data().isFinished &&
           info_.record->forgottenRewardsData.passName != state_.ForAnalytics().name;
}

void BattlePassEvent::StartNewPass() {
    auto& record = *info_.record;
    record.currentId = BattlePassConstants::COIN_PASS;
    ++record.analyticsData.battlePassNumber;
    BattlePassStateData next{.stateId = std::string(BattlePassStateData::ACTIVE)};
    if (state_.Data().isFinished) {
        if (record.otherPass && !record.otherPass->data.isFinished) next = *record.otherPass;
        record.otherPass = std::move(record.stateData);
    }
    record.stateData = std::move(next);
    Resume();
}

// If the record has no known pass, the period gets a new one. A pass that has paid out stays finished, whatever the
// calendar says.
void BattlePassEvent::Resume() {
    if (const auto& variant = info_.record->currentId; variant != BattlePassConstants::COIN_PASS) {
        info_.record.BackUpSave(fmt::format("There is no pass \"{}\"", variant));
        return StartNewPass();
    }
    if (state_.Data().isFinished) return;

    period_ = Scope();
    state_.Initialize(*this);
    coins_.Initialize();
    FollowBoost();
    period_.Add(ticks_.ClockTicked.Connect([this] { FollowBoost(); }));
    period_.Add(signals_.Get<OfferPurchaseSuccessSignal>().Connect(
        [this](const OfferPurchaseSuccessSignal& signal) { OnOfferPurchased(signal.offerId); }));
    StateChange.Raise();
}

void BattlePassEvent::Finish() {
    state_.OnFinished();
    offers_.StopOffer(info_.Settings().boostOfferId);
    Dispose();
}

// The next pass may already have begun. It is then set aside until its time comes, and lanes bought for it count for
// both passes.
bool BattlePassEvent::TakeBackEnd(bool hasNextBegun) {
    auto& record = *info_.record;
    if (hasNextBegun) {
        if (!record.otherPass) return false;
        std::swap(record.stateData, *record.otherPass);
        const auto& next = record.otherPass->data;
        record.stateData.data.isSilverLaneBought |= next.isSilverLaneBought;
        record.stateData.data.isGoldLaneBought |= next.isGoldLaneBought;
        --record.analyticsData.battlePassNumber;
    }
    record.stateData.data.isFinished = false;
    return true;
}

void BattlePassEvent::Dispose() {
    period_.End();
    coins_.Dispose();
}

void BattlePassEvent::DebugForceStartBattlePass() { StartNewPass(); }

void BattlePassEvent::OnOfferPurchased(std::string_view offerId) {
    if (offerId == info_.Settings().boostOfferId) {
        state_.BuyBoost();
        FollowBoost();
    }
    for (auto lane : {Lane::Silver, Lane::Gold})
        if (offerId == InfoOf(lane).offerId) state_.BuyLane(lane);
}

void BattlePassEvent::FollowBoost() {
    if (state_.BoostRemainingTime() > 0)
        coins_.EnableBoost();
    else
        coins_.DisableBoost();
    const bool isWorthBuying = state_.IsBoostWorthBuying();
    if (std::exchange(wasBoostWorthBuying_, isWorthBuying) && !isWorthBuying)
        offers_.StopOffer(info_.Settings().boostOfferId);
}

}  // namespace mapwright
