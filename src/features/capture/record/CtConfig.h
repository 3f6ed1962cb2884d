#pragma once
#include <map>
#include <optional>

#include "features/events/leaderboard/LeaderboardConfig.h"
#include "features/level_features/investor/InvestorInfo.h"
#include "features/level_features/offline_income/OfflineIncomeLogic.h"
#include "features/rewards/inventory/InventoryItemUpgradeInfo.h"
#include "features/rewards/inventory/ResourceExchange.h"
#include "world/economy/LevelSectorInfo.h"
#include "world/levels/GoalInfo.h"
#include "world/levels/LevelChain.h"

namespace mapwright {

template <class Value>
using ByLevel = std::map<std::string, Value, std::less<>>;  // the levels of the event by name

// The weights by which a bot chooses whose land to capture.
struct CtBotGroupAttackConfig {
    int player = 0, bot = 0, neutral = 0;

    void Fields(RecordFields& field);
};

struct CtBotGroupUpgradeConfig {
    int neededTurnsToUpgradeCity = 0;  // 0: never while the player is away
    int buildingUpgradeCount = 0;      // in each turn

    void Fields(RecordFields& field);
};

// How bots of one difficulty play a level.
struct CtBotGroupConfig {
    int eventEnemyTurnStep = 0;  // seconds; the n-th turn takes about n times this. 0: no such turns
    int maxBuildingLevel = 0;
    int onlineEnemyTurnStep = 3600;   // seconds between turns in a visit, if their number per visit is limited
    int onlineCaptureTileLimit = 10;  // the most turns in one visit
    std::optional<CtBotGroupAttackConfig> attackConfig;
    std::optional<CtBotGroupUpgradeConfig> upgradeConfig;

    void Fields(RecordFields& field);
};

struct CtBotLevelConfig {
    std::map<std::string, CtBotGroupConfig, std::less<>> botGroups;  // by difficulty, like "easy"
    // The contestants of the level's leaderboard.
    decltype(LeaderboardConfig::enemyConfig) enemyConfig;
    decltype(LeaderboardConfig::enemyGroup) enemyGroup;

    void Fields(RecordFields& field);
};

struct CtBattlePassStageConfig {
    float gpmMultiplier = 1;  // how many minutes of income the stage asks for, under the new formula
    RewardData free, premium;

    void Fields(RecordFields& field);
};

struct CtBattlePassConfig {
    std::vector<CtBattlePassStageConfig> stages;
    int premiumPlusStages = 0;  // the most stages that premium plus adds
    int isNewProgressFormula = 0;
    ByLevel<std::vector<Amount>> levelStagesProgress;  // the base target of each stage

    bool IsNewProgressFormula() const { return isNewProgressFormula == 1; }
    void Fields(RecordFields& field);
};

struct RoyalMachineRewardsConfig {
    ResourceId id;
    int amount = 0;        // coins are counted in minutes of income
    std::string rollType;  // the name of the combination that the reels show

    void Fields(RecordFields& field);
};

struct RoyalMachineConfig {
    int rollCountX1 = 5, rollCountX3 = 15;                       // tokens for a roll
    std::vector<std::vector<RoyalMachineRewardsConfig>> config;  // a list for each run of the event, paid in order

    // True if the player has enough tokens to roll.
    bool IsRoyalMachineMarkerVisible(Amount tokens) const { return tokens >= rollCountX1; }
    void Fields(RecordFields& field);
};

struct CtShopConfig {
    std::string freePackId;  // the id of the offer, and of the resource that counts the packs left
    int dailyFreePackCount = 0;
    std::int64_t freePackInterval = 0;  // seconds in which only the first pack needs no ad

    bool IsFreePack(std::string_view packId) const { return packId == freePackId; }
    ResourceId FreePack() const { return IdToGuidConverter::GetGuid(freePackId); }
    void Fields(RecordFields& field);
};

struct AdvisorUpgradesInfo {
    std::vector<InventoryItemUpgradeInfo> advisors;
    CardRates advisorRarityToToken;  // for cards of an advisor at the top level
    ResourceExchange advisorExchangeInfo;

    void Fields(RecordFields& field);
};

// The tuned settings of the territory event: the document `captureTerritoriesConfigJson`.
struct CtConfig {
    bool isOnlineBotCaptureLimitEnabled = false;
    int isBuildingAdvisorEnabled = 0;
    ByLevel<CtBotLevelConfig> botConfig;
    LeaderboardConfigSettings leaderboardConfig;  // without contestants
    CtBattlePassConfig battlePassConfig;
    LevelChain levelChain;
    InvestorInfo investorConfig;
    RoyalMachineConfig royalMachineConfig;
    CtShopConfig shopConfig;
    OfflineIncomeConfig offlineIncomeConfig;
    CtLevelGoalInfoMap goalConfig;
    Json softUpgradesConfig;  // lists by level, for `SoftUpgradeCatalogue`; levels missing here have a file
    CtLevelSectorInfo levelSectorInfoConfig;
    AdvisorUpgradesInfo advisorUpgradesInfo;

    // Returns the level's rivals, or another level's if the document lacks them.
    const CtBotLevelConfig& RivalsOf(std::string_view levelName) const;
    LeaderboardConfigSettings LeaderboardOf(std::string_view levelName) const;
    bool IsBuildingAdvisorEnabled() const { return isBuildingAdvisorEnabled == 1; }
    void Sift(const Sieve& sieve);
    bool IsUsable() const;  // whether the event can be played with it
    void Fields(RecordFields& field);
};

}  // namespace mapwright
