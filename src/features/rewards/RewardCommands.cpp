#include "features/rewards/RewardCommands.h"

#include <sstream>

#include "engine/flow/Commands.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/chests/ChestModel.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/ExpectDone.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

const RewardAccrueContext fromConsole{.placement = "cheat", .canShowAdditionalReward = true};

ResourceId IdOf(const std::string& name) {
    const ResourceId id = IdToGuidConverter::GetGuid(name);
    if (!FindKnownResource(id)) throw Commands::Error(fmt::format("Nothing is called {}", name));
    return id;
}

std::vector<RewardData> ReadRewards(const std::string& line) {
    std::vector<RewardData> rewards;
    std::istringstream words(line);
    for (std::string name; words >> name;)
        if (!(words >> rewards.emplace_back(RewardData{IdOf(name)}).Amount))
            throw Commands::Error(fmt::format("How many of {}?", name));
    return rewards;
}

InventoryItem& ItemOf(const InventoryRepository& inventory, const std::string& name) {
    auto* item = inventory.TryGetItemByKey(IdOf(name));
    if (!item) throw Commands::Error(fmt::format("No inventory has {}", name));
    return *item;
}

Json ReceivedItems(const InventoryRepository& inventory) {
    Json::Members received;
    for (auto* feature : inventory.ActiveFeatures())
        for (auto& item : feature->Items())
            if (item.IsReceived())
                received.emplace_back(IdToGuidConverter::GetId(item.Key()),
                                      Json::Object({{"level", item.Level()}, {"cards", item.cards.Count()}}));
    return Json::Object(std::move(received));
}

}  // namespace

void AddRewardCommands(Scope& scope, Commands& commands, RewardService& rewards, InventoryRepository& inventory,
                       ChestModel& chests, WalletService& wallet) {
    scope.Add(commands.Add("reward", "ID AMOUNT ...",
                           [&](const std::string& line) { rewards.AccrueReward(ReadRewards(line), fromConsole); }));
    scope.Add(commands.Add("grant", "ID AMOUNT ...",
                           [&](const std::string& line) { rewards.Grant(ReadRewards(line), fromConsole); }));
    scope.Add(commands.Add("upgrade_item", "ID", [&](const std::string& name) {
        auto& item = ItemOf(inventory, name);
        ExpectDone(inventory.TryGetFeature(item.Key())->Upgrades().UpgradeInventoryItem(item));
    }));
    scope.Add(commands.Add("item_level", "ID LEVEL", [&](const std::string& name, int level) {
        auto& item = ItemOf(inventory, name);
        item.RemoveFromInventory();
        while (item.Level() < level && !item.IsMaxLevel()) item.LevelUp();
        inventory.TryGetFeature(item.Key())->Upgrades().OnItemUpgradeCapabilityChange.Raise();
    }));
    scope.Add(commands.AddState("inventory", [&] { return ReceivedItems(inventory); }));
    scope.Add(commands.AddState("openedChests", [&] {
        return Json::Object(
            {{"common", chests.GetIndexChest(ChestKind::Common)}, {"epic", chests.GetIndexChest(ChestKind::Epic)}});
    }));
    scope.Add(commands.AddState("stars", [&] { return wallet.GetAmount(Constants::UserResource::STAR); }));
    scope.Add(commands.AddState("crystals", [&] { return wallet.GetAmount(Constants::UserResource::CRYSTAL); }));
}

}  // namespace mapwright
