#pragma once
#include "engine/flow/Event.h"
#include "services/persistence/GameStateData.h"
#include "services/persistence/GameStateNotes.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// The progress that belongs to no level. Features read and change its fields in place: gameState->isRateUsShown = true.
class GameStateDataLayer {
public:
    explicit GameStateDataLayer(SaveService& saves);

    GameStateData& Data() { return *data_; }
    GameStateData* operator->() { return &*data_; }

    // Call this when the player has watched a rewarded ad, or spent a ticket instead.
    void CountRewardedAd();
    void SetNoAds(bool isNoAds);
    // Counts the level that has just ended, and restarts the counters that belong to a level.
    void CountFinishedLevel();

    Event<> TotalRewardsAdChanged;
    Event<> NoAdsChanged;

    SaveSlot<GameStateNotes> notes;

private:
    SaveSlot<GameStateData> data_;
};

}  // namespace mapwright
