#pragma once
#include <optional>
#include <string_view>

#include "engine/flow/Scope.h"
#include "features/level_features/offline_income/OfflineIncomeLogic.h"

namespace mapwright {

class IGpmService;
class IntervalTickService;
class OfflineInfoService;
class SaveService;
class WalletService;
struct DeviceEvents;

struct OfflineEarningWindowData {
    Amount coins = 0, stars = 0;
    int currentOfflineTime = 0;  // seconds away
    int maxOfflineTime = 0;      // how many of them count at most
};

// Earnings that aren't claimed yet. They are saved, so that nothing is lost if the game is killed before the claim.
struct OfflineBalance {
    Amount coins = 0, stars = 0;
    std::int64_t seconds = 0;
    // The absence that began at `paidStartTime` lasts until the player counts as present again; `paidSeconds` of it are
    // already paid.
    std::int64_t paidStartTime = 0, paidSeconds = 0;

    void Fields(auto& field) {
        field("coins", coins, notNegative);
        field("stars", stars, notNegative);
        field("seconds", seconds, notNegative);
        field("paidStartTime", paidStartTime, notNegative);
        field("paidSeconds", paidSeconds, notNegative);
    }
};

// Everything that differs between the two maps.
struct OfflineIncomeRules {
    OfflineIncomeConfig config;
    std::string_view source;  // under which the earnings are accrued
    std::int64_t& bonusTime;  // seconds spent on the other map; this and `balance` are in saved records
    OfflineBalance& balance;
    bool paysTrifles = false;  // grants what is too little for the window at once, instead of giving it up
};

// Pays coins and stars for the time that the player was away from the map: when its scene starts, and whenever the game
// comes back from the background. The earnings wait in a balance until they are claimed.
class OfflineIncomeService {
public:
    OfflineIncomeService(const OfflineIncomeRules& rules, const OfflineInfoService& offline, const IGpmService& gpm,
                         WalletService& wallet, SaveService& saves)
        : rules_(rules), offline_(offline), gpm_(gpm), wallet_(wallet), saves_(saves) {}

    // Call this before the player counts as present.
    void StartLogic(DeviceEvents& device);
    // Call this instead in the scene of the other map: each second there counts as bonus time, until the absence has
    // reached the longest time that is paid.
    void InitializeAsBonusOffline(IntervalTickService& ticks);

    const OfflineIncomeConfig& Config() const { return rules_.config; }
    bool PaysTrifles() const { return rules_.paysTrifles; }
    bool IsMaxTimeReached() const;
    Amount CalculateMoney() const;  // for the current absence, without the balance

    // Adds the current absence to the balance, if it is long enough.
    void CountAbsence();

    std::optional<OfflineEarningWindowData> Unclaimed() const;
    bool IsUnclaimed(const OfflineEarningWindowData& offered) const;
    // Removes the offered earnings from the balance, grants these amounts for them and commits. Does nothing if they
    // aren't in the balance any more.
    void Collect(const OfflineEarningWindowData& offered, Amount coins, Amount stars);
    // Takes all unclaimed coins, including those for the current absence. Use this when no window will offer them any
    // more; the caller grants and commits them.
    Amount TakeAllCoins();

    Event<const OfflineEarningWindowData&> OnOfflineIncomeAvailable;  // its window has opened
    Event<> OnOfflineMaxTimeReached;

private:
    std::int64_t UnpaidSeconds() const;
    bool AddAbsence();

    const OfflineIncomeRules& rules_;
    const OfflineInfoService& offline_;
    const IGpmService& gpm_;
    WalletService& wallet_;
    SaveService& saves_;
    Scope scope_;
};

}  // namespace mapwright
