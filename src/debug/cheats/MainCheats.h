#pragma once
#include "engine/flow/Container.h"

namespace mapwright {

class Cheats;
class DailyRewardsFeature;
class DatabaseService;
class GoalService;
class GuideManager;
class SaveService;
class SceneManagerService;
class WalletService;

// The groups of the testers' panel on the main map. SharedCheats.h has groups that are the same on both maps.
void InstallMainCheats(Container& scene);

void AddGameCheats(Cheats& cheats, Container& scene);  // the wallet, the map and the chain of levels
void AddTutorialCheats(Cheats& cheats, GuideManager& guides);
void AddGoalCheats(Cheats& cheats, GoalService& goals);
void AddEventInfo(Cheats& cheats, Container& scene);  // what the calendar says of each event
void AddBattlePassCheats(Cheats& cheats, Container& scene);
void AddLostTreasuresCheats(Cheats& cheats, Container& scene);
// Copies the whole save, or loads a copied one.
void AddProgressCheats(Cheats& cheats, SaveService& saves, DatabaseService& database, SceneManagerService& scenes);
void AddDailyRewardsCheats(Cheats& cheats, DailyRewardsFeature& daily, WalletService& wallet);
void AddSecretsOfTheSeaCheats(Cheats& cheats, Container& scene);
void AddHubCheats(Cheats& cheats, Container& scene);  // once the village is open
void AddInventoryCheats(Cheats& cheats, Container& scene);
void AddFontCheats(Cheats& cheats, Container& scene);

}  // namespace mapwright
