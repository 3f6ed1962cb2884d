#pragma once
#include "debug/console/Cheats.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

class BoosterFeature;
class ConfigManager;
class DatabaseService;
class DragCamera;
class Files;
class IAdsManager;
class IGpmService;
class LeaderboardEvent;
class LevelRepository;
class LocalizationManager;
class Map;
class MapComposer;
class MapSectors;
class OpenHexCommand;
class Preferences;
class SaveService;
class SceneManagerService;
class WalletService;
class WorldSpaceUI;
struct LevelData;
struct PublisherSettings;
struct UiHierarchyProvider;

// What the testers' panels of both maps have in common. These add whole groups, as steps of either scene:

void AddRemoteConfigCheats(Cheats& cheats, ConfigManager& config, Preferences& preferences, const Files& files,
                           SceneManagerService& scenes, Scope& scene);
void AddCameraCheats(Cheats& cheats, DragCamera& camera, const MapSectors& sectors, WorldSpaceUI& worldSpace,
                     UiHierarchyProvider& interface);
void AddAdsCheats(Cheats& cheats, IAdsManager& ads);
// Each map has a ranking of its own.
void AddLeaderboardCheats(Cheats& cheats, LeaderboardEvent& leaderboard);

// Opens every closed hex of the unlocked sectors.
void OpenFreeHexes(Map& map, OpenHexCommand& open);

// These make single rows, for groups that differ between the maps:

struct CurrencyField {
    std::string label;
    ResourceId currency;
    Amount step;                   // of minus and plus
    std::string_view source = {};  // if set, the wallet raises a signal for each step; otherwise only the storage does
    Amount largest = std::numeric_limits<Amount>::max();  // the most that can be typed
};
Cheat CurrencyCheat(CurrencyField field, WalletService& wallet);

Cheat IncomeCheat(const IGpmService& income);
Cheat BoostSpeedCheat(BoosterFeature& boosters);
Cheat LanguageCheat(LocalizationManager& texts, const PublisherSettings& settings, SceneManagerService& scenes);
Cheat RestartCheat(MapComposer& map, SceneManagerService& scenes);
// Goes to the level of that name. If it is the level that is being played, it just continues.
Cheat LevelCheat(const std::vector<LevelData>& all, LevelRepository& levels, MapComposer& map,
                 SceneManagerService& scenes);
Cheat CopyProgressCheat(SaveService& saves, const DatabaseService& database);

}  // namespace mapwright
