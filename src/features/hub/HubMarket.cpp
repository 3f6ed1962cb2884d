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

HubMarket::HubMarket(const Services& services)
    : services_(services), data_(services.saves, Constants::Database::Hub::SHOP) {}

// --- The day

void HubMarket::BeginDay() {
    auto clock = services_.clocks.TryGetAlarmClock(MARKET_RESET_CLOCK_KEY);
    const bool isNewDay = !clock || data_->currentOffersSequenceIndex < 0;
    if (!clock)
        clock = services_.clocks.StartOfflineClock(MARKET_RESET_CLOCK_KEY, services_.time.GetSecondsUntilMidnight());
    midnight_ = clock->Completed.Connect([this] { BeginDay(); });
    if (!isNewDay) return;
    ResetData();
    services_.saves.Commit();
    DayBegan.Raise();
}

void HubMarket::ResetData() {
    const int next = data_->currentOffersSequenceIndex + 1;
    data_->purchasedOffersInfo.clear();
    data_->currentOffersSequenceIndex = next < std::ssize(services_.buildings.market.market.hubMarketOffers) ? next : 0;
    ++data_->totalOffersSequenceIndex;
}

std::int64_t HubMarket::DayEnd() const {
    const auto clock = services_.clocks.TryGetAlarmClock(MARKET_RESET_CLOCK_KEY);
    return clock ? clock->UnixTargetSeconds() : services_.time.GetCurrentTimeStamp();
}

// --- The offers

const std::vector<HubMarkerOffer>& HubMarket::Offers() const {
    static const std::vector<HubMarkerOffer> none;
    auto& sets = services_.buildings.market.market.hubMarketOffers;
    const auto today = static_cast<std::size_t>(std::max(data_->currentOffersSequenceIndex, 0));
    if (sets.empty()) return none;
    return today < sets.size() ? sets[today] : sets.front();
}

int HubMarket::PurchasesLeft(const HubMarkerOffer& offer) const {
    const auto bought = data_->purchasedOffersInfo.find(offer.id);
    return std::max(offer.dailyPurchaseLimit - (bought == data_->purchasedOffersInfo.end() ? 0 : bought->second), 0);
}

bool HubMarket::IsOfferMaxLevel(ResourceId id) const {
    if (auto* item = services_.inventory.TryGetItemByKey(id)) return item->IsMaxLevel();
    const auto rarity = ToRarity(id);
    auto* feature = rarity ? services_.inventory.TryGetFeatureOfRandomCard(id) : nullptr;
    return feature && From(feature->Items()).All([=](auto& item) {
        return item.settings.itemRarity != rarity || item.IsMaxLevel();
    });
}

Refusal HubMarket::Check(const HubMarkerOffer& offer) const {
    namespace Reasons = Constants::Localization::Hub;
    if (services_.buildings.ShownLevel(services_.buildings.market) < offer.marketLevel)
        return {Reasons::SHOP_LOCKED, {}, {std::to_string(offer.marketLevel)}};
    if (PurchasesLeft(offer) == 0) return Reasons::MARKET_SOLD;
    return services_.wallet.Check(offer.PriceWithSale());
}

Refusal HubMarket::TryBuy(const HubMarkerOffer& offer, Vec2 place) {
    constexpr auto source = Constants::Analytics::Hub::Placements::MARKET;
    if (auto refusal = services_.wallet.Pay(Check(offer), source); refusal.IsRefused()) return refusal;
    const int purchases = ++data_->purchasedOffersInfo[offer.id];
    services_.signals.Get<HubMarketPurchaseSignal>().Raise({offer.guid, services_.rewards.GetRewardNameKey(offer.guid),
                                                            purchases, offer.dailyPurchaseLimit, offer.price.currency,
                                                            data_->totalOffersSequenceIndex});
    services_.rewards.AccrueReward({{offer.guid, offer.amount}},
                                   {.placement = std::string(source), .flyResourceStartPosition = place});
    return Refusal::None;
}

}  // namespace mapwright
