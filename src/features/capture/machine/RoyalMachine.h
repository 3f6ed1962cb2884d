#pragma once
#include <map>
#include <optional>

#include "engine/flow/Event.h"
#include "features/capture/machine/RoyalMachineSymbols.h"
#include "features/rewards/RewardService.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class CtConfigProvider;
class CtDataLayer;
class CtPriceIncrementDataLayer;
class IGpmService;
class WalletService;
struct RoyalMachineConfig;
struct RoyalMachineRewardsConfig;

enum class RoyalMachineRollMode { X1, X3 };  // X3 pays three times as much, for a price of its own

namespace RoyalMachineExtensions {
inline constexpr Amount MIN_COIN = 750;
// The income of `count` minutes, but at least `count` times a minimum that grows with progress in the main game.
Amount GetCoin(Amount count, Amount gpm, float minValueIncreaser);
}  // namespace RoyalMachineExtensions

// The most that the machine pays for three of a kind. Coins are counted in minutes of income.
struct CtRoyalMachineTopRewardData {
    int Coins = 0, Stars = 0, Crystals = 0, Books = 0, Cards = 0;
};

struct RoyalMachineRoll {
    RoyalMachineSymbols symbols{};  // on which the reels stop
    RewardData reward;
    GrantedRewards granted;  // already given to the player; this is for showing it
};

// The royal machine without its window. Its rewards aren't random: each run of the event has a list of them, paid in
// order. A roll takes the tokens, grants the reward and commits in one step, before it is shown.
class RoyalMachine {
public:
    struct Services {
        const CtRoyalMachineRollSettings& settings;
        const CtConfigProvider& config;
        CtDataLayer& event;
        const CtPriceIncrementDataLayer& increments;
        const IGpmService& income;
        WalletService& wallet;
        const InventoryRepository& inventory;
        RewardService& rewards;
    };
    explicit RoyalMachine(const Services& services) : services_(services) {}

    // Fixes the income that rewards in coins are based on, until the next call.
    void TakeIncome();

    Amount PriceOf(RoyalMachineRollMode mode) const;
    static Amount TimesPaid(RoyalMachineRollMode mode) { return mode == RoyalMachineRollMode::X3 ? 3 : 1; }
    Refusal Check(RoyalMachineRollMode mode);
    Refusal TryRoll(RoyalMachineRollMode mode, RoyalMachineRoll& roll);
    Event<const std::vector<RewardData>&> OnRoyalMachineRollSucceed;

    // The largest amount that this run pays for each combination, by its name.
    const std::map<std::string, int, std::less<>>& PossibleRewards();
    CtRoyalMachineTopRewardData GetTopRewardData();
    Amount CoinsFor(int count) const;

    static RewardAccrueContext Showing(std::optional<Vec2> from = {});

private:
    using Entry = const RoyalMachineRewardsConfig*;
    const RoyalMachineConfig& Config() const;
    const std::vector<Entry>& Rewards();
    bool CanShowAndPay(const RoyalMachineRewardsConfig& entry) const;

    const Services services_;
    std::optional<std::vector<Entry>> list_;  // of this run
    std::map<std::string, int, std::less<>> possibleRewards_;
    Amount gpm_ = 0;
};

}  // namespace mapwright
