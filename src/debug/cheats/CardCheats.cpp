#include "debug/cheats/CardCheats.h"

#include "features/rewards/inventory/GlobalInventoryStorage.h"
#include "features/rewards/inventory/Inventory.h"

namespace mapwright {
namespace {

constexpr std::string_view source = "Debug";

void ChangeCards(GlobalInventoryStorage& storage, InventoryItem& item, Amount change) {
    if (change != 0) storage.Accrue(item, std::max(change, -item.cards.Count()), source);
}

InventoryItem& ItemOf(const ChosenCards& chosen) {
    if (!chosen.item) throw Commands::Error("no item is chosen");
    return *chosen.item;
}

void SetOwned(InventoryItem& item, bool isOwned) {
    if (isOwned == item.Exists()) return;
    isOwned ? item.LevelUp() : item.RemoveFromInventory();
}

}  // namespace

Cheat SelectItemCheat(Inventory& inventory, ChosenCards& chosen) {
    std::vector<std::string> titles;
    for (auto& item : inventory.Items()) titles.push_back(item.settings.title);
    if (!titles.empty()) chosen.item = &inventory.Items().front();
    return {"Select item", cheat::Dropdown(std::move(titles), [&](const std::string& title) {
                chosen.item =
                    From(inventory.Items()).FirstOrDefault([&](auto& item) { return item.settings.title == title; });
            })};
}

Cheat CardAmountCheat(GlobalInventoryStorage& storage, ChosenCards& chosen) {
    constexpr Amount step = 50;
    return {"Set amount", cheat::Currency([&] { return chosen.item ? chosen.item->cards.Count() : 0; },
                                          [&](Amount amount) {
                                              auto& item = ItemOf(chosen);
                                              ChangeCards(storage, item, SubtractSaturated(amount, item.cards.Count()));
                                          },
                                          [&](int way) {
                                              ChangeCards(storage, ItemOf(chosen), way * step);
                                              return chosen.item->cards.Count();
                                          })};
}

std::vector<Cheat> OwnedItemCheats(Inventory& inventory) {
    std::vector<Cheat> switches;
    for (auto& item : inventory.Items())
        switches.push_back({item.settings.title, cheat::Toggle([&item] { return item.Exists(); },
                                                               [&item](bool isOwned) { SetOwned(item, isOwned); })});
    return switches;
}

void AddCardsToAll(Inventory& inventory, GlobalInventoryStorage& storage, Amount cards) {
    for (auto& item : inventory.Items()) storage.Accrue(item, cards, source);
}

void RaiseAllToTop(Inventory& inventory) {
    for (auto& item : inventory.Items())
        while (!item.upgradeInfo.isInfinite && !item.IsMaxLevel()) item.LevelUp();
    inventory.Upgrades().OnItemUpgradeCapabilityChange.Raise();
}

}  // namespace mapwright
