#pragma once

namespace mapwright {

class Commands;
class InventoryRepository;
class RewardService;
class Scope;

// Rewards by their readable ids, for scripts and the console, and the state "inventory".
void AddRewardCommands(Scope& scope, Commands& commands, RewardService& rewards, InventoryRepository& inventory);

}  // namespace mapwright
