#include "services/persistence/GameStateDataLayer.h"

#include "services/core/ids/SaveIds.h"

namespace mapwright {

GameStateDataLayer::GameStateDataLayer(SaveService& saves)
    : notes(saves, "gameStateNotes"), data_(saves, Constants::Database::GAME_STATE_DATA) {}

void GameStateDataLayer::CountRewardedAd() {
    ++data_->rewardedOnLevelCount;
    ++data_->totalAdWatched;
    TotalRewardsAdChanged.Raise();
}

void GameStateDataLayer::SetNoAds(bool isNoAds) {
    data_->isNoAds = isNoAds;
    NoAdsChanged.Raise();
}

void GameStateDataLayer::CountFinishedLevel() {
    ++data_->continentNumber;
    ++data_->completedLevelsCountAfterHubVersion;
    data_->rewardedOnLevelCount = 0;
    data_->interOnLevelCount = 0;
    notes->openHexesOnLevelCount = 0;
    notes->secondsOnLevelCount = 0;
    notes->untoldSectors.clear();
}

}  // namespace mapwright
