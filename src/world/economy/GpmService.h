#pragma once
#include <cstdint>
#include <deque>
#include <string>

#include "engine/data/Limits.h"
#include "world/economy/Cities.h"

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
};

// The player's income on a map, also as another scene sees it. Most prices and rewards follow it.
class IGpmService {
public:
    virtual ~IGpmService() = default;
    virtual std::uint64_t Gpm() const = 0;        // coins per minute
    virtual std::uint64_t GlobalGpm() const = 0;  // its running mean
};

// Coins per minute: the mean income of the player's cities over the last minute, without what the speed booster adds.
// That minute begins with the saved income, which can rise, but not fall, until it has been measured as a whole: so a
// short visit doesn't spoil the pay for an absence, and many of them don't hold it down.
class GpmService final : public IGpmService {
public:
    static constexpr std::size_t samplesPerMinute = 6;

    GpmService(const Cities& cities, Buildings& buildings, const EconomyBonuses& bonuses, SavedGpm saved);

    std::uint64_t Gpm() const override { return static_cast<std::uint64_t>(saved_.gpm); }
    std::uint64_t GlobalGpm() const override { return global_.globalGpm; }
    // The level is over: its cities don't count any more.
    void Reset();

    Event<std::uint64_t> GpmChange;

private:
    void Sample();
    void FoldIntoGlobal();
    void SetGpm(Amount gpm);

    const Cities& cities_;
    const EconomyBonuses& bonuses_;
    SavedGpm saved_;
    GlobalGpmParams global_;
    std::deque<Amount> gpmPerTenSecond_;
    std::size_t savedSamples_ = 0;  // of these, from before the scene
    Interval betweenSamples_{Cities::secondsBetweenCounts}, betweenFolds_{60};
    bool isLevelOver_ = false;
    Connection advanced_;
};

}  // namespace mapwright
