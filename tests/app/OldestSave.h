#pragma once
#include <string_view>

namespace mapwright {

// A save of the very first release, with everything that it and later releases ever kept in the preferences. Objects
// are saved as texts.
inline constexpr std::string_view oldestPreferences = R"({
    "PlayerState": {
        "currentLevelName": "Level 31", "moneyAmount": 123456, "keysAmount": 78, "starAmount": 90, "skipTicketAmount": 5,
        "openTiles": [{"q": 0, "r": 0}, {"q": 1, "r": -1}, {"q": 2, "r": -2}, {"q": 1, "r": 1}, {"q": 0, "r": 3}],
        "connections": [{"from": {"q": 2, "r": -2}, "to": {"q": 0, "r": 0}}],
        "buildings": [{"position": {"q": 2, "r": -2}, "level": 2, "storages": []},
                      {"position": {"q": 1, "r": 1}, "storages": [{"resourceType": "resource_flour", "amount": 3}]}],
        "lastUnlockedSector": 2, "rocketCurrentTask": 0,
        "quests": [{"hex": {"q": -3, "r": 1}, "activatedOnce": true, "isActive": false}],
        "mapChestPlayData": []
    },
    "levelData": {"completeLevels": ["00000000000000000000000000000000"]},
    "CurrentLevelIndex": 1, "CurrentLevelNotCycledIndex": 1, "LevelCycledCount": 0, "LevelNumber": 2,
    "Goals": {"completedGoalsCount": 2, "isChestOpened": false, "data": [
        {"itemIndex": 2, "progressValue": 7, "activeTime": 60}, {"itemIndex": 998}]},
    "LevelUpgrades": {"boughtItemsGuids": ["d6a1", "77b0"]},
    "LevelSectorData": {"sectorData": {"2": 150}},
    "LevelBuildingUpgradeCount": 4,
    "MapEnemies": {"currentRewardIndex": 1, "givenRewards": [1, 2],
                   "damagedBuildings": [{"Key": {"q": 0, "r": 0, "s": 0}, "Value": 1}]},
    "MapPorts": {"ports": []},
    "Inventory": {"items": [{"guid": "item_saw", "level": 3}], "card": [{"guid": "item_saw", "amount": 7}]},
    "SpeedBoosterTime": 120.5, "IncomeBoosterTime": 0.0,
    "OfflineEarning": "1700000000",
    "OfflineClock": {"midnight_alarm": 1700000000, "DailyRewardsService/DailyQuestsAlarmClockKey": 4102444800,
                     "DailyRewardsService/WeeklyQuestsAlarmClockKey": 4102444800},
    "leaderboardData": {"leaderBoardId": 2, "isInActivePhase": true, "startTime": 1700000000, "endTime": 1700259200},
    "leaderBoardMembersData": {"members": [{"id": "LeaderboardPlayerId", "collectedCoins": 5}]},
    "BattlePassData": {
        "currentId": "Coin", "stateData": {"stateId": "Active", "startTime": 1700000000, "endTime": 1700604800},
        "forgottenRewardsData": {"rewards": [{"id": "d515d5d33b3cf4192bafb7607333bae9", "amount": 500}]}},
    "LockGuide": 1, "portGuide": 1, "GoalsGuide": 1, "MainGuide": 1, "InventoryGuide": 1, "LostTreasuresGuide": 0,
    "IsStarPacket": 1, "IsNoADS": 1, "TotalOpenSectorKey": 6, "GPM": 250, "GLOBAL_GPM": "{}", "MinutesInGame": 99,
    "PreviousClockOffer": "item_saw", "IsAdsDisableOnStarted": 0
})";

// What later releases put into the store, each record in its first form.
inline constexpr std::string_view oldestRecords = R"({
    "lostTreasuresData": {
        "isStartButtonPressed": true,
        "goalsData": {"completedIds": [1], "activeGoals": [
            {"id": 2, "progressValue": 3, "goalCustomData": {"id": "old", "currentStage": 1}}]},
        "offersData": {"purchasedOffers": {"offer_pickaxes": 2}},
        "milestoneData": {"spendPickaxeCount": 40, "claimedMilestonesIndex": [0, 1]},
        "excavationPassProgress": {"stageIndex": 1, "claimedRewardsDictionary": {
            "2": {"Guid": "d515d5d33b3cf4192bafb7607333bae9", "Amount": 10}, "none": {}}},
        "forgottenRewardsData": {"rewards": []}
    },
    "CT": {
        "hasClickedGoButton": true,
        "goalUserData": {"activeGoals": [
            {"Key": 5, "Value": "{\"strategiesData\":[{\"id\":\"WatchRewardNTimes\",\"progressValue\":5}]}"}]},
        "advisorAppointmentData": {"CityAdvisorDictionary": [
            {"Key": {"q": 1, "r": -2, "s": 1}, "Value": "advisor_finn"}, {"Key": {"q": 3, "r": 0, "s": -3}, "Value": ""}]}
    },
    "CTMap": {"fileName": "CT Level 1", "buildings": [
        {"position": {"q": 0, "r": 0}, "storages": [{"resourceType": "resource_wheat", "amount": 0}], "level": 1}]},
    "dailyRewardsData": {"dailyQuestsData": {"dayTime": 3}, "weeklyQuestsData": {"dayTime": 3}},
    "railroadUserData": {"currentLevelName": "Level 31", "data": [
        {"Key": {"q": 1, "r": 1, "s": -2}, "Value": {"toSend": {"resource_wheat": 4}, "inQueue": {"resource_flour": 0}}}]}
})";

}  // namespace mapwright
