#include "features/rewards/inventory/Inventory.h"

#include "engine/base/Log.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/catalogues/GameSettings.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

template <class Entry>
Entry* FindEntry(std::vector<Entry>& entries, ResourceId guid) {
    return From(entries).FirstOrDefault([=](const Entry& entry) { return entry.guid == guid; });
}

template <class Entry>
Entry& EntryOf(std::vector<Entry>& entries, ResourceId guid) {
    auto* entry = FindEntry(entries, guid);
    return entry ? *entry : entries.emplace_back(Entry{.guid = guid});
}

}  // namespace

Inventory::Inventory(InventorySerializationData& record, InventoryRules rules, InventoryServices& services)
    : record_(record), rules_(std::move(rules)), services_(services), upgrades_(rules_, services) {
    rules_.converter.converterMap.CloseGaps();  // surplus cards would be lost otherwise
    for (auto& cards : services.settings.cards)
        if (cards.cardSubtype == rules_.family) cards_ = cards;
    for (auto& table : rules_.tables) Add(table);
    if (auto* stars = services.wallet.TryGetStorage(rules_.currency))
        listeners_.Add(stars->AddedOrRemoved.Connect([this] { upgrades_.OnItemUpgradeCapabilityChange.Raise(); }));
    else
        Log::Error("Inventory", "Cant find star storage!");
    services.repository.Register(*this);
}

Inventory::~Inventory() { services_.repository.Unregister(*this); }

void Inventory::Add(const InventoryItemUpgradeInfo& table) {
    auto* settings = rules_.settings.items.Find(table.id);
    if (!settings || TryGetItemByKey(table.id)) return;
    if (table.levels.empty()) return Log::Warning("Inventory", "The table of {} has no levels", settings->title);

    auto* level = FindEntry(record_.items, table.id);
    auto* cards = FindEntry(record_.card, table.id);
    auto& item =
        items_.emplace_back(*settings, table, level ? level->level : 0, cards ? cards->amount : 0, services_.boosters);
    listeners_.Add(item.OnUpgradeOrExistsChanged.Connect([this] { RecordLevels(); }));
    listeners_.Add(item.cards.AddedOrRemoved.Connect([this, &item] {
        EntryOf(record_.card, item.Key()).amount = item.cards.Count();
        upgrades_.OnItemUpgradeCapabilityChange.Raise();
    }));
}

void Inventory::RecordLevels() {
    for (auto& item : items_) EntryOf(record_.items, item.Key()).level = item.Level();
}

InventoryItem* Inventory::TryGetItemByKey(ResourceId key) {
    return From(items_).FirstOrDefault([=](auto& item) { return item.Key() == key; });
}

InventoryItem* Inventory::TryGetItemByType(std::string_view type) {
    return From(items_).FirstOrDefault([=](auto& item) { return item.settings.itemType == type; });
}

InventoryItem* Inventory::TryGetItemByProductionType(ProductionType type) {
    if (type == ResourceProductionTypes::NONE) return nullptr;
    return From(items_).FirstOrDefault([=](auto& item) { return item.settings.resourceProductionTypeBlock == type; });
}

InventoryItem* Inventory::GetRandomCard(Rarity rarity) {
    std::vector<InventoryItem*> candidates;
    for (auto& item : items_)
        if (item.settings.itemRarity == rarity) candidates.push_back(&item);
    return candidates.empty() ? nullptr : Random::Pick(candidates);
}

}  // namespace mapwright
