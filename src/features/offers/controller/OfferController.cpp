#include "features/offers/controller/OfferController.h"

#include "engine/flow/Loop.h"
#include "features/offers/OffersAnalyticsNames.h"
#include "features/offers/controller/PurchaseOfferReceiver.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

SharedOffer Find(const std::vector<SharedOffer>& offers, std::string_view offerId) {
    auto* found = From(offers).FirstOrDefault([=](auto& offer) { return offer->Id() == offerId; });
    return found ? *found : nullptr;
}

int PriorityOf(const OfferInfo* offer) { return offer ? RulesOf(offer->offerType).priority : 0; }

// Rewards put free copies of a pack into the wallet, as a currency with the pack's id.
ResourceId FreeUnitOf(std::string_view offerId) { return IdToGuidConverter::GetGuid(offerId); }

}  // namespace

OfferController::OfferController(const Services& services) : services_(services) {
    scope_.EndWith(services.scene);
    services.repository.Register(*this, scope_);
}

void OfferController::StartLogic() {
    for (auto& offer : Offers()) {
        if (IsBoughtForGood(offer) || FindSavedOffer(offer.offerId)) continue;
        const auto clock = services_.clocks.TryGetAlarmClock(services_.rules.clockId(offer));
        const bool staysWithoutClock =
            offer.offerType == OfferType::NoAds ||
            (offer.offerType == OfferType::StarterPack && services_.runtime.isStarterPackShown);
        if (clock || staysWithoutClock) AddOffer(offer, clock);
    }
}

SharedOffer OfferController::FindSavedOffer(std::string_view offerId) const { return Find(live_, offerId); }

SharedOffer OfferController::GetOrCreateOffer(std::string_view offerId) {
    if (auto live = FindSavedOffer(offerId)) return live;
    if (auto shown = Find(onceShownOffer_, offerId)) return shown;
    auto* info = services_.catalogue.GetOffer(offerId);
    return info ? onceShownOffer_.emplace_back(std::make_shared<Offer>(*info, services_.offerServices)) : nullptr;
}

std::string_view OfferController::GetOfferIdFromItemGuid(ResourceId item) const {
    auto* offer = services_.catalogue.GetOfferByItemID(item);
    return offer ? offer->offerId : std::string_view();
}

void OfferController::SetNextOffer(const OfferInfo* offer) {
    if (services_.inventory.AreItemsOffered() && PriorityOf(offer) > PriorityOf(nextShowedOfferInfo_))
        nextShowedOfferInfo_ = offer;
}

const OfferInfo* OfferController::SetNextOffer(const OfferList& offers) {
    for (auto* offer : offers) SetNextOffer(offer);
    return offers.empty() ? nullptr : nextShowedOfferInfo_;
}

bool OfferController::TryCreateSavedOffer(OfferDelay delay) {
    auto* offer = std::exchange(nextShowedOfferInfo_, nullptr);
    if (!offer || !CanStart(*offer, delay)) return false;
    Start(*offer);
    return true;
}

void OfferController::ForceShowSavedOffer() {
    auto* offer = std::exchange(nextShowedOfferInfo_, nullptr);
    if (!offer || IsBoughtForGood(*offer)) return;
    if (auto live = FindSavedOffer(offer->offerId))
        services_.signals.Get<StartOfferSignal>().Raise({live});
    else
        Start(*offer);
}

void OfferController::StopOffer(std::string offerId) {
    std::erase(live_, FindSavedOffer(offerId));
    services_.clocks.StopOfflineClock(ClockIdOf(offerId));
    services_.signals.Get<StopOfferSignal>().Raise({std::move(offerId)});
}

void OfferController::ForceStartDelay() {
    delay_ = Scope();
    delay_.Start(WaitOutDelay());
}

Flow<> OfferController::WaitOutDelay() {
    isDelayComplete_ = false;
    co_await Seconds(static_cast<float>(services_.config.offerDelaySeconds));
    isDelayComplete_ = true;
}

Refusal OfferController::Check(const OfferInfo& offer) const {
    if (offer.offerBuyType == OfferBuyType::None || IsBoughtForGood(offer)) return Refusal::NotAvailable;
    if (offer.offerBuyType == OfferBuyType::InStore) return Refusal::None;
    auto prices = services_.offerServices.products.PricesOf(offer);
    if (prices.empty()) return Refusal::NotEnoughCurrency;
    const bool isOnlyGiven = prices.front().amount == 0;
    if (isOnlyGiven || GetFreeOfferAmount(offer.offerId) > 0)
        return services_.wallet.Check({FreeUnitOf(offer.offerId), 1});
    auto* payable = From(prices).FirstOrDefault([this](auto& price) { return services_.wallet.CanWithdraw(price); });
    return services_.wallet.Check(payable ? *payable : prices.front());
}

bool OfferController::CanBuyOffer(std::string_view offerId) const {
    auto* offer = services_.catalogue.GetOffer(offerId);
    return offer && Check(*offer).IsDone();
}

bool OfferController::MayOpenByItself(const OfferInfo& offer) const {
    return services_.config.hoursBetweenOffers <= 0 || Check(offer) != Refusal::NotEnoughCurrency;
}

Amount OfferController::GetFreeOfferAmount(std::string_view offerId) const {
    return services_.wallet.GetAmount(FreeUnitOf(offerId));
}

bool OfferController::TryGetFreeResource() const {
    for (auto& storage : services_.wallet.AllStorages()) {
        if (storage.Count() <= 0 || CtConstants::Resource::IsCtGlobalResource(storage.Resource())) continue;
        if (services_.catalogue.GetOffer(IdToGuidConverter::GetId(storage.Resource()))) return true;
    }
    return false;
}

Flow<Refusal> OfferController::Pay(const OfferInfo& offer, std::string) {
    co_return services_.wallet.Pay(Check(offer), Constants::Analytics::Withdraw::STORE);
}

TakenOffer OfferController::Take(const OfferInfo& offer, std::string_view) {
    if (offer.offerType == OfferType::StarterPack) services_.gameState->isStarterPackBought = true;
    return {.listed = services_.receiver.Grant(*GetOrCreateOffer(offer.offerId))};
}

bool OfferController::CanStart(const OfferInfo& offer, OfferDelay delay) const {
    if (IsOfferMaxCount() || !offer.isEnabled || IsItemMaxLvl(offer) || !services_.rules.isOfUse(offer)) return false;
    if (FindSavedOffer(offer.offerId) || IsBoughtForGood(offer)) return false;
    return isDelayComplete_ || delay == OfferDelay::Ignore;
}

std::string OfferController::ClockIdOf(std::string_view offerId) const {
    auto* offer = services_.catalogue.GetOffer(offerId);
    return offer ? services_.rules.clockId(*offer) : std::string(offerId);
}

bool OfferController::IsOfferMaxCount() const {
    const auto running = std::ranges::count_if(
        live_, [this](auto& offer) { return services_.clocks.TryGetAlarmClock(ClockIdOf(offer->Id())) != nullptr; });
    return running >= services_.config.totalCountOffers;
}

bool OfferController::IsItemMaxLvl(const OfferInfo& offer) const {
    const auto keys = offer.AllCardIds();
    return !keys.empty() && std::ranges::all_of(keys, [this](ResourceId key) {
        return services_.offerServices.inventory.IsMaxLevelItem(key);
    });
}

bool OfferController::IsBoughtForGood(const OfferInfo& offer) const {
    return (offer.offerType == OfferType::StarterPack && services_.gameState->isStarterPackBought) ||
           (offer.offerType == OfferType::NoAds && services_.gameState->isNoAds);
}

// An offer without a duration has no clock, and stays until it is taken or the scene ends.
void OfferController::Start(const OfferInfo& offer) {
    const auto clockId = services_.rules.clockId(offer);
    services_.clocks.StartOfflineClock(clockId, offer.offerDurationSeconds);
    ForceStartDelay();
    services_.signals.Get<StartOfferSignal>().Raise({AddOffer(offer, services_.clocks.TryGetAlarmClock(clockId))});
}

SharedOffer OfferController::AddOffer(const OfferInfo& offer, AlarmOfflineClockManager::Clock clock) {
    if (clock && RulesOf(offer.offerType).isTimed)
        scope_.Add(clock->Completed.Connect([this, &offer] { StopOffer(offer.offerId); }));
    auto& added = live_.emplace_back(std::make_shared<Offer>(offer, services_.offerServices));
    added->clock = std::move(clock);
    return added;
}

}  // namespace mapwright
