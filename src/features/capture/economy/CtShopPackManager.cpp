#include "features/capture/economy/CtShopPackManager.h"

#include "features/capture/record/CtConfigProvider.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/SaveService.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {

// The clock runs for as long as the day's packs are valid. Leftover packs aren't added to those of the next day.
void CtShopPackManager::TryUpdateFreePack() {
    constexpr auto clockId = CtConstants::Database::CT_SHOP_ALARM_CLOCK_KEY;
    auto& shop = config_.Config().shopConfig;
    if (auto* packs = wallet_.TryGetStorage(shop.FreePack())) {
        auto clock = clocks_.TryGetAlarmClock(clockId);
        if (!clock) {
            packs->Set(shop.dailyFreePackCount);
            clock = clocks_.StartOfflineClock(clockId, time_.GetSecondsUntilMidnight());
            saves_.Commit();
        }
        midnight_ = clock->Completed.Connect([this] { TryUpdateFreePack(); });
    }
    signals_.Get<CtAnyUpdateShopSignal>().Raise({});
}

}  // namespace mapwright
