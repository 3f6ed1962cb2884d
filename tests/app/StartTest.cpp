#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <malloc.h>

#include <fstream>

#include "GameOnDisk.h"
#include "LocalServer.h"
#include "Replaced.h"
#include "engine/base/Log.h"
#include "engine/run/Tester.h"
#include "features/windows/NoInternetWindowInvoker.h"
#include "services/audio/AudioService.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/ids/ContentNames.h"
#include "services/persistence/DatabaseFile.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/InternetReachabilityManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "services/wrapper/PublisherSettings.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/WalletService.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

namespace files = std::filesystem;

class StartTest : public testing::Test, public GameOnDisk {
protected:
    StartTest() { Start(); }
};

TEST_F(StartTest, ProgressIsThereAfterTheGameWentToTheBackgroundAndWasKilled) {
    ASSERT_TRUE(ReachMap(*application));
    auto& map = Get<Map>();
    auto next = std::ranges::find(map.Tiles(), true, &HexTile::allowOpen)->hex;
    ASSERT_EQ(Get<OpenHexCommand>().TryOpenHex(next), Refusal::None);
    const auto coins = Get<WalletService>().Coin().Count();
    application->SetPaused(true);
    const auto saved = DatabaseFile(data.Path() / "UserData.db").Load();
    application.reset();
    files::remove_all(data.Path());
    DatabaseFile(data.Path() / "UserData.db").Write(saved, DatabaseFile::WriteMode::All);

    Start();
    ASSERT_TRUE(ReachMap(*application));
    EXPECT_TRUE(Get<Map>().At(next).open);
    EXPECT_EQ(Get<WalletService>().Coin().Count(), coins);
}

TEST_F(StartTest, TheMapWaitsForThePublishersConfiguration) {
    LocalServer server(R"({"game_settings": {"musicFeatureEnabled": 0}})");
    std::unique_lock delay(server.answering);
    content.Write("Settings/Publisher.json",
                  WriteJson(PublisherSettings{.appKey = "4f1c77a0", .configurationService = server.Address()}));
    Start();
    for (int step = 0; step < 4 * Loop::stepsPerSecond; ++step) application->loop.Advance(1.01 * Loop::stepSeconds);
    EXPECT_EQ(application->scenes.Active()->name, Constants::Scene::FIRST_ENTER);
    delay.unlock();
    ASSERT_TRUE(ReachMap(*application));
    EXPECT_EQ(Get<AudioService>().CurrentMusicLevel(), 0);
}

TEST_F(StartTest, AMapThatCantBeShownOffersAnotherTry) {
    const auto level = content.Path() / "Gamedesign/Levels/Level 1.json";
    const auto hidden = content.Path() / "hidden";
    files::rename(level, hidden);
    Log::Capture log;
    ASSERT_TRUE(ReachMap(*application));
    EXPECT_TRUE(log.Contains("[MapComposer]"));
    Tester tester(*application);
    files::rename(hidden, level);
    tester.Tap("TryAgain");
    tester.Run(1);
    EXPECT_FALSE(Get<Map>().Tiles().empty());
}

TEST_F(StartTest, ANameThatNothingKnowsIsToldWithItsFileAndLine) {
    struct Case {
        std::string_view file, right, wrong;
    };
    constexpr Case cases[] = {{"Inventory", "\"itemType\": \"Backpack\"", "Bakpack"},
                              {"GlobalResources", "\"fontIcon\": \"coin\"", "coyn"},
                              {"GameConfig/offersData", "[\"OfflineEarningsPopup\"]", "OflineEarningsPopup"},
                              {"GameConfig/offersData", "[\"SkipTicketGuide\"]", "SkipTiketGuide"},
                              {"GameConfig/gameEventJson", "\"beforeEventId\": \"LostTreasures\"", "LostTreasure"},
                              {"GameConfig/gameEventJson", "\"BP\"", "BatlePass"},
                              {"GameConfig/hubConfigJson", "\"buildingGuid\": \"Shrine\"", "Shrin"}};
    const auto addressOf = [](const Case& slip) { return fmt::format("Settings/{}.json", slip.file); };
    for (auto& slip : cases) {
        const auto end = slip.right.rfind('"'), start = slip.right.rfind('"', end - 1) + 1;
        const auto misspelt = Replaced(std::string(slip.right), slip.right.substr(start, end - start), slip.wrong);
        content.Write(addressOf(slip), Replaced(*ReadFile(content.Path() / addressOf(slip)), slip.right, misspelt));
    }
    Log::Capture log;
    Start();
    ASSERT_TRUE(ReachMap(*application));
    std::vector<std::string> lines;
    for (auto& line : log.Take()) lines.push_back(line.text);
    for (auto& slip : cases)
        EXPECT_THAT(lines, testing::Contains(testing::AllOf(testing::HasSubstr(fmt::format("\"{}\"", slip.wrong)),
                                                            testing::HasSubstr(addressOf(slip)),
                                                            testing::HasSubstr("(line "))));
}

TEST_F(StartTest, ThePlayerFeelsAnOpenedHex) {
    ASSERT_TRUE(ReachMap(*application));
    application->haptics.TakePlayed();
    auto& map = Get<Map>();
    Get<OpenHexCommand>().OpenHexForFree(std::ranges::find(map.Tiles(), false, &HexTile::open)->hex);
    EXPECT_THAT(application->haptics.TakePlayed(), testing::ElementsAre(HapticPreset::LightImpact));
}

TEST_F(StartTest, WithoutTheInternetTheGameWaitsOnlyWhenItMust) {
    PublisherSettings nobodyAnswers{.connectivityCheck = "http://127.0.0.1:1/"};
    InternetReachabilityManager network(nobodyAnswers);
    KwoWrapperGameConfig config;
    NetworkReachabilityService service(network, application->device, config);
    auto& root = application->stage.Root();
    Scope scope;
    EXPECT_TRUE(scope.Start(NoInternetWindowInvoker::WaitUntilAllowed(service, root)).IsOver());

    config.blockGameWithoutInternet = 1;
    auto waiting = scope.Start(NoInternetWindowInvoker::WaitUntilAllowed(service, root));
    Tester tester(*application);
    tester.Run(0.1f);
    tester.Tap("TryAgain");
    EXPECT_FALSE(waiting.IsOver());
    nobodyAnswers.connectivityCheck.clear();  // then the device counts as connected
    tester.Run(0.1f);
    tester.Tap("TryAgain");
    EXPECT_TRUE(waiting.IsOver());
    EXPECT_EQ(root.TryFind("TryAgain"), nullptr);
}

TEST_F(StartTest, FinishedLevelLeadsToTheNextWithoutItsCoins) {
    ASSERT_TRUE(ReachMap(*application));
    int finished = 0;
    auto listener = Get<FinishLevelCommand>().LevelFinished.Connect([&] { ++finished; });
    Get<FinishLevelCommand>().Execute();
    Get<FinishLevelCommand>().Execute();
    EXPECT_EQ(finished, 1);
    application->loop.Run(13);  // the rocket leaves, and flies to the next island
    EXPECT_EQ(Get<GameStateDataLayer>()->continentNumber, 2);
    EXPECT_EQ(Get<LevelData>().name, "Level 31");
    EXPECT_EQ(Get<WalletService>().Coin().Count(), Get<LevelData>().moneyOnStart);
}

TEST_F(StartTest, ScenesLeaveNothingBehind) {
    ASSERT_TRUE(ReachMap(*application));
    auto restart = [&](int times) {
        for (int time = 0; time < times; ++time) {
            application->container.Get<SceneManagerService>().RestartCurrentScene();
            application->loop.Run(0.1f);
        }
        return mallinfo2().uordblks;
    };
    const auto before = restart(20), after = restart(100);
    EXPECT_LT(after, before + 100'000);
}

}  // namespace
}  // namespace mapwright
