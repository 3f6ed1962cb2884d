#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/data/Limits.h"
#include "services/persistence/IncomeCount.h"

namespace mapwright {

// What the game notes beside its state, so that it doesn't begin anew with each start to measure, to ask and to wait.
struct GameStateNotes {
    IncomeCount incomeCount;
    std::vector<std::int32_t> untoldSectors;  // of this level: bought, but the features haven't heard of them yet
    std::int32_t openHexesOnLevelCount = 0;   // by the player himself
    std::int32_t secondsOnLevelCount = 0;     // in which he played on, undisturbed
    std::int64_t lastOfferTime = 0;           // when one last opened its window unasked
    std::map<std::string, std::int64_t, std::less<>> greetedEvents;  // when the run began of which each told last
    std::int32_t closedRateUsCount = 0;                              // without a rating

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
