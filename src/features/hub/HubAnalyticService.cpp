#include "features/hub/HubAnalyticService.h"

#include "engine/data/Localization.h"
#include "features/hub/HubAnalyticsNames.h"
#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/AnalyticsManager.h"

namespace mapwright {
namespace {

namespace Names = Constants::Analytics::Hub;

std::string AboutAdvisor(const InventoryItem& advisor) {
    return Json::Object({{"advisor_id", IdToGuidConverter::GetId(advisor.Key())},
                         {"advisor_name", Localized(advisor.settings.localizationTitleKey)},
                         {"advisor_rarity", NameOf(advisor.settings.itemRarity)}})
        .Write();
}

}  // namespace

HubAnalyticService::HubAnalyticService(AnalyticsManager& analytics, GlobalInventoryStorage& cards,
                                       InventoryRepository& inventory, HubBuildingUpgradeService& upgrades,
                                       Signals& signals)
    : analytics_(analytics) {
    auto isHubs = [](const Inventory* feature) {
        return feature && feature->Rules().family == CardSubtype::AdvisorHub;
    };
    listeners_.Add(cards.AddedOrRemoved.Connect(
        [=, this, &inventory](InventoryItem& item, Amount change, std::string_view placement) {
            if (isHubs(inventory.TryGetFeature(item.Key()))) TrackCards(item, change, placement);
        }));
    for (auto* feature : inventory.ActiveFeatures())
        if (isHubs(feature))
            for (auto& advisor : feature->Items())
                listeners_.Add(advisor.OnUpgradeOrExistsChanged.Connect(
                    [this](InventoryItem& changed) { TrackAdvisorUpgrade(changed); }));
    listeners_.Add(signals.Get<HubMarketPurchaseSignal>().Connect(
        [this](const HubMarketPurchaseSignal& purchase) { TrackMarketPurchase(purchase); }));
    listeners_.Add(
        upgrades.UpgradeStarted.Connect([this](const HubBuilding& building) { TrackBuildingUpgrade(building); }));
}

void HubAnalyticService::TrackHubCurrencyIncome(ResourceId currency, Amount amount, Amount before,
                                                std::string_view source) {
    const auto kind = KindOf(currency);
    const auto event = kind == ResourceKind::Hammer   ? Names::HAMMER_INCOME
                       : kind == ResourceKind::Potion ? Names::POTION_INCOME
                                                      : Names::SUMMONING_CRYSTAL_INCOME;
    analytics_.TrackEvent(event, Low32(amount), Low32(before), source);
}

void HubAnalyticService::TrackCurrencyOutcome(ResourceId currency, Amount amount, Amount before, std::string_view tag) {
    const auto kind = KindOf(currency);
    const auto event = kind == ResourceKind::Hammer   ? Names::HAMMER_OUTCOME
                       : kind == ResourceKind::Potion ? Names::POTION_OUTCOME
                                                      : Names::SUMMONING_CRYSTAL_OUTCOME;
    analytics_.TrackEvent(event, Low32(amount), Low32(before), tag);
}

void HubAnalyticService::TrackCards(const InventoryItem& advisor, Amount change, std::string_view placement) {
    analytics_.TrackEvent(change < 0 ? Names::ADVISOR_OUTCOME : Names::ADVISOR_INCOME, Low32(std::abs(change)),
                          Low32(advisor.cards.Count() - change), placement, AboutAdvisor(advisor));
}

void HubAnalyticService::TrackAdvisorUpgrade(const InventoryItem& advisor) {
    analytics_.TrackEvent(Names::ADVISOR_UPGRADE, advisor.Level(), 0, "", AboutAdvisor(advisor));
}

void HubAnalyticService::TrackBuildingUpgrade(const HubBuilding& building) {
    const auto data = Json::Object({{"building_id", building.Id()}, {"building_name", Localized(building.NameKey())}});
    analytics_.TrackEvent(Names::BUILDING_UPGRADE, building.Level() + 1, 0, "", data.Write());
}

void HubAnalyticService::TrackMarketPurchase(const HubMarketPurchaseSignal& purchase) {
    const auto limit = fmt::format("{}/{}", purchase.currentPurchaseIndex, purchase.purchaseLimit);
    const auto data = Json::Object(
        {{"purchase_name", purchase.itemName}, {"limit", limit}, {"currency", purchase.currencyName.Text()}});
    analytics_.TrackEvent(Names::MARKET_PURCHASE, purchase.sequenceIndex, 0, "", data.Write());
}

}  // namespace mapwright
