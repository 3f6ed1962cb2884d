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

// Rewards put free copies of a pack into the wallet, under the pack's own name.
ResourceId FreeUnitOf(std::string_view offerId) { return IdToGuidConverter::GetGuid(offerId); }

}  // namespace

OfferController::OfferController(const OfferRules& rules, const OfferSettingsProvider& catalogue,
                                 OfferRepository& repository, const OfferServices& services,
                                 PurchaseOfferReceiver& receiver, WalletService& wallet,
                                 const InventoryFeature& inventory, AlarmOfflineClockManager& clocks,
                                 GameStateDataLayer& gameState, const RuntimeVariables& runtime,
                                 const KwoWrapperGameConfig& config, Signals& signals, Scope& scene)
    : rules_(rules),
      catalogue_(catalogue),
      services_(services),
      receiver_(receiver),
      wallet_(wallet),
      inventory_(inventory),
      clocks_(clocks),
      gameState_(gameState),
      runtime_(runtime),
      config_(config),
      signals_(signals) {
    scope_.EndWith(scene);
    repository.Register(*this, scope_);
}

void OfferController::StartLogic() {
    for (auto& offer : Offers()) {
        if (IsBoughtForGood(offer) || FindSavedOffer(offer.offerId)) continue;
        const auto clock = clocks_.TryGetAlarmClock(rules_.clockId(offer));
        const bool staysWithoutClock = offer.offerType == OfferType::NoAds ||
                                       (offer.offerType == OfferType::StarterPack && runtime_.isStarterPackShown);
        if (clock || staysWithoutClock) AddOffer(offer, clock);
    }
}

SharedOffer OfferController::FindSavedOffer(std::string_view offerId) const { return Find(live_, offerId); }

SharedOffer OfferController::GetOrCreateOffer(std::string_view offerId) {
    if (auto live = FindSavedOffer(offerId)) return live;
    if (auto shown = Find(onceShownOffer_, offerId)) return shown;
    auto* info = catalogue_.GetOffer(offerId);
    return info ? onceShownOffer_.emplace_back(std::make_shared<Offer>(*info, services_)) : nullptr;
}

std::string_view OfferController::GetOfferIdFromItemGuid(ResourceId item) const {
    auto* offer = catalogue_.GetOfferByItemID(item);
    return offer ? offer->offerId : std::string_view();
}

void OfferController::SetNextOffer(const OfferInfo* offer) {
    if (inventory_.AreItemsOffered() && PriorityOf(offer) > PriorityOf(nextShowedOfferInfo_))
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
        signals_.Get<StartOfferSignal>().Raise({live});
    else
        Start(*offer);
}

void OfferController::StopOffer(std::string offerId) {
    std::erase(live_, FindSavedOffer(offerId));
    clocks_.StopOfflineClock(ClockIdOf(offerId));
    signals_.Get<StopOfferSignal>().Raise({std::move(offerId)});
}

void OfferController::ForceStartDelay() {
    delay_ = Scope();
    delay_.Start(WaitOutDelay());
}

Flow<> OfferController::WaitOutDelay() {
    isDelayComplete_ = false;
    co_await Seconds(static_cast<float>(config_.offerDelaySeconds));
    isDelayComplete_ = true;
}

Refusal OfferController::Check(const OfferInfo& offer) const {
    if (offer.offerBuyType == OfferBuyType::None || IsBoughtForGood(offer)) return Refusal::NotAvailable;
    if (offer.offerBuyType == OfferBuyType::InStore) return Refusal::None;
    auto prices = services_.products.PricesOf(offer.productOfferId);
    if (prices.empty()) return Refusal::NotEnoughCurrency;
    const bool isOnlyGiven = prices.front().amount == 0;
    if (isOnlyGiven || GetFreeOfferAmount(offer.productOfferId) > 0)
        return wallet_.Check({FreeUnitOf(offer.productOfferId), 1});
    auto* payable = From(prices).FirstOrDefault([this](auto& price) { return wallet_.CanWithdraw(price); });
    return wallet_.Check(payable ? *payable : prices.front());
}

bool OfferController::CanBuyOffer(std::string_view offerId) const {
    auto* offer = catalogue_.GetOffer(offerId);
    return offer && Check(*offer).IsDone();
}

Amount OfferController::GetFreeOfferAmount(std::string_view offerId) const {
    return wallet_.GetAmount(FreeUnitOf(offerId));
}

bool OfferController::TryGetFreeResource() const {
    for (auto& storage : wallet_.AllStorages()) {
        if (storage.Count() <= 0 || CtConstants::Resource::IsCtGlobalResource(storage.Resource())) continue;
        if (catalogue_.GetOffer(IdToGuidConverter::GetId(storage.Resource()))) return true;
    }
    return false;
}

Flow<Refusal> OfferController::Pay(const OfferInfo& offer, std::string) {
    co_return wallet_.Pay(Check(offer), Constants::Analytics::Withdraw::STORE);
}

TakenOffer OfferController::Take(const OfferInfo& offer, std::string_view) {
    if (offer.offerType == OfferType::StarterPack) gameState_->isStarterPackBought = true;
    return {.listed = receiver_.Grant(*GetOrCreateOffer(offer.offerId))};
}

bool OfferController::CanStart(const OfferInfo& offer, OfferDelay delay) const {
    if (IsOfferMaxCount() || !offer.isEnabled || IsItemMaxLvl(offer) || !rules_.isOfUse(offer)) return false;
    if (FindSavedOffer(offer.offerId) || IsBoughtForGood(offer)) return false;
    return isDelayComplete_ || delay == OfferDelay::Ignore;
}

std::string OfferController::ClockIdOf(std::string_view offerId) const {
    auto* offer = catalogue_.GetOffer(offerId);
    return offer ? rules_.clockId(*offer) : std::string(offerId);
}

bool OfferController::IsOfferMaxCount() const {
    const auto running = std::ranges::count_if(
        live_, [this](auto& offer) { return clocks_.TryGetAlarmClock(ClockIdOf(offer->Id())) != nullptr; });
    return running >= config_.totalCountOffers;
}

bool OfferController::IsItemMaxLvl(const OfferInfo& offer) const {
    const auto keys = offer.AllCardIds();
    return !keys.empty() &&
           std::ranges::all_of(keys, [this](ResourceId key) { return services_.inventory.IsMaxLevelItem(key); });
}

bool OfferController::IsBoughtForGood(const OfferInfo& offer) const {
    return (offer.offerType == OfferType::StarterPack && gameState_->isStarterPackBought) ||
           (offer.offerType == OfferType::NoAds && gameState_->isNoAds);
}

// An offer of no length has no clock, and stays until it is taken or the scene ends.
void OfferController::Start(const OfferInfo& offer) {
    const auto clockId = rules_.clockId(offer);
    clocks_.StartOfflineClock(clockId, offer.offerDurationSeconds);
    ForceStartDelay();
    signals_.Get<StartOfferSignal>().Raise({AddOffer(offer, clocks_.TryGetAlarmClock(clockId))});
}

SharedOffer OfferController::AddOffer(const OfferInfo& offer, AlarmOfflineClockManager::Clock clock) {
    if (clock && RulesOf(offer.offerType).isTimed)
        scope_.Add(clock->Completed.Connect([this, &offer] { StopOffer(offer.offerId); }));
    auto& added = live_.emplace_back(std::make_shared<Offer>(offer, services_));
    added->clock = std::move(clock);
    return added;
}

}  // namespace mapwright
