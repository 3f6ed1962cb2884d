#pragma once
#include "Replaced.h"
#include "engine/data/Json.h"

namespace mapwright {

// One player's game as each release would have saved it. Each piece is in the preferences or in the store of the
// releases that know `since` to `until` migration steps. Pieces of the same name make up one document.
struct SavedPiece {
    int since, until;
    std::string_view name, text;
};

inline constexpr int today = 1000;

inline constexpr std::string_view land = R"({
    "openTiles": [{"q": 0, "r": 0}, {"q": 1, "r": -1}, {"q": 2, "r": -2}, {"q": 1, "r": 1}, {"q": 0, "r": 3}],
    "connections": [{"from": {"q": 2, "r": -2}, "to": {"q": 0, "r": 0}}], "rocketCurrentTask": 0,
    "quests": [{"hex": {"q": -3, "r": 1}, "activatedOnce": true, "isActive": false}], "mapChestPlayData": []})";
inline constexpr std::string_view buildings = R"({"buildings": [
    {"position": {"q": 2, "r": -2}, "level": 2, "storages": []},
    {"position": {"q": 1, "r": 1}, "storages": [{"resourceType": "resource_flour", "amount": 3}]}]})";
inline constexpr std::string_view buildingsWithSources = R"({"buildings": [
    {"position": {"q": 2, "r": -2}, "level": 2, "storages": []},
    {"position": {"q": 1, "r": 1}, "storages": [
        {"resourceType": "resource_flour", "sourceResource": [{"sourceBuildingId": 0, "amount": 3}]}]}]})";
inline constexpr std::string_view members = R"({"members": [
    {"id": "0ab1c", "name": "Ada", "difficulty_type": "easy", "collectedCoins": 900, "completedLevels": 1},
    {"id": "LeaderboardPlayerId", "collectedCoins": 777, "completedLevels": 1}],
    "nextPointUpdateTime": BEGIN, "nextMilestoneEndTime": END})";
inline constexpr std::string_view passOfToday = R"({"currentId": "Coin", "analyticsData": {"battlePassNumber": 3},
    "stateData": {"stateId": "Active", "stateDataJson":
        "{\"progress\":44,\"isSilverLaneBought\":true,\"isStartEventSent\":true,\"isStartButtonClicked\":true}"}})";

inline constexpr SavedPiece savedPreferences[] = {
    {0, today, "HapticKey", "0"},
    {0, today, "MusicKey", "0"},
    {0, today, "UserProfile", R"({"name": "Olena", "avatarId": 2})"},

    {0, 11, "PlayerState", land},
    {0, 11, "PlayerState", buildings},
    {1, 11, "PlayerState", R"({"lastUnlockedSector": 2, "completedQuestsAmount": 1})"},
    {0, 6, "PlayerState", R"({"moneyAmount": 123456, "keysAmount": 78, "starAmount": 90, "skipTicketAmount": 5})"},
    {7, 8, "PlayerState", R"({"wallet": {
        "d515d5d33b3cf4192bafb7607333bae9": 123456, "04f06a15e4c6d4979b5ee02b1c0a8480": 78,
        "73f98922e77293945a4e8304f67a532f": 90, "d027c99b67954495db9cdccc0f86bb9a": 5}})"},
    {9, 11, "PlayerState", R"({"wallet": {"d515d5d33b3cf4192bafb7607333bae9": 1}})"},
    {0, 7, "PlayerState", R"({"levelGuid": "31313131313131313131313131313131"})"},
    {8, 11, "PlayerState", R"({"currentLevelName": "Level 31"})"},

    {0, 11, "CurrentLevelIndex", "1"},
    {0, 11, "CurrentLevelNotCycledIndex", "1"},
    {0, 7, "levelData", R"({"currentLevelGuid": "31313131313131313131313131313131", "completeLevels": ["01010101"]})"},
    {8, 8, "levelData", R"({"currentLevelName": "Level 31", "completeLevels": ["Level 1"]})"},
    {9, 11, "levelsData", R"({"currentLevelName": "Level 31", "completeLevels": ["Level 1"]})"},

    {0, 3, "Goals", R"({"completedGoalsCount": 2, "data": [{"itemIndex": 2, "progressValue": 7}]})"},
    {4, 4, "Goals", R"({"completedIds": [1, 4], "data": [{"id": 5, "progressValue": 7}]})"},
    {5, 11, "Goals", R"({"completedIds": [1, 4], "activeGoals": [{"id": 5, "progressValue": 7}]})"},
    {8, 11, "Goals", R"({"currentLevelName": "Level 31"})"},

    {0, 0, "LevelUpgrades", R"({"boughtItemsGuids": ["d6a1", "77b0"]})"},
    {1, 11, "LevelUpgrades", R"({"boughtItemsGuids": [2, 5]})"},
    {8, 11, "LevelUpgrades", R"({"currentLevelName": "Level 31"})"},
    {0, 11, "LevelSectorData", R"({"sectorData": {"2": 150}})"},
    {0, 11, "LevelBuildingUpgradeCount", "4"},
    {0, 11, "MapEnemies", R"({"damagedBuildings": [{"Key": {"q": 2, "r": -2, "s": 0}, "Value": 1}]})"},
    {8, 11, "MapEnemies", R"({"currentLevelName": "Level 31"})"},
    {0, 8, "MapPorts", R"({"currentLevelName": "Level 31", "ports": []})"},

    {0, 11, "Inventory",
     R"({"items": [{"guid": "item_saw", "level": 3}], "card": [{"guid": "item_saw", "amount": 7}]})"},
    {0, 11, "SpeedBoosterTime", "5000.5"},
    {0, 11, "LockGuide", "1"},
    {0, 11, "portGuide", "1"},
    {0, 5, "OfflineEarning", R"("BEGIN")"},
    {6, 13, "OfflineStartTime", R"("BEGIN")"},
    {0, 13, "OfflineClock", R"({"midnight_alarm": END})"},

    {0, 8, "leaderboardData", R"({"isInActivePhase": true, "startTime": BEGIN, "endTime": END})"},
    {0, 11, "leaderboardData", R"({"leaderBoardId": 6, "settingId": 0, "hasClickedGoButton": true})"},
    {0, 11, "leaderBoardMembersData", members},
    {0, 13, "BattlePassData", passOfToday},
    {0, 8, "BattlePassData", R"({"stateData": {"stateId": "Active", "startTime": BEGIN, "endTime": END, "stateDataJson":
        "{\"progress\":44,\"isSilverLaneBought\":true,\"isStartEventSent\":true,\"isStartButtonClicked\":true}"}})"},
    {0, 13, "BattlePassData", R"({"forgottenRewardsData": {"rewards": [
        {"id": "d515d5d33b3cf4192bafb7607333bae9", "amount": 500}]}})"},

    {0, 12, "IsStarPacket", "1"},
    {0, 12, "IsNoADS", "1"},
    {0, 12, "TotalOpenSectorKey", "60"},
    {0, 12, "LevelNumber", "2"},
    {0, 12, "MinutesInGame", "99"},
    {0, 12, "PreviousClockOffer", R"("item_saw")"},
};

inline constexpr SavedPiece savedRecords[] = {
    {9, today, "walletUserData", R"({"wallet": [
        {"guid": "d515d5d33b3cf4192bafb7607333bae9", "value": 123456},
        {"guid": "04f06a15e4c6d4979b5ee02b1c0a8480", "value": 78},
        {"guid": "73f98922e77293945a4e8304f67a532f", "value": 90},
        {"guid": "d027c99b67954495db9cdccc0f86bb9a", "value": 5}]})"},
    {9, 11, "gameEvent", R"({"data": {"Leaderboard": {"isStarted": true, "startTime": BEGIN, "endTime": END},
                                      "BP": {"isStarted": true, "startTime": BEGIN, "endTime": END}}})"},
    {12, today, "gameEvent", R"({"data": [
        {"Key": "Leaderboard", "Value": {"isStarted": true, "startTime": BEGIN, "endTime": END}},
        {"Key": "BP", "Value": {"isStarted": true, "startTime": BEGIN, "endTime": END}}]})"},
    {9, today, "mapPortUserData", R"({"currentLevelName": "Level 31"})"},

    {12, today, "playStateData", land},
    {12, today, "playStateData",
     R"({"currentLevelName": "Level 31", "lastUnlockedSector": 2, "completedQuestsAmount": 1})"},
    {12, 15, "playStateData", buildings},
    {16, today, "playStateData", buildingsWithSources},
    {12, today, "mainLevelData", R"({"completeLevels": ["Level 1"], "currentLevelName": "Level 31",
        "currentCycledIndex": 1, "currentNotCycledIndex": 1, "levelCycleCount": 0})"},
    {12, today, "goalsUserData", R"({"completedIds": [1, 4], "currentLevelName": "Level 31", "activeGoals": [
        {"Key": 5, "Value": "{\"strategiesData\":[{\"progressValue\":7,\"id\":\"SpendNCrystals\"}]}"}]})"},
    {12, today, "levelUpgradesData", R"({"currentLevelName": "Level 31", "boughtItemsGuids": [2, 5]})"},
    {12, today, "levelSectorData", R"({"sectorData": {"2": 150}})"},
    {12, today, "levelBuildingData", R"({"levelBuildingUpgradeCount": 4})"},
    {12, today, "mapEnemiesData", R"({"currentLevelName": "Level 31",
        "damagedBuildings": [{"Key": {"q": 2, "r": -2, "s": 0}, "Value": 1}]})"},

    {12, today, "inventoryUserData",
     R"({"items": [{"guid": "item_saw", "level": 3}], "card": [{"guid": "item_saw", "amount": 7}]})"},
    {12, today, "boostersData", R"({"speedBoosterTime": 5000.5})"},
    {12, today, "guidesUserData", R"({"CompletedGuides": ["OpenLockGuide", "PortGuide"]})"},
    {14, 15, "offlineStartTime", "BEGIN"},
    {16, today, "offlineStartTime", R"({"offlineStartTime": BEGIN})"},
    {14, today, "offlineStartClock", R"({"savedAlarmClocks": [{"Key": "midnight_alarm", "Value": END}]})"},

    {15, today, "CT", R"({"completeLevelAtStartEvent": 1})"},
    {12, today, "leaderboardData", R"({"leaderBoardId": 6, "settingId": 0, "hasClickedGoButton": true})"},
    {12, today, "leaderBoardMembersData", members},
    {14, today, "battlePass", passOfToday},
    {14, today, "battlePass", R"({"forgottenRewardsData": {"rewards": [
        {"Guid": "d515d5d33b3cf4192bafb7607333bae9", "Amount": 500}]}})"},

    {13, today, "gameStateData", R"({"isStarterPackBought": true, "isNoAds": true, "totalOpenSector": 60,
        "continentNumber": 2, "minutesInGame": 99, "previousClockOffer": "item_saw"})"},
    {13, 16, "gameStateData", R"({"closedRateUsCount": 2})"},
    {17, today, "gameStateNotes", R"({"closedRateUsCount": 2})"},
    {17, 17, "dailyRewardsData",
     R"({"dailyQuestsData": {"dayTime": 4, "packBefore": {"dayTime": 3}, "pointsBefore": 20}})"},
    {18, today, "dailyRewardsData",
     R"({"dailyQuestsData": {"dayTime": 4, "packsBefore": [{"dayTime": 3, "points": 20}]}})"},
};

// Returns what the release with `version` migration steps has saved. BEGIN and END stand for the times of whatever is
// under way.
inline Json DocumentsOf(std::span<const SavedPiece> pieces, int version, std::int64_t begin, std::int64_t end) {
    auto documents = Json::Object();
    for (auto& piece : pieces) {
        if (version < piece.since || version > piece.until) continue;
        std::string text(piece.text);
        for (auto [word, time] : {std::pair{"BEGIN", begin}, std::pair{"END", end}})
            while (text.find(word) != text.npos) text = Replaced(text, word, std::to_string(time));
        auto value = *Json::Parse(text);
        auto* document = documents.Find(piece.name);
        if (!document) document = &documents.Set(piece.name, value.IsObject() ? Json::Object() : value);
        for (auto& [member, part] : value.GetMembers()) document->Set(member, part);
    }
    return documents;
}

}  // namespace mapwright
