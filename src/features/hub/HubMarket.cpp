#include "features/hub/HubMarket.h"

#include "features/hub/HubAnalyticsNames.h"
#include "features/hub/HubTexts.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/ids/SaveIds.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/SaveService.h"
#include "services/query/Query.h"
#include "world/economy/WalletService.h"

namespace mapwright {

void HubMarketData::Fields(RecordFields& field) {
    field("purchasedOffersInfo", purchasedOffersInfo, MapForm::Object);
    field("currentOffersSequenceIndex", currentOffersSequenceIndex, Limits{-1, countable.most});
    field("totalOffersSequenceIndex", totalOffersSequenceIndex, countable);
}

HubMarket::HubMarket(const HubBuildingService& buildings, WalletService& wallet, RewardService& rewards,
                     InventoryRepository& inventory, AlarmOfflineClockManager& clocks, SaveService& saves,
                     Signals& signals, const TimeService& time)
    : buildings_(buildings),
      wallet_(wallet),
      rewards_(rewards),
      inventory_(inventory),
      clocks_(clocks),
      saves_(saves),
      signals_(signals),
      time_(time),
      data_(saves, Constants::Database::Hub::SHOP) {}

// --- The day

void HubMarket::BeginDay() {
    auto clock = clocks_.TryGetAlarmClock(MARKET_RESET_CLOCK_KEY);
    const bool isNewDay = !clock || data_->currentOffersSequenceIndex < 0;
    if (!clock) clock = clocks_.StartOfflineClock(MARKET_RESET_CLOCK_KEY, time_.GetSecondsUntilMidnight());
    midnight_ = clock->Completed.Connect([this] { BeginDay(); });
    if (!isNewDay) return;
    ResetData();
    saves_.Commit();
    DayBegan.Raise();
}

void HubMarket::ResetData() {
    const int next = data_->currentOffersSequenceIndex + 1;
    data_->purchasedOffersInfo.clear();
    data_->currentOffersSequenceIndex = next < std::ssize(buildings_.market.market.hubMarketOffers) ? next : 0;
    ++data_->totalOffersSequenceIndex;
}

std::int64_t HubMarket::DayEnd() const {
    const auto clock = clocks_.TryGetAlarmClock(MARKET_RESET_CLOCK_KEY);
    return clock ? clock->UnixTargetSeconds() : time_.GetCurrentTimeStamp();
}

// --- The offers

const std::vector<HubMarkerOffer>& HubMarket::Offers() const {
    static const std::vector<HubMarkerOffer> none;
    auto& sets = buildings_.market.market.hubMarketOffers;
    const auto today = static_cast<std::size_t>(std::max(data_->currentOffersSequenceIndex, 0));
    if (sets.empty()) return none;
    return today < sets.size() ? sets[today] : sets.front();
}

int HubMarket::PurchasesLeft(const HubMarkerOffer& offer) const {
    const auto bought = data_->purchasedOffersInfo.find(offer.id);
    return std::max(offer.dailyPurchaseLimit - (bought == data_->purchasedOffersInfo.end() ? 0 : bought->second), 0);
}

bool HubMarket::IsOfferMaxLevel(ResourceId id) const {
    if (auto* item = inventory_.TryGetItemByKey(id)) return item->IsMaxLevel();
    const auto rarity = ToRarity(id);
    auto* feature = rarity ? inventory_.TryGetFeatureOfRandomCard(id) : nullptr;
    return feature && From(feature->Items()).All([=](auto& item) {
        return item.settings.itemRarity != rarity || item.IsMaxLevel();
    });
}

Refusal HubMarket::Check(const HubMarkerOffer& offer) const {
    namespace Reasons = Constants::Localization::Hub;
    if (buildings_.ShownLevel(buildings_.market) < offer.marketLevel)
        return {Reasons::SHOP_LOCKED, {}, {std::to_string(offer.marketLevel)}};
    if (PurchasesLeft(offer) == 0) return Reasons::MARKET_SOLD;
    return wallet_.Check(offer.PriceWithSale());
}

Refusal HubMarket::TryBuy(const HubMarkerOffer& offer, Vec2 place) {
    constexpr auto source = Constants::Analytics::Hub::Placements::MARKET;
    if (auto refusal = wallet_.Pay(Check(offer), source); refusal.IsRefused()) return refusal;
    const int purchases = ++data_->purchasedOffersInfo[offer.id];
    signals_.Get<HubMarketPurchaseSignal>().Raise({offer.guid, rewards_.GetRewardNameKey(offer.guid), purchases,
                                                   offer.dailyPurchaseLimit, offer.price.currency,
                                                   data_->totalOffersSequenceIndex});
    rewards_.AccrueReward({{offer.guid, offer.amount}},
                          {.placement = std::string(source), .flyResourceStartPosition = place});
    return Refusal::None;
}

}  // namespace mapwright
