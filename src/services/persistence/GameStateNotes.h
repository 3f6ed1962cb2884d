#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/data/Limits.h"
#include "services/persistence/IncomeCount.h"

namespace mapwright {

// Notes that are saved beside GameStateData, so that measurements, questions and waits continue after a restart.
struct GameStateNotes {
    IncomeCount incomeCount;
    std::vector<std::int32_t> untoldSectors;  // of this level: bought, but not yet announced to the features
    std::int32_t openHexesOnLevelCount = 0;   // opened since the level began
    std::int32_t secondsOnLevelCount = 0;     // of undisturbed play
    std::int64_t lastOfferTime = 0;           // when an offer's window last opened by itself
    std::map<std::string, std::int64_t, std::less<>> greetedEvents;  // by event: the start of the run last announced
    std::int32_t closedRateUsCount = 0;                              // closed without a rating

    void Fields(auto& field) {
        field("incomeCount", incomeCount);
        field("untoldSectors", untoldSectors);
        field("openHexesOnLevelCount", openHexesOnLevelCount, countable);
        field("secondsOnLevelCount", secondsOnLevelCount, countable);
        field("lastOfferTime", lastOfferTime, notNegative);
        field("greetedEvents", greetedEvents);
        field("closedRateUsCount", closedRateUsCount, countable);
    }
};

}  // namespace mapwright
