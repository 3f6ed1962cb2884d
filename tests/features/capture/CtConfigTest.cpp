#include <gtest/gtest.h>

#include "BuiltInConfig.h"
#include "Replaced.h"
#include "app/CaptureWithoutWindow.h"
#include "engine/base/Log.h"
#include "engine/data/TemporaryFolder.h"
#include "features/capture/goals/CtGoalService.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtUserData.h"

namespace mapwright {
namespace {

// The log would warn of anything misspelt, and so fail the test.
TEST(CtConfig, ShippedDocumentsAreWholeAndWithoutMistakes) {
    const Files files;
    for (auto& shipped : {BuiltInConfig(files), KwoWrapperGameConfig::Load(files)}) {
        CtConfigProvider provider(shipped, files);
        provider.Initialize();
        auto& config = provider.Config();
        for (auto& [level, targets] : config.battlePassConfig.levelStagesProgress)
            EXPECT_EQ(targets.size(), config.battlePassConfig.stages.size()) << level;
        for (auto& advisor : config.advisorUpgradesInfo.advisors)
            EXPECT_EQ(advisor.MaxLevel(), 30) << advisor.id.Text();
        for (auto& entry : config.levelChain.data) {
            EXPECT_TRUE(config.LeaderboardOf(entry.levelName).IsUsable());
            EXPECT_TRUE(config.botConfig.contains(entry.levelName));
        }
    }
}

TEST(CtConfig, EachLevelHasGoalsUntilADocumentNamesIt) {
    for (auto& data : GameSettings::Load(Files()).levels.ctLevels) {
        TemporaryFolder folder;
        CaptureWithoutWindow level(data.name, Files(folder.Path()), 0);
        EXPECT_EQ(level.Get<CtGoalService>().Chain().CurrentGoals().size(), 4u) << data.name;
    }
}

TEST(CtConfig, KeysAreReadInAnyCaseAndMissingOnesKeepTheirDefaults) {
    const auto config = ReadJson<CtConfig>(
        R"({"isBuildingAdvisorEnabled": "2", "botconfig": {"CT Level 1": {"botGroups": {"easy": {
            "eventEnemyTurnStep": "45", "attackconfig": {"Player": 10}}}}}})");
    const auto& group = config.botConfig.at("CT Level 1").botGroups.at("easy");
    EXPECT_EQ(group.eventEnemyTurnStep, 45);
    EXPECT_EQ(group.onlineEnemyTurnStep, 3600);
    EXPECT_EQ(group.onlineCaptureTileLimit, 10);
    EXPECT_EQ(group.attackConfig->player, 10);
    EXPECT_FALSE(group.upgradeConfig);
    EXPECT_FALSE(config.IsBuildingAdvisorEnabled());  // only 1 is on
}

TEST(CtConfigProvider, ADocumentOfNoUseGivesWayToTheShippedOne) {
    const Files files;
    KwoWrapperGameConfig game;
    const auto shipped = BuiltInConfig(files).captureTerritoriesConfigJson;
    for (auto& text :
         {std::string(), std::string("{"), std::string("{}"),
          Replaced(shipped, R"("levelStagesProgress")", R"("steps")"),
          Replaced(shipped, R"("levelStagesProgress": {)", R"("levelStagesProgress": {"CT Level 7": [], )"),
          Replaced(shipped, R"("rewards": [[)", R"("prizes": [[)"),
          Replaced(shipped, "advisorRarityToToken", "rarityToToken"),
          Replaced(shipped, R"("stages": [{)", R"("stages": [{}], "": [{)"),
          Replaced(shipped, R"("botConfig")", R"("bots")"),
          Replaced(shipped, R"("levelChain": {"data")",
                   R"("levelChain": {"data": [{"levelName": "CT Lvel 1"}], "")")}) {
        game.captureTerritoriesConfigJson = text;
        Log::Capture log;
        CtConfigProvider provider(game, files);
        provider.Initialize();
        EXPECT_GT(provider.Config().levelChain.data.size(), 1u) << text;
        EXPECT_TRUE(log.Contains("the tuned document is of no use")) << text;
    }
}

TEST(CtConfigProvider, ASlipAmongRivalsLeavesOutOnlyTheirLevel) {
    const Files files;
    KwoWrapperGameConfig game;
    const auto shipped = BuiltInConfig(files).captureTerritoriesConfigJson;
    for (auto* misspelt : {"botGroups", "attackConfig", "enemyConfig", "enemyGroup", "CT Level 1"}) {
        game.captureTerritoriesConfigJson = Replaced(shipped, misspelt, "slip");
        Log::Capture log;
        CtConfigProvider provider(game, files);
        provider.Initialize();
        EXPECT_FALSE(log.Contains("the tuned document is of no use")) << misspelt;
        EXPECT_FALSE(provider.Config().botConfig.contains("CT Level 1")) << misspelt;
        EXPECT_TRUE(provider.Config().botConfig.contains("CT Level 2")) << misspelt;
    }
}

TEST(CtConfigProvider, EachLevelHasItsOwnContestantsAndStages) {
    const Files files;
    KwoWrapperGameConfig game;
    game.captureTerritoriesConfigJson = R"({
        "levelChain": {"data": [{"levelName": "One"}]},
        "leaderboardConfig": {"cycleStartNumber": 1, "settings": [{"spareEnemyGpm": 3000, "enemyGroup": {"old": 1},
                                          "rewards": [[{"id": "currency_crystals", "amount": 1}]]}]},
        "botConfig": {"One": {"enemyGroup": {"easy": 7}, "enemyConfig": {"easy": {"maxCompleteLevel": 2}},
                              "botGroups": {"easy": {"attackConfig": {}, "upgradeConfig": {}}}}},
        "battlePassConfig": {"stages": [{"free": {"Guid": "currency_stars", "Amount": 1},
                                         "premium": {"Guid": "currency_stars", "Amount": 1}}],
                             "levelStagesProgress": {"One": [0, 5], "Two": [0, 7]}},
        "advisorUpgradesInfo": {"advisorRarityToToken": {"common": 1}}})";
    CtConfigProvider provider(game, files);
    provider.Initialize();

    const auto settings = provider.Config().LeaderboardOf("One").settings.front();
    EXPECT_EQ(settings.enemyGroup, (decltype(settings.enemyGroup){{"easy", 7}}));
    EXPECT_EQ(settings.enemyConfig.at("easy").maxCompleteLevel, 2);
    EXPECT_EQ(settings.spareEnemyGpm, 3000);

    provider.InitializeBattlePassConfig("Two");
    EXPECT_EQ(provider.CurrentStagesProgress(), (std::vector<Amount>{0, 7}));
    Log::Capture log;
    provider.InitializeBattlePassConfig("Three");
    EXPECT_EQ(provider.CurrentStagesProgress(), (std::vector<Amount>{0, 5}));
    EXPECT_TRUE(log.Contains("Can't find stagesProgress for lvl Three using first one"));
}

TEST(CtUserData, KeepsEverythingInItsForm) {
    CtUserData record;
    record.run.offlineBalance.coins = 12;
    record.globalGpm = R"({"globalGpm":5,"entryCount":2})";
    record.run.battlePassData.collectedRewardIds.Add({3, CtBattlePassData::Free});
    record.run.battlePassData.collectedRewardIds.Add({12, CtBattlePassData::Premium});
    record.run.battlePassData.targetStageProgressDictionary = {{4, 500}};
    record.run.advisorAppointmentData.AdvisorDictionary = {{BuildingId{77}, IdToGuidConverter::GetGuid("advisor_finn")},
                                                           {BuildingId{78}, {}}};
    const auto tree = *Json::Parse(WriteJson(record));
    EXPECT_EQ(tree["offlineCoins"].AsInteger(), 12);
    EXPECT_EQ(tree["globalGpm"]["globalGpm"].AsInteger(), 5);
    EXPECT_EQ(tree["battlePassData"]["stageIndex"].AsInteger(), -1);
    EXPECT_EQ(tree["battlePassData"]["collectedRewardIds"].Write(), R"(["3_free","12_premium"])");
    EXPECT_EQ(tree["battlePassData"]["targetStageProgressDictionary"].Write(), R"([{"Key":4,"Value":500}])");
    EXPECT_EQ(tree["ctAnalyticsData"]["currentEventNumber"].AsInteger(), 1);
    EXPECT_EQ(WriteJson(*FromJson<CtUserData>(tree)), WriteJson(record));

    std::string error;
    CtUserData damaged;
    RecordFields::Read(*Json::Parse(R"({"gpm": -5, "battlePassData": {"collectedRewardIds": ["1_free", "999_free"]}})"),
                       damaged, error);
    EXPECT_EQ(damaged.run.gpm, 0);
    EXPECT_TRUE(damaged.run.battlePassData.collectedRewardIds.Has({1, CtBattlePassData::Free}));
    EXPECT_NE(error, "");
}

}  // namespace
}  // namespace mapwright
