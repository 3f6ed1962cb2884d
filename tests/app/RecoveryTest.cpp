#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "FullDisk.h"
#include "GameOnDisk.h"
#include "Replaced.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "engine/data/FolderLock.h"
#include "engine/run/Tester.h"
#include "engine/widgets/Visuals.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/KeptSave.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/IAdsManager.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/economy/AdsService.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

// A game in the middle of its second level, with a bought sector.
class RecoveryTest : public testing::Test, public GameOnDisk {
protected:
    struct Progress {
        std::string level;
        int finishedLevels, sector, hexes, lines;
        friend bool operator==(const Progress&, const Progress&) = default;
    };

    RecoveryTest() {
        Play();
        Do("finish_levels 1");
        Do("run 1");
        Do("coins 1000000");
        for (int time = 0; time < 100 && Get<MapSectors>().Current() < 2; ++time) Do("autoplay 0.1");
        EXPECT_EQ(Get<MapSectors>().Current(), 2);
        Do("autoplay 0.2");
        sound = Now();
        application->Quit();
        soundTexts = Get<DatabaseService>().ReadAll();
    }
    void Play() {
        tester.reset();
        Start(DebugModules());
        tester.emplace(*application);
        EXPECT_TRUE(ReachMap(*application));
    }
    void PlayOn(const SavedTexts& texts) {
        tester.reset();
        application.reset();
        DatabaseFile file(data.Path() / "UserData.db");
        file.Load();
        file.Write(texts, DatabaseFile::WriteMode::All);
        Play();
    }
    void Do(const std::string& command) { application->commands.Run(command); }
    Progress Now() {
        return {Get<LevelData>().name, Get<MainLevelRepository>().TotalIndex(), Get<MapSectors>().Current(),
                Get<Map>().OpenCount(), static_cast<int>(Get<ConnectionsService>().AllConnections().size())};
    }
    Amount Coins() { return Get<WalletService>().Coin().Count(); }
    std::string Stored(std::string_view id) { return Get<SaveService>().Read(id); }

    // Returns the sound texts with one of them spoilt: its `member` becomes `text`, or is removed if `text` is empty.
    // Without a `member`, `text` replaces the whole record.
    SavedTexts Spoil(const std::string& id, const std::string& member, const std::string& text) {
        auto texts = soundTexts;
        auto tree = *Json::Parse(texts.at(id));
        if (!member.empty() && text.empty())
            tree.Remove(member);
        else if (!member.empty())
            tree.Set(member, *Json::Parse(text));
        texts[id] = member.empty() ? text : tree.Write();
        return texts;
    }

    std::optional<Tester> tester;
    Progress sound;
    SavedTexts soundTexts;
};

TEST_F(RecoveryTest, OneDamagedRecordCostsNoOtherAndIsKeptAside) {
    const std::array<std::string, 3> cases[] = {
        {"mainLevelData", "", R"({"completeLevels":["Level 1"],)"},
        {"mainLevelData", "", ""},
        {"mainLevelData", "", "{}"},
        {"mainLevelData", "currentLevelName", R"("Level 999")"},
        {"playStateData", "lastUnlockedSector", "0"},
        {"playStateData", "lastUnlockedSector", ""},
        {"playStateData", "lastUnlockedSector", "2147483647"},
        {"playStateData", "rocketCurrentTask", R"("x")"},
        {"gameStateData", "totalOpenSector", "2147483647"},
    };
    for (auto& [id, member, text] : cases) {
        SCOPED_TRACE(id + " " + member + " " + text);
        const auto spoiled = Spoil(id, member, text);
        Log::Capture log;
        PlayOn(spoiled);
        EXPECT_EQ(Now(), sound);
        EXPECT_GT(Coins(), 100'000);
        EXPECT_TRUE(log.Contains("ID: " + id));
        EXPECT_EQ(ReadJson<KeptSave>(Stored("keptAside.1")).texts, spoiled);
    }
}

TEST_F(RecoveryTest, OneBadAmountLeavesTheOtherCurrencies) {
    auto texts = soundTexts;
    auto& wallet = texts["walletUserData"];
    wallet.replace(wallet.rfind(':') + 1, 1, R"("x")");
    Log::Capture log;
    PlayOn(texts);
    EXPECT_GT(Coins(), 100'000);
}

TEST_F(RecoveryTest, AfterAnUpdateThatDropsTheirLevelPlayersGoOnWithTheNextAndKeepTheirCoins) {
    auto texts = soundTexts;
    for (auto* id : {"mainLevelData", "playStateData"}) texts[id] = Replaced(texts[id], sound.level, "Level 999");
    Log::Capture log;
    PlayOn(texts);
    EXPECT_EQ(Now().level, sound.level);
    EXPECT_EQ(Now().sector, 1);
    EXPECT_GT(Coins(), 100'000);
    EXPECT_EQ(ReadJson<KeptSave>(Stored("keptAside.1")).texts, texts);
}

TEST_F(RecoveryTest, GoodsAtAStationThatCantBeTrueAreKeptAside) {
    Play();
    Do("level Level 32");
    Do("run 1");
    application->Quit();
    const auto withStations = Get<DatabaseService>().ReadAll();
    const std::pair<std::string, std::string> cases[] = {
        {R"("toSend":{)", R"("toSend":{"gone":{"sourceResources":[{"Key":1,"Value":5}]})"},
        {R"("inQueue":{)",
         R"("inQueue":{"3db11b8e1a68363408b150ffa8e493f7":{"sourceResources":[{"Key":1,"Value":-5}]})"},
        {R"("q":)", R"("q":-2147483648,"was":)"},
    };
    for (auto& [good, bad] : cases) {
        SCOPED_TRACE(bad);
        auto texts = withStations;
        auto& railroads = texts["railroadUserData"];
        railroads = Replaced(railroads, good, bad);
        Log::Capture log;
        PlayOn(texts);
        EXPECT_TRUE(log.Contains("ID: railroadUserData"));
        EXPECT_EQ(ReadJson<KeptSave>(Stored("keptAside.1")).texts["railroadUserData"], railroads);
    }
}

TEST_F(RecoveryTest, AnUnusableChainLocksNobodyOut) {
    data.Write("KwoWrapperGameConfig.json", R"({"game_settings":{"levelChain":"junk"}})");
    Log::Capture log;
    Play();
    EXPECT_EQ(Now(), sound);
    Do("finish_levels 1");
    Do("run 1");
    EXPECT_EQ(Now().finishedLevels, 2);
    EXPECT_NE(Now().level, sound.level);
}

TEST_F(RecoveryTest, ADamagedCatalogueOrDocumentStopsTheStartAndLeavesTheSaveAlone) {
    // A copy in place of the link to the project's own documents, which other tests read at the same time.
    std::filesystem::remove(content.Path() / "Config");
    std::filesystem::copy("assets/Config", content.Path() / "Config");
    std::filesystem::remove_all(content.Path() / "Settings/GameConfig");  // tuned documents would override these
    for (auto name : {"Settings/Buildings.json", "Settings/MapResources.json", "Settings/Levels.json",
                      "Settings/Inventory.json", "Config/hubConfigJson.json", "Config/inventoryUpgradesInfo.json"}) {
        SCOPED_TRACE(name);
        const auto whole = *ReadFile(content.Path() / name);
        content.Write(name, whole.substr(0, 500));
        Log::Capture log;
        PlayOn(soundTexts);
        Do("run 12");
        EXPECT_EQ(Get<DatabaseService>().ReadAll(), soundTexts);
        content.Write(name, whole);
        Do("tap TryAgain");
        Do("run 1");
        EXPECT_EQ(Now(), sound);
    }
}

TEST_F(RecoveryTest, WhatTheContentLacksForOneVersionWaitsInTheSave) {
    Play();
    const auto& line = *std::ranges::max_element(Get<ConnectionsService>().AllConnections(), {},
                                                 [](auto& own) { return own->from->level; });
    const std::string kind = line->from->data->title;
    const HexData place = line->from->hex;
    application->Quit();
    const auto find = [&](const SavedTexts& texts) {
        const auto saved = ReadJson<PlayStateData>(texts.at("playStateData"));
        return *std::ranges::find(saved.buildings, place, &BuildingData::position);
    };
    const int level = find(soundTexts).level;
    ASSERT_GT(level, 1) << "or nothing of it would have to wait";

    const auto whole = *ReadFile(content.Path() / "Settings/Buildings.json");
    auto catalogue = *Json::Parse(whole);
    std::erase_if(catalogue.ChangeItems(), [&](const Json& entry) { return entry["title"].AsText() == kind; });
    content.Write("Settings/Buildings.json", catalogue.Write());
    Log::Capture log;
    PlayOn(soundTexts);
    EXPECT_LT(Now().lines, sound.lines);
    EXPECT_EQ(Now().hexes, sound.hexes);
    for (int start = 0; start < 2; ++start) {
        Do("run 12");
        Play();
    }
    application->Quit();
    EXPECT_EQ(ReadJson<PlayStateData>(Stored("playStateData")).connections.size(), sound.lines);
    content.Write("Settings/Buildings.json", whole);
    Play();
    EXPECT_EQ(Now(), sound);
    EXPECT_EQ(find(Get<DatabaseService>().ReadAll()).level, level);
}

TEST_F(RecoveryTest, ASaveThatCantBeReadNowStopsTheStartAndIsPlayedOnLater) {
    const auto save = data.Path() / "UserData.db", away = data.Path() / "away";
    const auto preferences = data.Path() / "preferences.json", preferencesAway = data.Path() / "preferences away";
    Play();
    Get<UserProfileService>().SetProfileName("Ada");
    application->Quit();
    // A link to itself can't be opened by anybody.
    const std::pair<std::filesystem::path, std::filesystem::path> files[] = {{save, away},
                                                                             {preferences, preferencesAway}};
    for (auto& [file, place] : files) {
        std::filesystem::rename(file, place);
        std::filesystem::create_symlink(file, file);
    }
    Log::Capture log;
    Play();
    Do("run 12");
    for (auto& [file, place] : files) std::filesystem::rename(place, file);
    Do("tap TryAgain");
    Do("run 1");
    EXPECT_EQ(Now(), sound);
    EXPECT_GT(Coins(), 100'000);
    Play();
    EXPECT_EQ(Now(), sound);
    EXPECT_EQ(Get<UserProfileService>().Name(), "Ada");
}

TEST_F(RecoveryTest, ClaimsPurchasesAndAFinishAreStoredAtOnceWithTheirCoins) {
    Play();
    auto storedCoins = [&] {
        return ReadJson<WalletPlayStateData>(Stored("walletUserData")).TryGetValue(Constants::UserResource::COIN);
    };
    auto storedMap = [&] { return ReadJson<PlayStateData>(Stored("playStateData")); };

    const int sector = Get<MapSectors>().Current() + 1;
    Do(fmt::format("unlock {}", sector));
    EXPECT_EQ(storedMap().lastUnlockedSector, sector);
    EXPECT_EQ(storedCoins(), Coins());

    const auto& quests = Get<MapQuestsFeature>();
    const int collected = quests.CompletedQuestsAmount();
    for (int deed = 0; deed < 1000 && quests.CompletedQuestsAmount() == collected; ++deed) {
        Do("run 1");
        Do("autodeed");
    }
    EXPECT_EQ(storedMap().completedQuestsAmount, collected + 1);
    EXPECT_EQ(storedCoins(), Coins());

    // A kill while the rocket leaves: the next level begins with its own coins.
    Get<FinishLevelCommand>().Execute();
    PlayOn(Get<DatabaseService>().ReadAll());
    EXPECT_EQ(Now().finishedLevels, 2);
    EXPECT_LT(Coins(), 1000);
}

TEST_F(RecoveryTest, WhatAnAdOrATicketEarnsIsStoredInTheSameFrame) {
    Play();
    auto earn = [](AdsService& ads, GameStateDataLayer& state) -> Flow<> {
        if (co_await ads.ShowRewarded("test")) ++state->openChestsCount;
    };
    Scope scope;
    for (int earned : {1, 2}) {
        const bool byTicket = earned == 2;
        if (byTicket) Do("grant currency_skip_ticket 1");
        scope.Start(earn(Get<AdsService>(), Get<GameStateDataLayer>()));
        if (!byTicket) Get<IAdsManager>().OnRewardedStateClose.Raise(true);
        application->loop.Step();
        const auto stored = ReadJson<GameStateData>(Stored("gameStateData"));
        EXPECT_EQ(stored.totalAdWatched, earned);
        EXPECT_EQ(stored.openChestsCount, earned);
    }
}

TEST_F(RecoveryTest, AfterARestoreWalletAndGameStateAreReadAnewAndSavedAgain) {
    Play();
    const auto dump = Get<DatabaseService>().GetState();
    Get<WalletService>().Coin().Set(7);
    Get<GameStateDataLayer>()->isRateUsShown = true;
    ASSERT_TRUE(Get<DatabaseService>().OverwriteData(dump));
    Get<SceneManagerService>().RestartCurrentScene();
    Do("run 0.2");
    EXPECT_GT(Coins(), 100'000);
    EXPECT_FALSE(Get<GameStateDataLayer>()->isRateUsShown);

    Do("coins 5000000");
    Get<GameStateDataLayer>()->isStarterPackBought = true;
    Play();
    EXPECT_GT(Coins(), 5'000'000);
    EXPECT_TRUE(Get<GameStateDataLayer>()->isStarterPackBought);
}

TEST_F(RecoveryTest, ThePlayerIsToldOnceThatNothingIsSaved) {
    Play();
    auto isTold = [&] { return Get<Navigator>().IsControllerActiveInHistory<GenericMessageWindow>(); };
    Get<Navigator>().CloseAll();
    Do("run 15");
    EXPECT_FALSE(isTold());
    Get<Navigator>().CloseAll();  // an event may have greeted the player meanwhile

    Log::Capture log;
    std::optional<FullDisk> full(1000);
    Do("run 11");
    Do("run 1");
    Do("run 2");
    const bool wasTold = isTold();
    Get<SceneManagerService>().RestartCurrentScene();
    Do("run 15");
    full.reset();
    EXPECT_TRUE(wasTold);
    EXPECT_FALSE(isTold());
}

TEST_F(RecoveryTest, ThePlayerIsToldWhereTheSaveOfAnotherDeviceIs) {
    TemporaryFolder cloud;
    const auto save = data.Path() / "UserData.db", other = cloud.Path() / "UserData.db";
    DatabaseFile(other).Write(soundTexts, DatabaseFile::WriteMode::All);
    Play();
    Log::Capture log;
    std::filesystem::copy_file(other, save, std::filesystem::copy_options::overwrite_existing);
    Get<Navigator>().CloseAll();
    Do("coins 5000000");
    Do("run 13");
    ASSERT_TRUE(Get<Navigator>().TryGetTopScreen<GenericMessageWindow>());
    const std::string told = tester->Find("GenericMessageWindow/Panel/Content/Body").Get<Text>().text;
    const auto at = told.find("UserData.db.other-");
    ASSERT_NE(at, told.npos);
    const auto kept = told.substr(at, told.find_first_not_of("0123456789", told.find('-', at) + 1) - at);
    EXPECT_EQ(DatabaseFile(data.Path() / kept).Load(), soundTexts);

    // A player who quits before the message comes gets it at the next start.
    Play();
    std::filesystem::copy_file(other, save, std::filesystem::copy_options::overwrite_existing);
    Do("coins 6000000");
    application->Quit();
    for (bool isNew : {true, false}) {
        Play();
        Get<Navigator>().CloseAll();
        Do("run 3");
        ASSERT_EQ(Get<Navigator>().TryGetTopScreen<GenericMessageWindow>() != nullptr, isNew);
        Get<Navigator>().CloseAll();
        Do("run 1");
    }
}

// A lesson holds windows back.
TEST(SaveWarning, IsANoteDuringALesson) {
    GameOnDisk game;
    game.Start(DebugModules(), {});
    Tester tester(*game.application);
    ASSERT_TRUE(ReachMap(*game.application));
    tester.Run(5);
    ASSERT_TRUE(game.Get<GuideStatus>().IsAnyGuideStarted());
    auto isTold = [&] {
        return std::ranges::any_of(game.Get<UiHierarchyProvider>().guideCanvas.Children(),
                                   [](auto& node) { return node->name == "SaveNote"; });
    };
    EXPECT_FALSE(isTold());
    Log::Capture log;
    const FullDisk full(1000);
    for (int second = 0; second < 30 && !isTold(); ++second) tester.Run(1);
    EXPECT_TRUE(isTold());
    tester.Run(10);
    EXPECT_FALSE(isTold());
}

TEST_F(RecoveryTest, TheAutomaticPlayerStopsWhenItsLevelEnds) {
    Play();
    Do("launch");
    EXPECT_THROW(Do("autoplay 1"), Commands::Error);
    EXPECT_TRUE(ReachMap(*application));
}

TEST(FolderLock, OnlyOneHasAFolderAtATime) {
    TemporaryFolder folder;
    std::optional<FolderLock> first(folder.Path());
    EXPECT_FALSE(first->IsRefused());
    EXPECT_TRUE(FolderLock(folder.Path()).IsRefused());
    first.reset();
    EXPECT_FALSE(FolderLock(folder.Path()).IsRefused());
}

}  // namespace
}  // namespace mapwright
