#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/Limits.h"
#include "services/persistence/IncomeCount.h"
#include "world/economy/Cities.h"
#include "world/economy/Interval.h"

namespace mapwright {

// The running mean of the player's income over all his levels.
struct GlobalGpmParams {
    std::uint64_t globalGpm = 0;
    std::uint64_t entryCount = 0;

    void Fields(auto& field) {
        field("globalGpm", globalGpm);
        field("entryCount", entryCount, countable);
    }
};

// Where a map keeps its income in the saved records.
struct SavedGpm {
    Amount& gpm;
    std::string& globalGpm;  // the JSON text of GlobalGpmParams
    IncomeCount& count;
};

// The player's income on a map, also as another scene sees it. Most prices and rewards follow it.
class IGpmService {
public:
    virtual ~IGpmService() = default;
    virtual std::uint64_t Gpm() const = 0;        // coins per minute
    virtual std::uint64_t GlobalGpm() const = 0;  // its running mean
};

// Coins per minute: the mean income of the player's cities over the last minute, without what boosters add.
//
// Until a scene has lasted a minute the income can rise, but not fall, since a short visit may see nothing arrive. It
// is never much above that of the last ten minutes, which other visits may have seen, unless the producers make as
// much: so an upgrade counts at once. Nor does it rise much above what they make, so nobody is paid for his absences as
// he was while goods were sold that had piled up, however long they last.
class GpmService final : public IGpmService {
public:
    GpmService(Cities& cities, Buildings& buildings, const EconomyBonuses& bonuses, SavedGpm saved);

    std::uint64_t Gpm() const override { return static_cast<std::uint64_t>(saved_.gpm); }
    std::uint64_t GlobalGpm() const override { return global_.globalGpm; }
    // The level is over: its cities don't count any more.
    void Reset();

    Event<std::uint64_t> GpmChange;

private:
    Amount UnsampledCoins() const;
    void Sample();
    void TakeSample();
    void FoldIntoGlobal();
    void SetGpm(Amount gpm);

    Cities& cities_;
    const EconomyBonuses& bonuses_;
    SavedGpm saved_;
    GlobalGpmParams global_;
    const Amount coinsBefore_;     // of the first sample, earned before the scene
    const Amount gpmAtStart_;      // of the scene
    std::size_t samplesHere_ = 0;  // taken in the scene
    std::vector<Amount> work_;     // of the last minute's samples: coins per minute that the producers' goods are worth
    Interval betweenSamples_, betweenFolds_{60};
    bool isLevelOver_ = false;
    Connection advanced_;
};

}  // namespace mapwright
