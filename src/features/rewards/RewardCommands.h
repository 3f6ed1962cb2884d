#pragma once

namespace mapwright {

class ChestModel;
class Commands;
class InventoryRepository;
class RewardService;
class Scope;
class WalletService;

// Rewards by their readable ids, for scripts and the console, and the state "inventory".
void AddRewardCommands(Scope& scope, Commands& commands, RewardService& rewards, InventoryRepository& inventory,
                       ChestModel& chests, WalletService& wallet);

}  // namespace mapwright
