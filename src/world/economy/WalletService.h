#pragma once
#include <deque>
#include <string_view>

#include "engine/flow/Signals.h"
#include "services/core/resources/PriceAward.h"
#include "services/core/resources/RewardData.h"
#include "services/persistence/SaveSlot.h"
#include "services/persistence/WalletPlayStateData.h"
#include "world/economy/Refusal.h"
#include "world/economy/ResourceStorage.h"

namespace mapwright {

// The player's wallet: one storage for each currency of the game, its events and the hub. It lives as long as the game.
// Each change through these functions names its source or purpose, and is announced by AccrueCurrencySignal or
// WithdrawCurrencySignal. Some changes go straight to a storage, without a signal, such as income from cities, repairs,
// the coins with which a map begins, and what an event takes away when it ends.
class WalletService {
public:
    WalletService(SaveService& saves, Signals& signals);
    ~WalletService();

    // Chooses the currencies of the map that is being played.
    void Init(ResourceId coin, ResourceId star);
    ResourceStorage& Coin() const { return *coin_; }
    ResourceStorage& Star() const { return *star_; }

    std::deque<ResourceStorage>& AllStorages() { return storages_; }
    ResourceStorage* TryGetStorage(ResourceId currency);  // nullptr if it isn't a currency of the wallet
    Amount GetAmount(ResourceId currency) const;
    bool CanWithdraw(const PriceAward& price) const { return GetAmount(price.currency) >= price.amount; }

    // Returns false for anything that isn't a currency of the wallet, and for amounts below 1.
    bool TryAccrue(const PriceAward& award, std::string_view source);
    // Like TryAccrue, for callers that know it is possible: a failure is logged.
    void Accrue(const PriceAward& award, std::string_view source);
    void Accrue(const RewardData& reward, std::string_view source) {
        Accrue(PriceAward{reward.Guid, reward.Amount}, source);
    }

    // The last step of an action's check: returns the price, and whether the player can pay it.
    Refusal Check(const PriceAward& price) const;
    // Pays the price of a check that has passed, unless the player tapped by mistake (`PayingSignal`). Returns the
    // check, or why the price wasn't paid.
    Refusal Pay(Refusal check, std::string_view nameWithdraw);
    // Pays the whole price or nothing, even after a tap by mistake: use `Pay` for what the player buys. An empty price
    // is always paid; a price of 0 in some currency is announced as a payment of 0.
    [[nodiscard]] bool TryWithdraw(const PriceAward& price, std::string_view nameWithdraw);
    // Withdraws as much as there is, up to the amount, and returns how much that was. The signal is raised even for 0.
    Amount Withdraw(const PriceAward& price, std::string_view nameWithdraw);

private:
    void TakeAmounts();
    void CopyAmounts();

    Signals& signals_;
    SaveSlot<WalletPlayStateData> data_;
    std::deque<ResourceStorage> storages_;
    ResourceStorage* coin_ = nullptr;
    ResourceStorage* star_ = nullptr;
};

}  // namespace mapwright
