#include "features/level_features/soft_upgrades/SoftUpgradesService.h"

#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/soft_upgrades/LevelUpgradesDataLayer.h"
#include "services/persistence/SaveService.h"
#include "world/economy/ChangeTransferIntervalCommand.h"
#include "world/economy/WalletService.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

constexpr int mostOffAnInterval = 99;  // percent: something of it must be left

bool ConcernsOneResource(UpgradeType type) {
    return type == UpgradeType::TradeBonusResource || type == UpgradeType::GeneratorSpeed;
}

int AddPercents(int a, int b) { return Truncate<int>(static_cast<double>(a) + b); }

}  // namespace

SoftUpgradesService::SoftUpgradesService(const Services& services)
    : services_(services), items_(services.catalogue.items) {
    services_.bonuses.tradePercent = [this](ResourceId resource) {
        return resource.Empty() ? GetTradeBonusAll() : GetTradeBonusForResource(resource);
    };
}

SoftUpgradesService::~SoftUpgradesService() { services_.bonuses.tradePercent = EconomyBonuses().tradePercent; }

void SoftUpgradesService::Restore() {
    for (auto& item : items_) item.currentStage = std::min(services_.record.BoughtStages(item.id), item.MaxStage());
    AddUp();
}

void SoftUpgradesService::StartLogic() {
    if (BoughtCount() > 0) Apply();
    for (auto& item : items_)
        if (item.currentStage > 0) UpgradeApplied.Raise();
}

int SoftUpgradesService::LevelSoftUpgradesCount() const {
    int count = 0;
    for (auto& item : items_) count += item.MaxStage();
    return count;
}

int SoftUpgradesService::BoughtCount() const {
    int count = 0;
    for (auto& item : items_) count += item.currentStage;
    return count;
}

bool SoftUpgradesService::CanAnyUpgradeBeBought() const {
    return std::ranges::any_of(items_, [this](auto& item) { return CanPurchase(item); });
}

bool SoftUpgradesService::IsItemFree(int id) const { return services_.record.FreeStages(id) > 0; }

Refusal SoftUpgradesService::Check(const SoftUpgradeItem& item) const {
    if (item.IsBought()) return Refusal::NotAvailable;
    return services_.wallet.Check({item.currencyId, IsItemFree(item.id) ? 0 : item.Price()});
}

Refusal SoftUpgradesService::TryBuyItem(const SoftUpgradeItem& item) {
    const auto own = std::ranges::find(items_, item.id, &SoftUpgradeItem::id);
    if (own == items_.end()) return Refusal::NotAvailable;
    if (auto refusal = services_.wallet.Pay(Check(*own), Constants::Analytics::Withdraw::SOFT_UPGRADES);
        refusal.IsRefused())
        return refusal;
    ++own->currentStage;
    services_.record.SetBought(own->id);
    AddUp();
    Buy.Raise(*own);
    Apply();
    UpgradeApplied.Raise();
    services_.saves.Commit();
    return Refusal::None;
}

void SoftUpgradesService::SetNextItemsFree(int amount) {
    int left = amount;
    for (auto& item : items_) {
        if (item.CostsCrystals()) continue;
        for (; left > 0 && item.currentStage + services_.record.FreeStages(item.id) < item.MaxStage(); --left)
            services_.record.SetItemFree(item.id);
    }
    FreeUpgradeAdded.Raise(amount);
}

int SoftUpgradesService::GetMaxTradeBonusForResource(ResourceId resource) const {
    int sum = 0;
    for (auto& item : items_)
        if (item.type == UpgradeType::TradeBonusResource && item.resourceId == resource)
            sum = AddPercents(sum, item.NextLevelBonus());
    return sum;
}

int SoftUpgradesService::Sum(UpgradeType type, ResourceId resource) const {
    auto& sums = sums_[static_cast<int>(type)];
    const auto found = sums.find(resource);
    return found == sums.end() ? 0 : found->second;
}

void SoftUpgradesService::AddUp() {
    for (auto& sums : sums_) sums.clear();
    for (auto& item : items_) {
        int& sum = sums_[static_cast<int>(item.type)][ConcernsOneResource(item.type) ? item.resourceId : ResourceId()];
        sum = AddPercents(sum, item.CurrentBonus());
    }
}

void SoftUpgradesService::ApplyToProducers() {
    for (auto& building : services_.buildings.All()) {
        if (!building.generator) continue;
        const int bonus = Sum(UpgradeType::GeneratorSpeed, building.generator->out->Resource());
        building.generator->intervalSpeedBonus =
            services_.rules.CountsAsPlayers(services_.map.At(building.hex)) ? std::min(bonus, mostOffAnInterval) : 0;
    }
}

void SoftUpgradesService::Apply() {
    ApplyToProducers();
    services_.bonuses.shipCapacityPercent = static_cast<float>(Sum(UpgradeType::ShipCapacityIncrease));
    services_.bonuses.railwayCapacityPercent = static_cast<float>(Sum(UpgradeType::RailwayCapacityIncrease));
    services_.bonuses.warehouseTransferInterval =
        static_cast<float>(std::min(Sum(UpgradeType::WarehouseTransferSpeed), mostOffAnInterval)) * 0.01f;
    ChangeTransferIntervals(services_.buildings, services_.bonuses);
}

}  // namespace mapwright
