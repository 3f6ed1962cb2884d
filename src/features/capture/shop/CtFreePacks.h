#pragma once
#include "features/offers/shop/ShopPage.h"

namespace mapwright {

class AlarmOfflineClockManager;
class CtConfigProvider;
class Signals;
class WalletService;
struct CtShopConfig;
struct OfferPurchaseSuccessSignal;

// The day's free token packs, for code that claims or shows them. The first pack of an interval is a gift; those that
// follow cost an ad. CtAnyUpdateShopSignal announces every change.
class CtFreePacks : public IDailyPacks {
public:
    enum class Claim { Free, Ad, None };

    CtFreePacks(const CtConfigProvider& config, WalletService& wallet, AlarmOfflineClockManager& clocks,
                const SkipTicketFeature& tickets, Signals& signals, Scope& scene);

    bool IsFreePack(std::string_view offerId) const;
    Amount Left() const;
    Claim NextClaim() const;
    // Returns `NextClaim` and fixes it for the pack that the player takes now, even if a gift becomes due during the
    // ad.
    Claim BeginClaim() { return begun_ = NextClaim(); }
    std::optional<DailyPackLabel> TryGetLabel(std::string_view offerId) const override;

private:
    const CtShopConfig& Config() const;
    void OnOfferTaken(const OfferPurchaseSuccessSignal& purchase);
    void FollowInterval();

    const CtConfigProvider& config_;
    WalletService& wallet_;
    AlarmOfflineClockManager& clocks_;
    const SkipTicketFeature& tickets_;
    Signals& signals_;
    Claim begun_ = Claim::Free;
    Connection intervalOver_;
};

}  // namespace mapwright
