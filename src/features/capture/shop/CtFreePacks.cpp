#include "features/capture/shop/CtFreePacks.h"

#include "engine/data/Localization.h"
#include "features/capture/CaptureTexts.h"
#include "features/capture/record/CtConfigProvider.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OfferSignals.h"
#include "world/economy/SkipTicketFeature.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr auto dayClock = CtConstants::Database::CT_SHOP_ALARM_CLOCK_KEY;
constexpr auto intervalClock = CtConstants::Database::FREE_PACK_ALARM_CLOCK_KEY;

}  // namespace

CtFreePacks::CtFreePacks(const CtConfigProvider& config, WalletService& wallet, AlarmOfflineClockManager& clocks,
                         const SkipTicketFeature& tickets, Signals& signals, Scope& scene)
    : config_(config), wallet_(wallet), clocks_(clocks), tickets_(tickets), signals_(signals) {
    FollowInterval();
    scene.Add(signals.Get<OfferPurchaseSuccessSignal>().Connect(
        [this](const OfferPurchaseSuccessSignal& purchase) { OnOfferTaken(purchase); }));
}

const CtShopConfig& CtFreePacks::Config() const { return config_.Config().shopConfig; }

bool CtFreePacks::IsFreePack(std::string_view offerId) const { return Config().IsFreePack(offerId); }

Amount CtFreePacks::Left() const { return wallet_.GetAmount(Config().FreePack()); }

CtFreePacks::Claim CtFreePacks::NextClaim() const {
    if (Left() <= 0) return Claim::None;
    return clocks_.TryGetAlarmClock(intervalClock) ? Claim::Ad : Claim::Free;
}

std::optional<DailyPackLabel> CtFreePacks::TryGetLabel(std::string_view offerId) const {
    if (!IsFreePack(offerId)) return std::nullopt;
    switch (NextClaim()) {
        case Claim::Free:
            return DailyPackLabel{Localized(CtConstants::Localization::CT_SHOP_FREE_PACK_GIFT)};
        case Claim::Ad:
            return DailyPackLabel{
                fmt::format("{} {}", tickets_.WatchSign(), Localized(Constants::Localization::Global::FREE_KEY))};
        case Claim::None:
            break;
    }
    const auto day = clocks_.TryGetAlarmClock(dayClock);
    return DailyPackLabel{.freeAgain = day ? day->UnixTargetSeconds() : 0};
}

// The interval starts when the player has received its gift, and both are saved together. The last pack of the day ends
// the interval, so that the next day starts with a gift.
void CtFreePacks::OnOfferTaken(const OfferPurchaseSuccessSignal& purchase) {
    if (IsFreePack(purchase.offerId)) {
        const bool isGift = std::exchange(begun_, Claim::Free) == Claim::Free;
        if (Left() == 0)
            clocks_.StopOfflineClock(intervalClock);
        else if (isGift)
            clocks_.StartOfflineClock(intervalClock, Config().freePackInterval);
        FollowInterval();
    }
    signals_.Get<CtAnyUpdateShopSignal>().Raise({});
}

void CtFreePacks::FollowInterval() {
    const auto clock = clocks_.TryGetAlarmClock(intervalClock);
    intervalOver_ =
        clock ? clock->Completed.Connect([this] { signals_.Get<CtAnyUpdateShopSignal>().Raise({}); }) : Connection();
}

}  // namespace mapwright
