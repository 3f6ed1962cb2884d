#include "features/rewards/ShopChestInfoProvider.h"

#include "features/rewards/RewardService.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/AdsService.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

using namespace Constants::Analytics;

constexpr std::int64_t secondsPerHour = 3600;
constexpr std::int64_t hoursBetweenAdChests = 8;

std::string_view PriceText(ChestPayment payment) {
    if (payment == ChestPayment::Free) return PriceType::FREE;
    return payment == ChestPayment::Ad ? PriceType::REWARDED : PriceType::CRYSTAL;
}

}  // namespace

ShopChestInfoProvider::ShopChestInfoProvider(RewardService& rewards, WalletService& wallet,
                                             AlarmOfflineClockManager& clocks, AdsService& ads, Signals& signals,
                                             const KwoWrapperGameConfig& config)
    : rewards_(rewards), wallet_(wallet), clocks_(clocks), ads_(ads), signals_(signals), config_(config) {}

bool ShopChestInfoProvider::IsOver(std::string_view clockId) const {
    const auto clock = clocks_.TryGetAlarmClock(clockId);
    return !clock || clock->SecondsLeft() < 1;
}

ChestPayment ShopChestInfoProvider::OfferedPayment(ChestKind kind) const {
    for (auto payment : {ChestPayment::Free, ChestPayment::Ad})
        if (Check(kind, payment).IsDone()) return payment;
    return ChestPayment::Crystals;
}

PriceAward ShopChestInfoProvider::GetPrice(ChestKind kind) const {
    return {Constants::UserResource::CRYSTAL,
            kind == ChestKind::Epic ? config_.priceEpicChest : config_.priceCommonChest};
}

Refusal ShopChestInfoProvider::Check(ChestKind kind, ChestPayment payment) const {
    if (payment == ChestPayment::Crystals) return wallet_.Check(GetPrice(kind));
    const bool isDue = payment == ChestPayment::Free ? IsFreeChestAvailable() : IsFreeChestForAdsAvailable();
    return kind == ChestKind::Common && isDue ? Refusal::None : Refusal::NotAvailable;
}

Refusal ShopChestInfoProvider::TryOpenFree() { return TryOpenShopChest(ChestKind::Common, ChestPayment::Free); }

Refusal ShopChestInfoProvider::TryOpenForCrystals(ChestKind kind) {
    const auto refusal = TryOpenShopChest(kind, ChestPayment::Crystals);
    if (refusal == Refusal::NotEnoughCurrency) signals_.Get<NotEnoughCurrencyChestBuySignal>().Raise({});
    return refusal;
}

Flow<Refusal> ShopChestInfoProvider::TryOpenForAd() {
    if (auto refusal = Check(ChestKind::Common, ChestPayment::Ad); refusal.IsRefused()) co_return refusal;
    const bool isWatched = co_await ads_.ShowRewarded(Constants::AdsPlacements::CHEST_OPEN_REWARDED);
    if (!isWatched) co_return ads_.WhyNoReward();
    co_return TryOpenShopChest(ChestKind::Common, ChestPayment::Ad);
}

Refusal ShopChestInfoProvider::TryOpenShopChest(ChestKind kind, ChestPayment payment) {
    const bool isCommon = kind == ChestKind::Common;
    const auto refusal =
        wallet_.Pay(Check(kind, payment), isCommon ? Withdraw::COMMON_CHEST_OPEN : Withdraw::EPIC_CHEST_OPEN);
    if (refusal.IsRefused()) return refusal;
    if (payment == ChestPayment::Free)
        clocks_.StartOfflineClock(FREE_CHEST, Truncate<int>(config_.timeIntervalFreeChest) * secondsPerHour);
    if (payment == ChestPayment::Ad) clocks_.StartOfflineClock(ADS_CHEST, hoursBetweenAdChests * secondsPerHour);

    const RewardAccrueContext context{.placement = std::string(Events::CHEST_SHOP),
                                      .canShowAdditionalReward = isCommon,
                                      .price = std::string(PriceText(payment))};
    auto granted = rewards_.Grant({{IdOf(kind), 1}}, context);
    ChestTaken.Raise();
    rewards_.ShowRewardScreen(std::move(granted), context);
    return refusal;
}

}  // namespace mapwright
