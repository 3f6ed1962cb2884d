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

enum class RoyalMachineRollMode { X1, X3 };  // the second costs and pays three times as much

namespace RoyalMachineExtensions {
inline constexpr Amount MIN_COIN = 750;
// So many minutes of the income, and at least so many times a sum that grows with the player.
Amount GetCoin(Amount count, Amount gpm, float minValueIncreaser);
}  // namespace RoyalMachineExtensions

// The most that the machine pays for three of a kind. Coins are counted in minutes of income.
struct CtRoyalMachineTopRewardData {
    int Coins = 0, Stars = 0, Crystals = 0, Books = 0, Cards = 0;
};

struct RoyalMachineRoll {
    RoyalMachineSymbols symbols{};  // on which the reels stop
    RewardData reward;
    GrantedRewards granted;  // the player has it; this is to show it
};

// The royal machine by itself. What it pays isn't drawn: a run of the event has a list of rewards, paid in order. A
// roll takes the tokens, grants and commits in one step; whoever shows it may take his time.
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

    // Coins are paid by the income of this moment, until the next time.
    void TakeIncome();

    Amount PriceOf(RoyalMachineRollMode mode) const;
    static Amount TimesPaid(RoyalMachineRollMode mode) { return mode == RoyalMachineRollMode::X3 ? 3 : 1; }
    Refusal Check(RoyalMachineRollMode mode);
    Refusal TryRoll(RoyalMachineRollMode mode, RoyalMachineRoll& roll);
    Event<const std::vector<RewardData>&> OnRoyalMachineRollSucceed;

    // The largest amount that this run pays for a combination, by its name.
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
