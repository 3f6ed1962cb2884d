#pragma once
#include "engine/flow/Signals.h"
#include "features/offers/catalogue/OfferSettingsProvider.h"
#include "features/offers/controller/Offer.h"
#include "features/offers/controller/OfferRepository.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {

class GameStateDataLayer;
class InventoryFeature;
class PurchaseOfferReceiver;
class WalletService;
struct RuntimeVariables;

enum class OfferDelay { Respect, Ignore };

// Everything that differs between the offers of the two maps.
struct OfferRules {
    std::function<std::string(const OfferInfo&)> clockId = [](const OfferInfo& offer) { return offer.offerId; };
    std::function<bool(const OfferInfo&)> isOfUse = [](const OfferInfo&) { return true; };  // if not, it doesn't start
};

// Runs the offers of the catalogue. Triggers in the game propose offers; the one with the highest priority stays
// pending until some code tries to start it. A started offer lives until its clock runs out, even across restarts, or
// until it is taken. StartOfferSignal and StopOfferSignal announce its start and its end.
//
//     offers.SetNextOffer(catalogue.GetOffersWithTrigger(OfferTriggersId::CityUpgradeTrigger));
//     offers.TryCreateSavedOffer();
class OfferController : public IOfferProvider {
public:
    struct Services {
        const OfferRules& rules;
        const OfferSettingsProvider& catalogue;
        OfferRepository& repository;
        const OfferServices& offerServices;
        PurchaseOfferReceiver& receiver;
        WalletService& wallet;
        const InventoryFeature& inventory;
        AlarmOfflineClockManager& clocks;
        GameStateDataLayer& gameState;
        const RuntimeVariables& runtime;
        const KwoWrapperGameConfig& config;
        Signals& signals;
        Scope& scene;
    };
    explicit OfferController(const Services& services);

    // Restores the offers whose clocks still run, and those that need none.
    void StartLogic();

    // The live offers, in the order in which they started or were restored.
    const std::vector<SharedOffer>& SavedOffersBetweenSession() const { return live_; }
    SharedOffer FindSavedOffer(std::string_view offerId) const;
    // Returns the live offer or, if there is none, one without a clock; nullptr for an id that isn't in the catalogue.
    SharedOffer GetOrCreateOffer(std::string_view offerId);
    std::string_view GetOfferIdFromItemGuid(ResourceId item) const;  // empty if no offer sells its cards

    // These propose offers, and do nothing until the player has an inventory. The last one returns the pending offer,
    // which may have been proposed earlier, or nullptr for an empty list.
    void SetNextOffer(const OfferInfo* offer);
    void SetNextSavedOfferByItemId(ResourceId item) { SetNextOffer(services_.catalogue.GetOfferByItemID(item)); }
    const OfferInfo* SetNextOffer(const OfferList& offers);

    // These take the pending offer, so that none is pending afterwards. The first starts it if the limits allow; the
    // second starts it regardless of them or, if it is already live, has it shown again.
    bool TryCreateSavedOffer(OfferDelay delay = OfferDelay::Respect);
    void ForceShowSavedOffer();
    // Also stops offers of other features: their clocks stop, and StopOfferSignal tells their owners.
    void StopOffer(std::string offerId);

    // After an offer, the next one has to wait for some time, even if the two belong to different features.
    bool IsDelayComplete() const { return isDelayComplete_; }
    void ForceStartDelay();

    // The returned price is empty for a store purchase. While the player has free units of the pack, it is one of them.
    Refusal Check(const OfferInfo& offer) const;
    bool CanBuyOffer(std::string_view offerId) const;
    // Whether the offer's window may open by itself: if `hoursBetweenOffers` is set, only while the player can pay.
    bool MayOpenByItself(const OfferInfo& offer) const;
    Amount GetFreeOfferAmount(std::string_view offerId) const;
    bool TryGetFreeResource() const;  // whether the player has a free pack of the main game

    const std::vector<OfferInfo>& Offers() const override { return services_.catalogue.Offers(); }
    Flow<Refusal> Pay(const OfferInfo& offer, std::string placement) override;  // also for the offers of other features

private:
    TakenOffer Take(const OfferInfo& offer, std::string_view placement) override;

    bool CanStart(const OfferInfo& offer, OfferDelay delay) const;
    std::string ClockIdOf(std::string_view offerId) const;  // also for the offers of other features
    bool IsOfferMaxCount() const;
    bool IsItemMaxLvl(const OfferInfo& offer) const;
    bool IsBoughtForGood(const OfferInfo& offer) const;
    void Start(const OfferInfo& offer);
    SharedOffer AddOffer(const OfferInfo& offer, AlarmOfflineClockManager::Clock clock);
    Flow<> WaitOutDelay();

    const Services services_;
    std::vector<SharedOffer> live_, onceShownOffer_;
    const OfferInfo* nextShowedOfferInfo_ = nullptr;
    bool isDelayComplete_ = true;
    Scope scope_, delay_;
};

}  // namespace mapwright
