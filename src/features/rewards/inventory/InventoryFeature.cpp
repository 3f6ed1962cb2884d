#include "features/rewards/inventory/InventoryFeature.h"

#include <algorithm>
#include <array>

#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/EconomyBonuses.h"

namespace mapwright {
namespace {

struct InventoryItemUpgradesInfo {
    std::vector<InventoryItemUpgradeInfo> inventoryItemUpgradeInfos;

    void Sift(const Sieve& sieve) {
        sieve.Keep("inventoryItemUpgradeInfos", inventoryItemUpgradeInfos,
                   [](auto& table) { return FindKnownResource(table.id); });
    }
    // An item without levels would be left out, and its cards in chests would be lost.
    bool IsWhole() const {
        auto& tables = inventoryItemUpgradeInfos;
        return !tables.empty() && std::ranges::none_of(tables, [](auto& table) { return table.levels.empty(); });
    }
    void Fields(RecordFields& field) { field("inventoryItemUpgradeInfos", inventoryItemUpgradeInfos); }
};

// If a rarity had no rate, surplus cards of its items at their top level would be lost.
bool IsEveryCardWorthSomething(const CardRates& rates) {
    using enum Rarity;
    return std::ranges::all_of(std::array{Common, Uncommon, Rare, Epic, Legendary},
                               [&](Rarity rarity) { return rates.WorthOf(1, rarity) > 0; });
}

InventoryRules ReadRules(const InventorySettings& settings, const KwoWrapperGameConfig& config, const Files& files) {
    InventoryRules rules;
    rules.settings = settings;
    rules.tables = ReadTunedOrShipped<InventoryItemUpgradesInfo>(config, files, "inventoryUpgradesInfo",
                                                                 &InventoryItemUpgradesInfo::IsWhole)
                       .inventoryItemUpgradeInfos;
    rules.exchange = ReadTunedOrShipped<ResourceExchange>(
        config, files, "buyResourceExchangeRateJson",
        [](const ResourceExchange& exchange) {  // stars without a price would be sold for nothing
            return exchange.starToCrystal > 0 && !exchange.cardToCrystal.rates.empty();
        });
    rules.converter.converterMap =
        ReadTunedOrShipped<CardRates>(config, files, "maxItemCardToCrystalExchangeRate", IsEveryCardWorthSomething);
    return rules;
}

}  // namespace

InventoryFeature::InventoryFeature(const Services& services)
    : Inventory(*services.saved.data, ReadRules(services.settings, services.config, services.files), services.base),
      services_(services) {}

void InventoryFeature::Initialize() {
    services_.bonuses.resourceItem = [this](ResourceId resource) {
        auto* item = TryGetItemByResource(resource);
        return item ? item->CurrentMultiplierBonus() : 1.f;
    };
    ApplyBonuses();
    for (auto& item : Items()) running_.Add(item.OnUpgradeOrExistsChanged.Connect([this] { ApplyBonuses(); }));
}

void InventoryFeature::Dispose() {
    running_.End();
    services_.bonuses.resourceItem = EconomyBonuses().resourceItem;
}

void InventoryFeature::ApplyBonuses() {
    if (auto* backpack = TryGetItemByType(InventoryItemTypes::BACKPACK))
        services_.bonuses.backpack = backpack->CurrentBonus();
    if (auto* trade = TryGetItemByType(InventoryItemTypes::TRADE_BONUS))
        services_.bonuses.tradeItem = trade->CurrentMultiplierBonus();
}

InventoryItem* InventoryFeature::TryGetItemByResource(ResourceId resource) {
    auto* type = services_.resources.TryGetResourceType(resource);
    return type ? TryGetItemByProductionType(type->productionType) : nullptr;
}

std::optional<IProductItems::Item> InventoryFeature::FindItemOfProduct(ResourceId product) {
    auto* item = TryGetItemByResource(product);
    if (!item) return {};
    const int next = item->upgradeInfo.GetNextBlockItemLevel(item->Level());
    return Item{.title = item->settings.title,
                .type = item->settings.itemType,
                .productionType = item->settings.resourceProductionTypeBlock.Text(),
                .level = item->Level(),
                .maxBuildingLevel = item->upgradeInfo.GetBlockHouseLevel(item->Level()),
                .nextBlockLevel = next == InventoryItemUpgradeInfo::noLevel ? std::nullopt : std::optional(next)};
}

}  // namespace mapwright
