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

// The chests that a player can get by himself. The common one is free once a day, then once in eight hours for an ad,
// and else costs crystals as the epic one does. A chest is paid in the way that its button offered, granted, committed
// and only then shown.
class ShopChestInfoProvider {
public:
    static constexpr std::string_view FREE_CHEST = "shop_common_chest_free";  // the clocks that run until the next one
    static constexpr std::string_view ADS_CHEST = "shop_common_chest_ads";

    ShopChestInfoProvider(RewardService& rewards, WalletService& wallet, AlarmOfflineClockManager& clocks,
                          AdsService& ads, Signals& signals, const KwoWrapperGameConfig& config);

    bool IsFreeChestAvailable() const { return IsOver(FREE_CHEST); }
    bool IsFreeChestForAdsAvailable() const { return IsOver(ADS_CHEST); }
    ChestPayment OfferedPayment(ChestKind kind) const;  // the cheapest way that is open now
    PriceAward GetPrice(ChestKind kind) const;
    Refusal Check(ChestKind kind, ChestPayment payment) const;

    Refusal TryOpenFree();
    // Too few crystals raise a NotEnoughCurrencyChestBuySignal.
    Refusal TryOpenForCrystals(ChestKind kind);
    // An ad that is missing or isn't watched to its end is refused with "ads_not_available".
    Flow<Refusal> TryOpenForAd();

    // A chest is paid and granted, and its windows open next: the moment for the window that offered it to close.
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
