#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/Limits.h"
#include "services/persistence/IncomeCount.h"
#include "world/economy/Cities.h"
#include "world/economy/Interval.h"

namespace mapwright {

// The running mean of the player's income over all their levels.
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

// The player's income on a map, which may not be the current scene's. Most prices and rewards depend on it.
class IGpmService {
public:
    virtual ~IGpmService() = default;
    virtual std::uint64_t Gpm() const = 0;        // coins per minute
    virtual std::uint64_t GlobalGpm() const = 0;  // its running mean
};

// Coins per minute: the mean income of the player's cities over the last minute, without what boosters add.
//
// In a scene's first minute the income can rise but, within the limits below, not fall, since a short visit may end
// before any goods arrive. It never gets much higher than in the last ten minutes, earlier visits included, unless the
// producers make that much, so an upgrade counts at once. Nor does it get much higher than what the producers make:
// selling off a stockpile, however large, doesn't raise the earnings for an absence.
class GpmService final : public IGpmService {
public:
    GpmService(Cities& cities, Buildings& buildings, const EconomyBonuses& bonuses, SavedGpm saved);

    std::uint64_t Gpm() const override { return static_cast<std::uint64_t>(saved_.gpm); }
    std::uint64_t GlobalGpm() const override { return global_.globalGpm; }
    // Call this when the level is over: its cities no longer count.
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
    const Amount coinsBefore_;     // the part of the first sample that was earned before the scene
    const Amount gpmAtStart_;      // of the scene
    std::size_t samplesHere_ = 0;  // taken in the scene
    std::vector<Amount> work_;  // the last minute's samples: what the producers' goods are worth, in coins per minute
    Interval betweenSamples_, betweenFolds_{60};
    bool isLevelOver_ = false;
    Connection advanced_;
};

}  // namespace mapwright
