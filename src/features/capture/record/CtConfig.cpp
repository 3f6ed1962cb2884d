#include "features/capture/record/CtConfig.h"

#include "features/events/ForgottenRewards.h"
#include "features/events/PassTable.h"
#include "services/core/resources/KnownResources.h"
#include "services/wrapper/Sieve.h"

namespace mapwright {
namespace {

bool HasBelievableTargets(const ByLevel<std::vector<Amount>>::value_type& level) {
    return !level.second.empty() && std::ranges::all_of(level.second, [](Amount target) { return target >= 0; });
}

bool HasReward(const CtBattlePassStageConfig& stage) {
    return IsBelievableReward(stage.free) || IsBelievableReward(stage.premium);
}

// Whether rivals of every difficulty can play.
bool HasRivals(const CtBotLevelConfig& level) {
    return std::ranges::all_of(level.enemyGroup, [&](auto& group) { return level.botGroups.contains(group.first); }) &&
           std::ranges::all_of(level.botGroups,
                               [](auto& group) { return group.second.attackConfig && group.second.upgradeConfig; });
}

}  // namespace

void CtBotGroupAttackConfig::Fields(RecordFields& field) {
    field("player", player, countable);
    field("bot", bot, countable);
    field("neutral", neutral, countable);
}

void CtBotGroupUpgradeConfig::Fields(RecordFields& field) {
    field("neededTurnsToUpgradeCity", neededTurnsToUpgradeCity, countable);
    field("buildingUpgradeCount", buildingUpgradeCount, countable);
}

void CtBotGroupConfig::Fields(RecordFields& field) {
    field("eventEnemyTurnStep", eventEnemyTurnStep, countable);
    field("maxBuildingLevel", maxBuildingLevel, countable);
    field("onlineEnemyTurnStep", onlineEnemyTurnStep, countable);
    field("onlineCaptureTileLimit", onlineCaptureTileLimit, countable);
    field("attackConfig", attackConfig);
    field("upgradeConfig", upgradeConfig);
}

void CtBotLevelConfig::Fields(RecordFields& field) {
    field("botGroups", botGroups, MapForm::Object);
    field("enemyConfig", enemyConfig, MapForm::Object);
    field("enemyGroup", enemyGroup, MapForm::Object);
}

void CtBattlePassStageConfig::Fields(RecordFields& field) {
    field("gpmMultiplier", gpmMultiplier);
    field("free", free);
    field("premium", premium);
}

void CtBattlePassConfig::Fields(RecordFields& field) {
    field("stages", stages);
    field("premiumPlusStages", premiumPlusStages, countable);
    field("isNewProgressFormula", isNewProgressFormula);
    field("levelStagesProgress", levelStagesProgress, MapForm::Object);
}

void RoyalMachineRewardsConfig::Fields(RecordFields& field) {
    field("id", id);
    field("amount", amount, countable);
    field("rollType", rollType);
}

void RoyalMachineConfig::Fields(RecordFields& field) {
    field("rollCountX1", rollCountX1, countable);
    field("rollCountX3", rollCountX3, countable);
    field("config", config);
}

void CtShopConfig::Fields(RecordFields& field) {
    field("freePackId", freePackId);
    field("dailyFreePackCount", dailyFreePackCount, countable);
    field("freePackInterval", freePackInterval, countable);
}

void AdvisorUpgradesInfo::Fields(RecordFields& field) {
    field("advisors", advisors);
    field("advisorRarityToToken", advisorRarityToToken);
    field("advisorExchangeInfo", advisorExchangeInfo);
}

void CtConfig::Fields(RecordFields& field) {
    field("isOnlineBotCaptureLimitEnabled", isOnlineBotCaptureLimitEnabled);
    field("isBuildingAdvisorEnabled", isBuildingAdvisorEnabled);
    field("botConfig", botConfig, MapForm::Object);
    field("levelChain", levelChain);
    field("leaderboardConfig", leaderboardConfig);
    field("battlePassConfig", battlePassConfig);
    field("investorConfig", investorConfig);
    field("royalMachineConfig", royalMachineConfig);
    field("shopConfig", shopConfig);
    field("offlineIncomeConfig", offlineIncomeConfig);
    field("goalConfig", goalConfig);
    field("softUpgradesConfig", softUpgradesConfig);
    field("levelSectorInfoConfig", levelSectorInfoConfig, MapForm::Object);
    field("advisorUpgradesInfo", advisorUpgradesInfo);
}

const CtBotLevelConfig& CtConfig::RivalsOf(std::string_view levelName) const {
    const auto level = botConfig.find(levelName);
    return level == botConfig.end() ? botConfig.begin()->second : level->second;
}

LeaderboardConfigSettings CtConfig::LeaderboardOf(std::string_view levelName) const {
    auto leaderboard = leaderboardConfig;
    auto& rivals = RivalsOf(levelName);
    leaderboard.settings.front().enemyConfig = rivals.enemyConfig;
    leaderboard.settings.front().enemyGroup = rivals.enemyGroup;
    return leaderboard;
}

void CtConfig::Sift(const Sieve& sieve) {
    leaderboardConfig.Sift(sieve);
    sieve.Keep("botConfig", botConfig, [this](auto& level) {
        return HasRivals(level.second) && !leaderboardConfig.settings.empty() && LeaderboardOf(level.first).IsUsable();
    });
    for (auto& stage : battlePassConfig.stages)  // claims are saved by index, so no stage may be removed
        for (auto* reward : {&stage.free, &stage.premium})
            sieve.Clear("battlePassConfig.stages", *reward, IsBelievableReward);
    sieve.Keep("advisorUpgradesInfo.advisors", advisorUpgradesInfo.advisors,
               [](auto& table) { return FindKnownResource(table.id); });
}

bool CtConfig::IsUsable() const {
    auto& stages = battlePassConfig.stages;
    const auto isKnown = [this](auto& entry) { return botConfig.contains(entry.levelName); };
    return std::ranges::any_of(levelChain.data, isKnown) && std::ranges::any_of(stages, HasReward) &&
           stages.size() <= PassClaims::mostStages && !battlePassConfig.levelStagesProgress.empty() &&
           std::ranges::all_of(battlePassConfig.levelStagesProgress, HasBelievableTargets) &&
           !advisorUpgradesInfo.advisorRarityToToken.rates.empty();  // or surplus cards would be lost
}

}  // namespace mapwright
