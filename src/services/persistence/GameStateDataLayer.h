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

    // The player watched a rewarded ad, or spent a ticket in its place.
    void CountRewardedAd();
    void SetNoAds(bool isNoAds);
    // A new level starts: from now on ads are counted for it.
    void CountFinishedLevel();

    Event<> TotalRewardsAdChanged;
    Event<> NoAdsChanged;

    SaveSlot<GameStateNotes> notes;

private:
    SaveSlot<GameStateData> data_;
};

}  // namespace mapwright
