#pragma once
#include "features/events/lost_treasures/ILostTreasuresPart.h"
#include "features/events/lost_treasures/LostTreasuresOfferConfig.h"
#include "features/offers/controller/OfferRepository.h"
#include "features/rewards/RewardService.h"

namespace mapwright {

class AdsService;
class Files;
class Haptics;
class LostTreasuresInfo;
class LostTreasuresResetService;
class OfferController;
struct KwoWrapperGameConfig;
struct LtRuntimeVariables;

// The event's own offers. Each offer gives its stages one after another, and starts again at midnight. Players take
// them through the `OfferPurchaseService`.
class LostTreasuresOfferController : public ILostTreasuresPart, public IOfferProvider {
public:
    struct Services {
        LostTreasuresInfo& info;
        LostTreasuresResetService& reset;
        OfferRepository& repository;
        OfferController& offers;
        RewardService& rewards;
        AdsService& ads;
        Haptics& haptics;
        LtRuntimeVariables& variables;
        const KwoWrapperGameConfig& config;
        const Files& files;
    };
    explicit LostTreasuresOfferController(const Services& services);

    void Begin(Scope& period) override;
    int NotificationsCount(LostTreasuresPage page) const override;

    const std::vector<LostTreasuresOfferInfo>& OffersInfo() const { return config_.offers; }
    const LostTreasuresOfferInfo* TryGetOffer(std::string_view offerId) const;
    const LostTreasuresOfferInfo* DailyOffer() const;

    int GetCurrentStage(const LostTreasuresOfferInfo& offer) const;  // how many stages were taken today
    bool IsDailyLimitReached(const LostTreasuresOfferInfo& offer) const;
    // Returns what the offer gives next or, after the last stage, what that stage gave.
    const LostTreasuresOfferReward& ShownReward(const LostTreasuresOfferInfo& offer) const;
    bool CanPurchaseOffer(const LostTreasuresOfferInfo& offer) const;
    bool MayOpenByItself(const LostTreasuresOfferInfo& offer) const;
    bool IsFreeDailyOfferAvailable() const;
    std::int64_t ResetTime() const;

    Event<> OffersChanged;  // one was taken, or the day is over

    const std::vector<OfferInfo>& Offers() const override { return infos_; }

private:
    Flow<Refusal> Pay(const OfferInfo& offer, std::string placement) override;
    TakenOffer Take(const OfferInfo& offer, std::string_view placement) override;
    void OnDayOver();

    const Services services_;
    const LostTreasuresOfferConfig config_;
    std::vector<OfferInfo> infos_;
    int paidStage_ = 0;
    bool isRunning_ = false;
    Connection ending_;
};

}  // namespace mapwright
