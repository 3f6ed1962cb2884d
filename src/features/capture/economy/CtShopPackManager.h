#pragma once
#include "engine/flow/Signals.h"

namespace mapwright {

class AlarmOfflineClockManager;
class CtConfigProvider;
class SaveService;
class TimeService;
class WalletService;

// Gives the player the free token packs of the day, in either scene. What is left of them lies in the wallet.
class CtShopPackManager {
public:
    CtShopPackManager(const CtConfigProvider& config, AlarmOfflineClockManager& clocks, WalletService& wallet,
                      SaveService& saves, const TimeService& time, Signals& signals)
        : config_(config), clocks_(clocks), wallet_(wallet), saves_(saves), time_(time), signals_(signals) {}

    // Whoever shows packs hears of every new day with CtAnyUpdateShopSignal.
    void Initialize() { TryUpdateFreePack(); }

private:
    void TryUpdateFreePack();

    const CtConfigProvider& config_;
    AlarmOfflineClockManager& clocks_;
    WalletService& wallet_;
    SaveService& saves_;
    const TimeService& time_;
    Signals& signals_;
    Connection midnight_;
};

}  // namespace mapwright
