#pragma once

namespace mapwright {

class ChestModel;
class Commands;
class InventoryRepository;
class RewardService;
class Scope;
class WalletService;

// Adds commands that give rewards and set item levels, by readable id, and states such as "inventory".
void AddRewardCommands(Scope& scope, Commands& commands, RewardService& rewards, InventoryRepository& inventory,
                       ChestModel& chests, WalletService& wallet);

}  // namespace mapwright
