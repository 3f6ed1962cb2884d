#include "features/capture/record/CtUserData.h"

namespace mapwright {
namespace {

// The record has its own names for the parts of the balance.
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

// A building whose advisor has left is saved with null.
void AdvisorAppointmentData::Fields(RecordFields& field) {
    field("LevelName", LevelName);
    std::map<BuildingId, std::optional<ResourceId>> posts;
    for (auto& [place, advisor] : AdvisorDictionary)
        posts.emplace(place, advisor.Empty() ? std::nullopt : std::optional(advisor));
    field("AdvisorDictionary", posts);
    if (!field.Reading()) return;
    AdvisorDictionary.clear();
    for (auto& [place, advisor] : posts) AdvisorDictionary.emplace(place, advisor.value_or(ResourceId()));
}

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

void CtRunEnd::Fields(RecordFields& field) {
    field("levelData", levelData);
    field("currencies", currencies);
}

void CtUserData::BeginRun() {
    auto last = std::move(run);
    run = {};
    run.battlePassData.forgottenRewards = std::move(last.battlePassData.forgottenRewards);
    run.leaderboardData.rewardData = last.leaderboardData.rewardData;
    if (auto& result = run.leaderboardData.rewardData) result->id = 0;  // ids start afresh with each run
    run.royalMachineData.listRewardIndex = last.royalMachineData.listRewardIndex + 1;
    run.ctAnalyticsData.currentEventNumber = last.ctAnalyticsData.currentEventNumber;
}

void CtUserData::Fields(RecordFields& field) {
    field("hasSeenBattlePass", hasSeenBattlePass);
    field("hasSeenLeaderboard", hasSeenLeaderboard);
    field("hasSeenStartAnimation", run.hasSeenStartAnimation);
    field("hasClickedGoButton", run.hasClickedGoButton);
    field("hasPremium", run.hasPremium);
    field("offlineStartTime", run.offlineStartTime, notNegative);
    field("offlineBonusTime", run.offlineBonusTime, countable);
    BalanceFields(field, run.offlineBalance);
    field("speedBoosterTime", speedBoosterTime, boosterSeconds);
    field("incomeBoosterTime", incomeBoosterTime, boosterSeconds);
    field("gpm", run.gpm, notNegative);
    field("incomeCount", run.incomeCount);
    field("completeLevelAtStartEvent", run.completeLevelAtStartEvent, countable);
    field("completedLevelsCountAfterHubVersion", run.completedLevelsCountAfterHubVersion, countable);
    field("botData", run.botData);
    field("battlePassData", run.battlePassData);
    TextAsTree(field, "globalGpm", globalGpm);
    field("leaderboardData", run.leaderboardData);
    field("leaderBoardMemberData", run.leaderBoardMemberData);
    field("levelData", levelData);
    field("goalUserData", run.goalUserData);
    field("softUpgradeData", run.softUpgradeData);
    field("royalMachineData", run.royalMachineData);
    field("advisorAppointmentData", run.advisorAppointmentData);
    field("ctAnalyticsData", run.ctAnalyticsData);
    field("runEnd", run.end);
}

}  // namespace mapwright
