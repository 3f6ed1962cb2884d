#include "world/levels/analytics/ResourceAnalyticsService.h"

#include "engine/base/Log.h"
#include "engine/flow/Signals.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/ResourceStorage.h"

namespace mapwright {
namespace {

using enum ResourceKind;

std::string_view NameOfEventCurrency(ResourceKind kind) {
    using namespace CtConstants::AnalyticsPlacements;
    return kind == EventStar ? STARS : kind == EventBook ? BOOKS : TOKENS;
}

}  // namespace

ResourceAnalyticsService::ResourceAnalyticsService(Signals& signals, AnalyticsManager& manager, IAnalyticsService& map,
                                                   IHubAnalytics* hub, ILostTreasuresAnalytics* lostTreasures,
                                                   ICtAnalytics* capture)
    : manager_(manager), map_(map), hub_(hub), lostTreasures_(lostTreasures), capture_(capture) {
    listeners_.Add(
        signals.Get<AccrueCurrencySignal>().Connect([this](auto& signal) { ProcessAccrueCurrency(signal); }));
    listeners_.Add(
        signals.Get<WithdrawCurrencySignal>().Connect([this](auto& signal) { ProcessWithdrawCurrency(signal); }));
}

void ResourceAnalyticsService::ProcessAccrueCurrency(const AccrueCurrencySignal& signal) {
    auto& [source, amount, storage] = signal;
    const Amount after = storage.Count(), before = after - amount;
    switch (const auto kind = KindOf(storage.Resource())) {
        case Coin:
        case EventCoin:
            return map_.TrackSoftIncome(source, amount, after);
        case Crystal:
            return manager_.TrackHardIncome(source, "gem", Low32(amount), Low32(before));
        case SkipTicket:
            return manager_.TrackEvent("tickets_income", Low32(amount), Low32(before), source);
        case Star:
            return manager_.TrackEvent("stars_income", Low32(amount), Low32(before), source);
        case Pickaxe:
            if (lostTreasures_) lostTreasures_->TrackCurrencyIncome("pickaxes_income", amount, after, source);
            return;
        case Hammer:
        case SummoningCrystal:
        case Potion:
            if (hub_) hub_->TrackHubCurrencyIncome(storage.Resource(), amount, before, source);
            return;
        case EventStar:
        case EventBook:
        case EventToken:
            if (capture_) capture_->TrackCurrencyIncome(NameOfEventCurrency(kind), amount, after, source);
            return;
        case EventTokenPack:
            return Log::Error("ResourceAnalyticsService", "Cant log accrue, unknown currency: {}", storage.Resource());
        default:
            return;
    }
}

void ResourceAnalyticsService::ProcessWithdrawCurrency(const WithdrawCurrencySignal& signal) {
    auto& [tag, amount, storage] = signal;
    const Amount after = storage.Count(), before = after + amount;
    switch (const auto kind = KindOf(storage.Resource())) {
        case Coin:
            return map_.TrackSoftOutcome(tag, amount, before);
        case EventCoin:
            return map_.TrackSoftOutcome(tag, amount, after);
        case Crystal:
            return manager_.TrackHardOutcome(tag, "gems", Low32(amount), Low32(before));
        case SkipTicket:
            return manager_.TrackEvent("tickets_outcome", Low32(amount), Low32(before), tag, "skip_ticket");
        case Star:
            return manager_.TrackEvent("stars_outcome", Low32(amount), Low32(before), tag);
        case Pickaxe:
            if (lostTreasures_) lostTreasures_->TrackCurrencyOutcome("pickaxes_outcome", amount, after, tag);
            return;
        case Hammer:
        case SummoningCrystal:
        case Potion:
            if (hub_) hub_->TrackCurrencyOutcome(storage.Resource(), amount, before, tag);
            return;
        case EventStar:
        case EventBook:
        case EventToken:
            if (capture_) capture_->TrackCurrencyOutcome(NameOfEventCurrency(kind), amount, after, tag);
            return;
        case NoAds:
            return Log::Error("ResourceAnalyticsService", "Cant log withdraw, unknown currency: {}",
                              storage.Resource());
        default:
            return;
    }
}

}  // namespace mapwright
