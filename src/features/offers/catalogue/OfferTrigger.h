#pragma once
#include <optional>
#include <string>

#include "engine/data/Record.h"

namespace mapwright {

enum class OfferTriggersId {
    AfterGuideTrigger,
    CityUpgradeTrigger,
    EveryNChestsTrigger,
    GameStartTrigger,
    InterstitialTrigger,
    NewItemFromChestTrigger,
    NotEnoughCardsOnUpgradeTrigger,
    RewardTrigger,
    SectorUnlockedTrigger,
    WindowCloseTrigger,
};

// A trigger as the catalogue writes it: {"type": "SectorUnlockedTrigger", "parameter": [2]}.
struct TriggerInfo {
    std::string type;
    std::vector<Json> parameter;

    void Fields(RecordFields& field) {
        field("type", type);
        field("parameter", parameter);
    }
};

// Something that happens in play and may start an offer. Each kind uses at most one of the three values.
struct OfferTrigger {
    OfferTriggersId id = OfferTriggersId::GameStartTrigger;
    std::string name;       // of the guide or the window
    int count = 0;          // chests between two offers, or sectors to unlock before an offer comes
    bool showOnce = false;  // after only one rewarded ad per launch, not after each

    // What has happened since the launch. The catalogue outlives the scenes, and these are never saved.
    mutable int countOpenedSectors = 0;
    mutable bool isShowed = false;

    // Returns nothing for an unknown type, or for parameters that don't fit it.
    static std::optional<OfferTrigger> Create(const TriggerInfo& info);
};

}  // namespace mapwright
