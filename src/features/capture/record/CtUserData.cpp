#include "features/capture/record/CtUserData.h"

namespace mapwright {
namespace {

// Written under the names that the record has for the parts of the balance.
void BalanceFields(RecordFields& field, OfflineBalance& balance) {
    field("offlineCoins", balance.coins, notNegative);
    field("offlineStars", balance.stars, notNegative);
    field("offlineSeconds", balance.seconds, notNegative);
    field("offlinePaidStartTime", balance.paidStartTime, notNegative);
    field("offlinePaidSeconds", balance.paidSeconds, notNegative);
}

void TextAsTree(RecordFields& field, std::string_view name, std::string& text) {
    Json tree = field.Reading() ? Json::Object() : Json::Parse(text).value_or(Json::Object());
    field(name, tree);
    if (field.Reading()) text = tree.Write();
}

}  // namespace

void CtBotSaveData::Fields(RecordFields& field) {
    field("botId", botId);
    field("botName", botName);
    field("difficulty", difficulty);
    field("currentTurnTime", currentTurnTime, countable);
    field("turnCount", turnCount, countable);
}

void CtBotData::Fields(RecordFields& field) {
    field("levelName", levelName);
    field("nextUpdateTime", nextUpdateTime);
    field("botData", botData);
}

std::string CtBattlePassRewardId(PassCell cell) {
    return fmt::format("{}_{}", cell.stage, cell.column == CtBattlePassData::Premium ? "premium" : "free");
}

void CtBattlePassData::Reset() { *this = {.forgottenRewards = std::move(forgottenRewards)}; }

void CtBattlePassData::Fields(RecordFields& field) {
    field("progress", progress, notNegative);
    field("stageIndex", stageIndex, Limits{-1, PassClaims::mostStages - 1});
    field("forgottenRewards", forgottenRewards);
    ClaimsField(field, "collectedRewardIds", collectedRewardIds, columns, CtBattlePassRewardId);
    field("targetStageProgressDictionary", targetStageProgressDictionary);
}

void CtSoftUpgradeMemberData::Fields(RecordFields& field) {
    field("softUpgradeId", softUpgradeId);
    field("currentStage", currentStage, countable);
    field("freeCount", freeCount, countable);
}

void CtSoftUpgradeData::Fields(RecordFields& field) {
    field("levelName", levelName);
    field("softUpgradesData", softUpgradesData);
}

void CtRoyalMachineData::Fields(RecordFields& field) {
    field("rewardIndex", rewardIndex, countable);
    field("listRewardIndex", listRewardIndex, Limits{-1, countable.most});
}

void AdvisorAppointmentData::Fields(RecordFields& field) {
    field("LevelName", LevelName);
    field("AdvisorDictionary", AdvisorDictionary);
}

void CtAnalyticsData::Reset() { *this = {.currentEventNumber = currentEventNumber}; }

void CtAnalyticsData::Fields(RecordFields& field) {
    field("currentEventNumber", currentEventNumber, countable);
    field("countCapturedEnemyHexes", countCapturedEnemyHexes, countable);
    field("countCapturedHexes", countCapturedHexes, countable);
    field("completedGoalsCount", completedGoalsCount, countable);
    field("softUpgradesCount", softUpgradesCount, countable);
    field("leaderboardPlace", leaderboardPlace, countable);
    field("battlePassMaxStage", battlePassMaxStage, countable);
    field("battlePassPremiumIndex", battlePassPremiumIndex, Limits{0, 2});
}

void CtUserData::Fields(RecordFields& field) {
    field("hasSeenBattlePass", hasSeenBattlePass);
    field("hasSeenLeaderboard", hasSeenLeaderboard);
    field("hasSeenStartAnimation", hasSeenStartAnimation);
    field("hasClickedGoButton", hasClickedGoButton);
    field("hasPremium", hasPremium);
    field("offlineStartTime", offlineStartTime, notNegative);
    field("offlineBonusTime", offlineBonusTime, countable);
    BalanceFields(field, offlineBalance);
    field("speedBoosterTime", speedBoosterTime, boosterSeconds);
    field("incomeBoosterTime", incomeBoosterTime, boosterSeconds);
    field("gpm", gpm, notNegative);
    field("completeLevelAtStartEvent", completeLevelAtStartEvent, countable);
    field("completedLevelsCountAfterHubVersion", completedLevelsCountAfterHubVersion, countable);
    field("botData", botData);
    field("battlePassData", battlePassData);
    TextAsTree(field, "globalGpm", globalGpm);
    field("leaderboardData", leaderboardData);
    field("leaderBoardMemberData", leaderBoardMemberData);
    field("levelData", levelData);
    field("goalUserData", goalUserData);
    field("softUpgradeData", softUpgradeData);
    field("royalMachineData", royalMachineData);
    field("advisorAppointmentData", advisorAppointmentData);
    field("ctAnalyticsData", ctAnalyticsData);
}

}  // namespace mapwright
