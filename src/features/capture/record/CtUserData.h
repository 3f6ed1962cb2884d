#pragma once
#include <map>

#include "features/events/ForgottenRewards.h"
#include "features/events/PassTable.h"
#include "features/events/leaderboard/LeaderboardData.h"
#include "features/goals/GoalRecords.h"
#include "features/level_features/boosters/Booster.h"
#include "features/level_features/offline_income/OfflineIncomeService.h"
#include "services/core/ids/BuildingId.h"
#include "services/persistence/IncomeCount.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {

struct CtBotSaveData {
    std::string botId;  // the owner of its tiles
    std::string botName, difficulty;
    float currentTurnTime = 0;  // seconds until the next turn
    int turnCount = 0;

    void Fields(RecordFields& field);
};

struct CtBotData {
    std::string levelName;
    std::int64_t nextUpdateTime = 0;  // part of the format; nothing sets it
    std::vector<CtBotSaveData> botData;

    void Fields(RecordFields& field);
};

std::string CtBattlePassRewardId(PassCell cell);  // like "3_free"

struct CtBattlePassData {
    enum Column { Free, Premium };
    static constexpr int columns = 2;

    Amount progress = 0;  // coins earned in this run, including those already spent
    int stageIndex = -1;  // the highest one reached
    ForgottenRewards forgottenRewards;
    PassClaims collectedRewardIds;                        // saved as their ids
    std::map<int, Amount> targetStageProgressDictionary;  // targets that no longer follow the income, by stage

    void Fields(RecordFields& field);
};

struct CtSoftUpgradeMemberData {
    int softUpgradeId = 0;
    int currentStage = 0;  // how many are bought
    int freeCount = 0;     // how many of the next ones cost nothing

    void Fields(RecordFields& field);
};

struct CtSoftUpgradeData {
    std::string levelName;
    std::vector<CtSoftUpgradeMemberData> softUpgradesData;

    void Fields(RecordFields& field);
};

struct CtRoyalMachineData {
    int rewardIndex = 0;       // rolls in this run
    int listRewardIndex = -1;  // runs before this one; it chooses the list of rewards

    int GetListRewardIndex() const { return std::abs(listRewardIndex); }
    void Fields(RecordFields& field);
};

struct AdvisorAppointmentData {
    std::string LevelName;
    std::map<BuildingId, ResourceId> AdvisorDictionary;  // an empty id: nobody works there

    void Fields(RecordFields& field);
};

struct CtAnalyticsData {
    int currentEventNumber = 1;
    std::int64_t countCapturedEnemyHexes = 0, countCapturedHexes = 0, completedGoalsCount = 0, softUpgradesCount = 0;
    int leaderboardPlace = 0;
    int battlePassMaxStage = 0;      // the highest one reported, counted from 1
    int battlePassPremiumIndex = 0;  // 1: premium, 2: premium plus

    void Fields(RecordFields& field);
};

// The values outside of CtRunData that the end of a run changes, as they were before, so that the end can be undone.
struct CtRunEnd {
    MainLevelData levelData;
    std::map<ResourceId, Amount> currencies;

    void Fields(RecordFields& field);
};

// The data of one run of the event. Everything in here is reset when the next run begins, unless `BeginRun` keeps it.
struct CtRunData {
    bool hasSeenStartAnimation = false, hasClickedGoButton = false;
    bool hasPremium = false;
    std::int64_t offlineStartTime = 0;  // when its map was last played; 0: not yet
    std::int64_t offlineBonusTime = 0;
    OfflineBalance offlineBalance;
    Amount gpm = 0;
    IncomeCount incomeCount;
    int completeLevelAtStartEvent = 0;  // finished levels of the main game
    int completedLevelsCountAfterHubVersion = 0;
    CtBotData botData;
    CtBattlePassData battlePassData;
    LeaderboardData leaderboardData;
    LeaderBoardMemberData leaderBoardMemberData;
    CtGoalUserData goalUserData;
    CtSoftUpgradeData softUpgradeData;
    CtRoyalMachineData royalMachineData;
    AdvisorAppointmentData advisorAppointmentData;
    CtAnalyticsData ctAnalyticsData;
    std::optional<CtRunEnd> end;  // once it is over
};

// The record of the territory event, for both scenes. Its map, its wallet and the cards of its advisors are saved
// elsewhere.
struct CtUserData {
    CtRunData run;  // its fields are saved among the others
    bool hasSeenBattlePass = false, hasSeenLeaderboard = false;
    float speedBoosterTime = 0, incomeBoosterTime = 0;  // seconds
    std::string globalGpm = "{}";  // the running mean of the income, as its JSON text; saved as an object
    MainLevelData levelData;

    // Resets `run`, but keeps what earlier runs still owe the player, and continues to count runs.
    void BeginRun();
    void Fields(RecordFields& field);
};

}  // namespace mapwright
