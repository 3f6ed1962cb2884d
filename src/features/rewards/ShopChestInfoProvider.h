#pragma once
#include "engine/flow/Flow.h"
#include "features/rewards/chests/ChestItems.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class AdsService;
class AlarmOfflineClockManager;
class RewardService;
class Signals;
class WalletService;
struct KwoWrapperGameConfig;

enum class ChestPayment { Free, Ad, Crystals };

// Opens the shop's chests. The common chest is free once a day, then available for an ad every eight hours, and
// otherwise costs crystals, as the epic chest always does. A chest is paid for in the way that its button offered, then
// granted and committed, and only then shown.
class ShopChestInfoProvider {
public:
    static constexpr std::string_view FREE_CHEST = "shop_common_chest_free";  // the clock until the next free chest
    static constexpr std::string_view ADS_CHEST = "shop_common_chest_ads";    // and until the next chest for an ad

    ShopChestInfoProvider(RewardService& rewards, WalletService& wallet, AlarmOfflineClockManager& clocks,
                          AdsService& ads, Signals& signals, const KwoWrapperGameConfig& config);

    bool IsFreeChestAvailable() const { return IsOver(FREE_CHEST); }
    bool IsFreeChestForAdsAvailable() const { return IsOver(ADS_CHEST); }
    ChestPayment OfferedPayment(ChestKind kind) const;  // the cheapest way that is available now
    PriceAward GetPrice(ChestKind kind) const;
    Refusal Check(ChestKind kind, ChestPayment payment) const;

    Refusal TryOpenFree();
    // Raises a NotEnoughCurrencyChestBuySignal if there are too few crystals.
    Refusal TryOpenForCrystals(ChestKind kind);
    // If the ad is missing or isn't watched to its end, returns the reason from `AdsService::WhyNoReward`.
    Flow<Refusal> TryOpenForAd();

    // Raised when a chest has been paid for and granted, just before its windows open: the window that offered the
    // chest should close.
    Event<> ChestTaken;

private:
    bool IsOver(std::string_view clockId) const;
    Refusal TryOpenShopChest(ChestKind kind, ChestPayment payment);

    RewardService& rewards_;
    WalletService& wallet_;
    AlarmOfflineClockManager& clocks_;
    AdsService& ads_;
    Signals& signals_;
    const KwoWrapperGameConfig& config_;
};

}  // namespace mapwright
