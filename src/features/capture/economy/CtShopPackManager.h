#pragma once
#include "engine/flow/Signals.h"

namespace mapwright {

class AlarmOfflineClockManager;
class CtConfigProvider;
class SaveService;
class TimeService;
class WalletService;

// Gives the player the day's free token packs, in either scene. The wallet holds the packs that are left.
class CtShopPackManager {
public:
    CtShopPackManager(const CtConfigProvider& config, AlarmOfflineClockManager& clocks, WalletService& wallet,
                      SaveService& saves, const TimeService& time, Signals& signals)
        : config_(config), clocks_(clocks), wallet_(wallet), saves_(saves), time_(time), signals_(signals) {}

    // Raises CtAnyUpdateShopSignal now and on every new day, for code that shows the packs.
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
