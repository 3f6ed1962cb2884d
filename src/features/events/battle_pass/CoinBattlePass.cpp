#include "features/events/battle_pass/CoinBattlePass.h"

#include "features/events/battle_pass/ActiveBattlePassState.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"

namespace mapwright {

CoinBattlePass::CoinBattlePass(ActiveBattlePassState& state, const BattlePassConfigProvider& config,
                               const RuntimeFeaturesComposer& features, BattlePassAnalytics& analytics)
    : state_(state), config_(config), features_(features), analytics_(analytics) {}

void CoinBattlePass::Initialize() {
    Dispose();
    coinsFeature_ = features_.TryGetActiveFeature<MapCoinsFeature>();
    if (coinsFeature_) collected_ = coinsFeature_->Collected.Connect([this](Hex hex) { OnCoinCollected(hex); });
}

void CoinBattlePass::Dispose() {
    DisableBoost();
    collected_.Close();
    coinsFeature_ = nullptr;
}

int CoinBattlePass::BoosterMultiplier() const { return config_.RewardConfig().boostParams.front(); }

void CoinBattlePass::EnableBoost() {
    if (!std::exchange(isBoostEnabled_, true) && coinsFeature_) coinsFeature_->AddGlobalMultiplier(BoosterMultiplier());
}

void CoinBattlePass::DisableBoost() {
    if (std::exchange(isBoostEnabled_, false) && coinsFeature_)
        coinsFeature_->RemoveGlobalMultiplier(BoosterMultiplier());
}

void CoinBattlePass::OnCoinCollected(Hex hex) {
    const int progressToAdd = isBoostEnabled_ ? BoosterMultiplier() : 1;
    const auto stage = state_.NextStage();
    state_.AddProgress(progressToAdd);
    analytics_.TrackCoinCollected(state_.ForAnalytics(), state_.LastTotalCompletedStageNumber(),
                                  {.coinsCollected = stage.stageProgress + progressToAdd,
                                   .maxCoinsOnStep = stage.stageNeededProgress,
                                   .totalCoinsCollected = state_.Data().progress});
    CoinCounted.Raise(hex, progressToAdd);
}

}  // namespace mapwright
