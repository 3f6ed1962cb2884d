#pragma once
#include <deque>
#include <functional>

#include "features/rewards/inventory/InventorySerializationData.h"
#include "features/rewards/inventory/InventoryUpgradeService.h"
#include "features/rewards/inventory/ResourceExchange.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/catalogues/CardSettings.h"

namespace mapwright {

class GlobalInventoryStorage;
class InventoryRepository;
class SaveService;
class WalletService;
struct GameSettings;

// Everything that differs between the map's items, the hub's advisors and the event's advisors.
struct InventoryRules {
    CardSubtype family = CardSubtype::Item;
    InventorySettings settings;
    std::vector<InventoryItemUpgradeInfo> tables;  // the items take their order from these

    ResourceId currency = Constants::UserResource::STAR;  // what a level costs besides cards
    std::string_view upgradeSource = Constants::Analytics::Withdraw::ITEM_UPGRADE;
    std::function<int()> levelCap;  // if set, no item can be upgraded beyond this level for now
    ResourceExchange exchange;
    bool isUnpricedRestFree = true;  // otherwise cards or stars without a price can't be bought
    MaxItemCardConverter converter;
};

// The services that every inventory needs; the container provides them.
struct InventoryServices {
    InventoryRepository& repository;
    GlobalInventoryStorage& cards;
    WalletService& wallet;
    SaveService& saves;
    const GameSettings& settings;
    const BoosterSettings& boosters;
};

// A set of items that are upgraded with cards. While it lives, it keeps its record up to date, and rewards, chests and
// markers find its items through the InventoryRepository. A feature with cards of its own needs no more than this:
//
//     SaveSlot<InventorySerializationData> data{saves, "CTAdvisorsData"};
//     Inventory advisors{*data, {.family = CardSubtype::AdvisorCt, .settings = ..., .tables = ...}, services};
class Inventory {
public:
    Inventory(InventorySerializationData& record, InventoryRules rules, InventoryServices& services);
    Inventory(const Inventory&) = delete;
    Inventory& operator=(const Inventory&) = delete;
    ~Inventory();

    std::deque<InventoryItem>& Items() { return items_; }
    const InventoryRules& Rules() const { return rules_; }
    const CardSettings& Cards() const { return cards_; }  // how its cards look
    InventoryUpgradeService& Upgrades() { return upgrades_; }

    // These return nullptr if there is no such item.
    InventoryItem* TryGetItemByKey(ResourceId key);
    InventoryItem* TryGetItemByType(std::string_view type);
    InventoryItem* TryGetItemByProductionType(ProductionType type);
    InventoryItem* GetRandomCard(Rarity rarity);

private:
    void Add(const InventoryItemUpgradeInfo& table);
    void RecordLevels();

    InventorySerializationData& record_;
    InventoryRules rules_;
    InventoryServices& services_;
    CardSettings cards_;
    std::deque<InventoryItem> items_;
    InventoryUpgradeService upgrades_;
    Scope listeners_;
};

}  // namespace mapwright
