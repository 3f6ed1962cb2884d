#pragma once
#include "features/hub/HubConfig.h"
#include "features/hub/HubFeature.h"
#include "features/offers/controller/OfferRepository.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

class HubAdvisorFeature;
class LeftHudController;
class Navigator;
class OfferController;
class OfferSignalProcessor;
class OfferWindowController;
class RewardService;
class Signals;
class TimeService;
struct VisualOfferSettings;

// A running offer. Its rewards are fixed when it starts.
struct HubOfferData {
    std::string offerId;
    std::vector<RewardData> rewards;
    std::int64_t endTime = 0;  // the same as its clock's, in case the saved clocks are lost

    void Fields(RecordFields& field);
};

// The record "hubOfferData".
struct HubOffersData {
    std::vector<HubOfferData> savedOffers;
    void Fields(RecordFields& field) { field("savedOffers", savedOffers); }
};

enum class OfferShowing { OnlyButton, AlsoWindow };

// The village's own offers: a pack of summoning crystals, and one for each advisor with cards and elixir. Each runs for
// a limited time, as a button among the HUD's offers, even across restarts.
class HubOfferController : public IHubService, public IOfferProvider {
public:
    struct Services {
        const HubConfigProvider& config;
        HubAdvisorFeature& advisors;
        OfferRepository& repository;
        OfferController& offers;
        OfferSignalProcessor& column;
        OfferWindowController& windows;
        LeftHudController& hud;
        const VisualOfferSettings& visuals;
        RewardService& rewards;
        AlarmOfflineClockManager& clocks;
        Navigator& navigator;
        Signals& signals;
        SaveService& saves;
        const TimeService& time;
    };
    explicit HubOfferController(const Services& services);

    void Open(Scope& open) override;

    const HubOfferConfig& Config() const { return services_.config->HubOfferConfig; }
    bool IsRunning(std::string_view offerId) const;
    int CurrentHubOffersCount() const { return static_cast<int>(data_->savedOffers.size()); }
    AlarmOfflineClockManager::Clock ClockOf(std::string_view offerId) const {
        return services_.clocks.TryGetAlarmClock(offerId);
    }
    std::vector<RewardData> GetOfferRewards(std::string_view offerId) const;

    // During the pause between offers, an offer that would open its window doesn't start. No offer starts if the HUD's
    // column can't make room for it.
    void TryCreateOffer(const HubOfferInfo& offer, OfferShowing showing);

    const std::vector<OfferInfo>& Offers() const override { return offers_; }
    Flow<Refusal> Pay(const OfferInfo& offer, std::string placement) override;
    TakenOffer Take(const OfferInfo& offer, std::string_view placement) override;

private:
    const HubOfferData* Find(std::string_view offerId) const;
    void RemoveOffer(const std::string& offerId);
    Flow<> ShowInTurn(const HubOfferInfo& offer);
    Flow<> ShowWindow(std::string offerId, bool isForceOpened);

    const Services services_;
    SaveSlot<HubOffersData> data_;
    std::vector<OfferInfo> offers_;
    Scope scope_;
};

}  // namespace mapwright
