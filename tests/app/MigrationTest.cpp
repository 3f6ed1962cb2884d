#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "GameOnDisk.h"
#include "app/OldestSave.h"
#include "app/SavesByRelease.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/data/Preferences.h"
#include "engine/run/Tester.h"
#include "features/capture/record/CtUserData.h"
#include "features/enemies/BuildingDestructionInfo.h"
#include "features/events/EventSchedule.h"
#include "features/events/battle_pass/BattlePassInfo.h"
#include "features/events/daily_rewards/DailyRewardsUserData.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "features/events/lost_treasures/LostTreasuresUserData.h"
#include "features/goals/GoalService.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/soft_upgrades/LevelUpgradesDataLayer.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/transport/goods/TransportUserData.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"
#include "services/persistence/migrations/UserDataMigrationService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/IAdsManager.h"
#include "world/economy/Buildings.h"
#include "world/economy/WalletService.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"
#include "world/map/MapData.h"

namespace mapwright {
namespace {

constexpr std::string_view goals = R"({"goalInfos": [
    {"id": 1, "type": "OpenNHexes", "targetValueN": 5}, {"id": 2, "type": "OpenNBuildings", "targetValueN": 1},
    {"id": 3, "type": "SpendNCrystals", "targetValueN": 50}, {"id": 4, "type": "EarnNStars", "targetValueN": 30}]})";

auto StepCount() { return std::ssize(AllMigrationSteps()); }

// "Migrate_1_11_0_To_1_12_0" leads to 1.12.0.
std::string ReleaseOfLastStep() {
    std::string release(AllMigrationSteps().back().name);
    release.erase(0, release.rfind("To_") + 3);
    std::ranges::replace(release, '_', '.');
    return release;
}

ResourceId Named(std::string_view readable) { return ReadableIds::FromReadable(readable); }

// A player on their second level, which is the test's own.
class MigrationTest : public testing::Test, public GameOnDisk {
protected:
    MigrationTest() {
        MapData level;
        auto add = [&](Hex hex) {
            auto& tile = level.tiles.emplace_back();
            tile.q = hex.q;
            tile.r = hex.r;
            tile.sector = hex.r < 2 ? 1 : 2;
        };
        add({});
        for (Hex hex : Hex::Spiral({}, 4)) add(hex);
        for (auto [hex, kind] :
             {std::pair{Hex(), "city"}, {Hex(2, -2), "wheat_field"}, {Hex(1, 1), "mill"}, {Hex(-3, 1), "quest"}}) {
            auto& building = level.buildings.emplace_back();
            building.q = hex.q;
            building.r = hex.r;
            building.resourceType = kind;
        }
        content.Write("Gamedesign/Levels/Level 31.json", WriteJson(level));
        content.Write("Gamedesign/Goals/Level 31.json", std::string(goals));
    }
    static std::string PreferencesFrom(std::string_view document) {
        auto texts = Json::Object();
        const auto values = *Json::Parse(document);
        for (auto& [key, value] : values.GetMembers()) texts.Set(key, value.IsObject() ? Json(value.Write()) : value);
        return texts.Write();
    }
    void Save(std::string_view preferences, std::string_view records) {
        data.Write("preferences.json", PreferencesFrom(preferences));
        const auto ids = *Json::Parse(records);
        SavedTexts saved;
        for (auto& [id, record] : ids.GetMembers()) saved.emplace(id, record.Write());
        SaveRecords(saved);
    }
    void SaveRecords(const SavedTexts& texts) {
        application.reset();
        DatabaseFile file(data.Path() / "UserData.db");
        file.Load();
        file.Write(texts, DatabaseFile::WriteMode::All);
    }
    void Play() {
        Start(DebugModules(), {});  // with everything that reads a save before the map does
        told.clear();
        const auto listener = application->container.Get<AnalyticsManager>().Sent.Connect([this](auto& call) {
            if (const auto line = call.Line();
                line.find("migration_") != line.npos || line.find("db_state") != line.npos)
                told.push_back(line);
        });
        ASSERT_TRUE(ReachMap(*application));
    }
    template <class Record>
    Record Read(std::string_view id) {
        std::string error;
        auto record = TryReadJson<Record>(Get<SaveService>().Read(id), &error);
        EXPECT_TRUE(record) << id << ": " << error;
        return record.value_or(Record());
    }
    void ExpectOldPlayer();

    std::vector<std::string> told;  // to analytics
};

void MigrationTest::ExpectOldPlayer() {
    using namespace Constants::UserResource;
    auto& wallet = Get<WalletService>();
    EXPECT_EQ(Get<LevelData>().name, "Level 31");
    EXPECT_EQ(Get<MainLevelRepository>().TotalIndex(), 1);
    EXPECT_EQ(Get<MainLevelRepository>().GetCompleteLevels(), std::vector<std::string>{"Level 1"});
    EXPECT_GE(wallet.Coin().Count(), 123'456);
    EXPECT_EQ(wallet.GetAmount(CRYSTAL), 78);
    EXPECT_EQ(wallet.GetAmount(STAR), 90);
    EXPECT_EQ(wallet.GetAmount(SKIP_TICKET), 5);

    EXPECT_EQ(Get<MapSectors>().Current(), 2);
    EXPECT_TRUE(Get<Map>().At({0, 3}).open);
    EXPECT_EQ(Get<Buildings>().TryGetBuilding({2, -2})->level, 2);
    EXPECT_EQ(Get<Buildings>().TryGetBuilding({1, 1})->FindByResource(Named("resource_flour"))->Count(), 3);
    EXPECT_EQ(Get<ConnectionsService>().AllConnections().size(), 1);

    auto& saw = *Get<InventoryFeature>().TryGetItemByKey(Named("item_saw"));
    EXPECT_EQ(saw.Level(), 3);
    EXPECT_EQ(saw.cards.Count(), 7);
    auto& chain = Get<GoalService>().Chain();
    ASSERT_TRUE(chain.FindRunning(3));
    EXPECT_EQ(chain.FindRunning(3)->Progress(), 7);
    EXPECT_TRUE(chain.IsFinished(2));
    for (auto* guide : {"OpenLockGuide", "PortGuide", "GoalsGuide", "MainGuide", "InventoryGuide"})
        EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete(guide)) << guide;
    EXPECT_FALSE(Get<GuideStatus>().IsGuideComplete("LostTreasuresGuide"));

    auto& state = Get<GameStateDataLayer>().Data();
    EXPECT_TRUE(state.isStarterPackBought);
    EXPECT_EQ(state.totalOpenSector, 6);
    EXPECT_EQ(state.totalAdWatched, 10);
    EXPECT_EQ(state.previousClockOffer, "item_saw");
    EXPECT_FALSE(Get<IAdsManager>().IsInterstitialEnable);
    EXPECT_EQ(application->container.Get<Preferences>().GetInt("UserDataVersion"), StepCount());
    const auto release = application->container.Get<Preferences>().GetText("GameVersion");
    EXPECT_GE(strverscmp(release.c_str(), ReleaseOfLastStep().c_str()), 0)
        << "an older game knows by its name that this one has saved";
}

TEST_F(MigrationTest, TheOldestSaveGoesOnWhereItWas) {
    Save(oldestPreferences, oldestRecords);
    Log::Capture log;
    Play();
    ExpectOldPlayer();
    using testing::HasSubstr;
    // Everything has the form that its owner reads, and only one goal no longer exists.
    const auto lines = log.Take();
    ASSERT_EQ(std::ranges::count(lines, LogLevel::Info, &LogLine::level), std::ssize(lines) - 1);
    EXPECT_THAT(std::ranges::find(lines, LogLevel::Warning, &LogLine::level)->text, HasSubstr("998"));
    EXPECT_THAT(told, testing::ElementsAre(HasSubstr("migration_start"), HasSubstr("CityAdvisorDictionary"),
                                           HasSubstr("finish")));

    const auto treasures = Read<LostTreasuresUserData>("lostTreasuresData");
    EXPECT_THAT(treasures.offersData.purchasedOffers, testing::ElementsAre(testing::Pair("offer_pickaxes", 2)));
    EXPECT_THAT(treasures.excavationPassProgress.claimedRewardsDictionary, testing::SizeIs(1));
    EXPECT_EQ(treasures.excavationPassProgress.selectedTopRewardDataIndex, 0);
    const auto stages = ReadJson<GoalItemData>(treasures.goalsData.activeGoals.at(0).second).strategiesData->at(1);
    EXPECT_EQ(stages, *Json::Parse(R"({"id":"GoalWithStage","currentStage":1,"currentProgress":3})"));
    EXPECT_EQ(Read<TransportUserData>("railroadUserData").data.at(0).second.toSend.at(0).second.AmountOf({}), 4);
    EXPECT_THAT(Get<SaveService>().Read("offlineBalance"), testing::HasSubstr(R"("paidStartTime":1700000000)"));
}

// Plays the saves of SavesByRelease.h. The lists of goals and upgrades have changed since, so their numbers have gaps.
class SavesByRelease : public MigrationTest {
protected:
    SavesByRelease() {
        content.Write("Gamedesign/Goals/Level 31.json", std::string(R"({"goalInfos": [
            {"id": 1, "type": "OpenNHexes", "targetValueN": 5}, {"id": 4, "type": "OpenNBuildings", "targetValueN": 1},
            {"id": 5, "type": "SpendNCrystals", "targetValueN": 50}, {"id": 6, "type": "EarnNStars", "targetValueN": 30}
            ]})"));
        content.Write("Gamedesign/SoftUpgrades/Level 31.json", std::string(R"([
            {"id": 2, "type": "MapCoin", "x": 5, "price": 90}, {"id": 5, "type": "MapCoin", "x": 5, "price": 90},
            {"id": 6, "type": "MapCoin", "x": 5, "price": 90}])"));
    }
    Json Documents(std::span<const SavedPiece> pieces, int version) const {
        return DocumentsOf(pieces, version, begin, begin + 180'000);
    }
    void ExpectWhatTheyHad();

    const std::int64_t begin = static_cast<std::int64_t>(DeviceSeconds()) - 90'000;  // of the player's events
};

void SavesByRelease::ExpectWhatTheyHad() {
    using namespace Constants::UserResource;
    auto& wallet = Get<WalletService>();
    EXPECT_GE(wallet.Coin().Count(), 123'456);
    EXPECT_EQ(wallet.GetAmount(CRYSTAL), 78);
    EXPECT_EQ(wallet.GetAmount(STAR), 90);
    EXPECT_EQ(wallet.GetAmount(SKIP_TICKET), 5);

    EXPECT_EQ(Get<LevelData>().name, "Level 31");
    EXPECT_EQ(Get<MainLevelRepository>().GetCompleteLevels(), std::vector<std::string>{"Level 1"});
    EXPECT_EQ(Get<MapSectors>().Current(), 2);
    EXPECT_EQ(Get<Map>().OpenCount(), 5);
    auto& field = *Get<Buildings>().TryGetBuilding({2, -2});
    EXPECT_EQ(field.level, 2);
    EXPECT_EQ(Get<BuildingDestructionInfo>().TryGetDestructionPoints(field), 1);
    EXPECT_EQ(Get<Buildings>().TryGetBuilding({1, 1})->FindByResource(Named("resource_flour"))->Count(), 3);
    EXPECT_EQ(Get<ConnectionsService>().AllConnections().size(), 1);
    EXPECT_EQ(Read<LevelUpgradesData>("levelUpgradesData").boughtItemsGuids, (ThreadSafeList<std::int32_t>{2, 5}));
    EXPECT_EQ(Get<SaveService>().Read("levelBuildingData"), R"({"levelBuildingUpgradeCount":4})");
    EXPECT_EQ(Get<SaveService>().Read("levelSectorData"), R"({"sectorData":{"2":150}})");

    auto& goals = Get<GoalService>().Chain();
    EXPECT_TRUE(goals.IsFinished(1) && goals.IsFinished(4));
    ASSERT_TRUE(goals.FindRunning(5));
    EXPECT_EQ(goals.FindRunning(5)->Progress(), 7);
    auto& saw = *Get<InventoryFeature>().TryGetItemByKey(Named("item_saw"));
    EXPECT_EQ(saw.Level(), 3);
    EXPECT_EQ(saw.cards.Count(), 7);
    EXPECT_NEAR(Get<BoosterFeature>().SpeedBoost().LifeTime(), 5000, 60);
    for (auto* guide : {"OpenLockGuide", "PortGuide"}) EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete(guide)) << guide;

    for (auto& [event, period] : Read<GameEventUserData>("gameEvent").data)
        if (event == "Leaderboard" || event == "BP") EXPECT_EQ(period.startTime, begin) << event;
    EXPECT_EQ(Get<LeaderboardEvent>().Data().leaderBoardId, 6);
    EXPECT_GE(Get<LeaderboardEvent>().Board().GetMyMember().collectedCoins, 777);
    const auto& pass = *Get<BattlePassInfo>().record;
    EXPECT_EQ(pass.stateData.data.progress, 44);
    EXPECT_TRUE(pass.stateData.data.isSilverLaneBought);
    EXPECT_EQ(pass.analyticsData.battlePassNumber, 3);
    EXPECT_TRUE(Get<BattlePassInfo>().HasForgottenRewards());

    auto& state = Get<GameStateDataLayer>().Data();
    EXPECT_TRUE(state.isStarterPackBought && state.isNoAds);
    EXPECT_EQ(state.totalOpenSector, 60);
    EXPECT_EQ(state.continentNumber, 2);
    EXPECT_EQ(state.previousClockOffer, "item_saw");
}

TEST_F(SavesByRelease, PlayersWhoComeFromAnyOfThemKeepAllThatIsTheirs) {
    for (int version = 0; version <= StepCount(); ++version) {
        SCOPED_TRACE(fmt::format("{} steps", version));
        auto preferences = Documents(savedPreferences, version);
        if (version > 0) preferences.Set("UserDataVersion", version);
        Save(preferences.Write(), Documents(savedRecords, version).Write());
        Log::Capture log;
        Play();
        ExpectWhatTheyHad();
        EXPECT_EQ(Get<GameStateDataLayer>().notes->closedRateUsCount, version < 13 ? 0 : 2);
        if (version >= 15) EXPECT_EQ(Read<CtUserData>("CT").run.completeLevelAtStartEvent, 1);
        const auto quests = Read<DailyRewardsUserData>("dailyRewardsData").dailyQuestsData;
        if (version >= 17) EXPECT_EQ(quests.packsBefore.at(0).points, 20);
        EXPECT_EQ(application->container.Get<Preferences>().GetInt("MusicKey", 1), 0);
        EXPECT_EQ(Get<UserProfileService>().Name(), "Olena");
    }
}

TEST_F(SavesByRelease, AnOldStoreFromABackupIsConvertedBesideThePreferencesOfToday) {
    for (int version : {14, 15}) {  // later stores contain their own count
        SCOPED_TRACE(fmt::format("{} steps", version));
        auto preferences = Documents(savedPreferences, today);
        preferences.Set("GameVersion", "1.12.0");
        preferences.Set("UserDataVersion", StepCount());
        Save(preferences.Write(), Documents(savedRecords, version).Write());
        Log::Capture log;
        Play();
        ExpectWhatTheyHad();
    }
}

TEST_F(SavesByRelease, WhereTheCountIsLostWhatIsNewAlreadyStaysAsItIs) {
    const auto stale = *Json::Parse(R"({"wallet": {"d515d5d33b3cf4192bafb7607333bae9": 1}})");
    for (int version = 2; version <= StepCount(); ++version) {
        SCOPED_TRACE(fmt::format("{} steps", version));
        auto preferences = Documents(savedPreferences, version);
        preferences.Set("GameVersion", "1.5.0");
        if (!preferences.Find("PlayerState")) preferences.Set("PlayerState", stale);
        Save(preferences.Write(), Documents(savedRecords, version).Write());
        Log::Capture log;
        Play();
        ExpectWhatTheyHad();
        if (version < 14) continue;  // before that, part of the save was in the preferences

        Save("{}", Documents(savedRecords, version).Write());
        data.Write("preferences.json", "{");
        Play();
        ExpectWhatTheyHad();
    }
}

// In this release, the events were in the store already, but their schedule was still an object.
TEST_F(MigrationTest, PlayersInTheMidstOfTheTerritoryEventKeepTheirAdvisors) {
    const auto now = static_cast<std::int64_t>(DeviceSeconds());
    auto records = *Json::Parse(oldestRecords);
    records.Set("gameEvent",
                *Json::Parse(fmt::format(R"({{"data":{{"CT":{{"isStarted":true,"startTime":{},"endTime":{}}}}}}})",
                                         now - 90'000, now + 90'000)));
    Save(R"({"GameVersion": "1.8.2", "UserDataVersion": 11, "TotalOpenSectorKey": 6, "LevelNumber": 4})",
         records.Write());
    Log::Capture log;
    Play();
    const auto event = Read<CtUserData>("CT");
    EXPECT_TRUE(event.run.hasSeenStartAnimation);
    EXPECT_EQ(event.run.completeLevelAtStartEvent, 4);
    const auto city = MakeBuildingId({1, -2}, Named("city").Text());
    EXPECT_THAT(event.run.advisorAppointmentData.AdvisorDictionary,
                testing::ElementsAre(testing::Pair(city, Named("advisor_finn"))));
    EXPECT_EQ(Get<GameStateDataLayer>()->totalAdWatched, 10);
}

TEST_F(MigrationTest, QuestsOfTheDayAndTheWeekEndWhenTheirClocksWouldHaveRung) {
    constexpr std::int64_t day = 86'400;
    const auto now = static_cast<std::int64_t>(DeviceSeconds());
    for (auto* zone : {"XYZ8", "UTC"}) {
        setenv("TZ", zone, 1);
        tzset();
        Save(fmt::format(
                 R"({{"GameVersion": "1.10.0", "UserDataVersion": 13, "OfflineClock": {{
                 "DailyRewardsService/DailyQuestsAlarmClockKey": {}, "DailyRewardsService/WeeklyQuestsAlarmClockKey": {}}}}})",
                 now + day, now + 5 * day),
             R"({"dailyRewardsData": {"dailyQuestsData": {"dayTime": 3}, "weeklyQuestsData": {"dayTime": 3}}})");
        Log::Capture log;
        Play();
        const auto rewards = Read<DailyRewardsUserData>("dailyRewardsData");
        const auto today = application->container.Get<TimeService>().GetLocalDay();
        EXPECT_EQ(rewards.dailyQuestsData.dayTime, today) << zone;
        EXPECT_EQ(rewards.dailyRewardsData.dayTime, today) << zone;
        EXPECT_EQ(rewards.weeklyQuestsData.dayTime, today - 2) << zone;
    }
}

// Saves once named levels by their assets, of which only five are known.
TEST_F(MigrationTest, WhoseLevelHasNoNameAnyMoreGoesOnWithTheChain) {
    content.Write("Settings/GameConfig/levelChain.json", std::string(R"({"data": [
        {"levelName": "Level 1"}, {"levelName": "Level 31"}, {"levelName": "Level 30_1"}, {"levelName": "Level 32"}]})"));
    Save(R"({"UserDataVersion": 7, "GameVersion": "1.6.0", "LevelNumber": 4, "CurrentLevelIndex": 3,
             "levelData": {"currentLevelGuid": "00", "completeLevels": ["01", "4f70774d471549f4ea4676fcd439b491", "02"]},
             "PlayerState": {"levelGuid": "00", "wallet": {"d515d5d33b3cf4192bafb7607333bae9": 4321}}})",
         "{}");
    Log::Capture log;
    Play();
    EXPECT_EQ(Get<MainLevelRepository>().TotalIndex(), 3);
    EXPECT_THAT(Get<MainLevelRepository>().GetCompleteLevels(),
                testing::ElementsAre("Level 1", "Level 31", "Level 30_1"));
    EXPECT_EQ(Get<LevelData>().name, "Level 32");
    EXPECT_GE(Get<WalletService>().Coin().Count(), 4321);
}

// A level that now exists in another edition counts as the same level.
TEST_F(MigrationTest, KnownAssetsGiveTheirLevelsTheirNames) {
    Save(R"({"UserDataVersion": 7, "GameVersion": "1.6.0", "CurrentLevelIndex": 4, "levelData": {
             "currentLevelGuid": "2589492e2f007e849827c48176b4bd01",
             "completeLevels": ["bc1d3edac27d98246b8cbca5cfaaa68d", "abe6e21bc2267ef4e9c2956f4db7bd9f",
                                "104d5a4d68dc6de44a4fc0eda459e39f", "4f70774d471549f4ea4676fcd439b491"]},
             "PlayerState": {"levelGuid": "2589492e2f007e849827c48176b4bd01", "lastUnlockedSector": 2},
             "LevelUpgrades": {"boughtItemsGuids": [3]}})",
         "{}");
    Log::Capture log;
    Play();
    EXPECT_THAT(Get<MainLevelRepository>().GetCompleteLevels(),
                testing::ElementsAre("Level 12", "Level 33", "Level 46", "Level 7"));
    EXPECT_EQ(Get<LevelData>().name, "Level 30_1");
    EXPECT_EQ(Get<MapSectors>().Current(), 2);
    EXPECT_EQ(Read<LevelUpgradesData>("levelUpgradesData").boughtItemsGuids, ThreadSafeList<std::int32_t>{3});
}

// Each start continues where the last one was killed, between two steps or in the middle of one.
TEST_F(MigrationTest, KilledAfterAnyStepTheNextStartEndsWithTheSameResult) {
    Save(oldestPreferences, oldestRecords);
    Log::Capture log;
    auto version = [&] {
        const auto text = ReadFile(data.Path() / "preferences.json").value_or("");
        return Json::Parse(text).value_or(Json())["UserDataVersion"].AsInteger().value_or(0);
    };
    for (auto step = version() + 1; step <= StepCount(); step = version() + 1) {
        const auto player = fork();
        if (player == 0) {
            Play();
            _exit(0);
        }
        while (version() < step && waitpid(player, nullptr, WNOHANG) == 0) {}
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        ASSERT_GE(version(), step);
    }
    Play();
    ExpectOldPlayer();

    // The store knows that it has been converted, even if the preferences don't.
    Get<WalletService>().Coin().Set(5'000'000);
    application->Quit();
    application.reset();
    data.Write("preferences.json", PreferencesFrom(oldestPreferences));
    Play();
    EXPECT_GE(Get<WalletService>().Coin().Count(), 5'000'000);
}

TEST_F(MigrationTest, WhatCantBeReadStaysWhereItIsAndCostsNothingElse) {
    auto preferences = *Json::Parse(oldestPreferences);
    for (auto* damaged : {"levelData", "Goals", "MapEnemies", "LevelUpgrades", "BattlePassData", "OfflineClock"})
        preferences.Set(damaged, R"({"currentLevelName": "Level)");
    auto records = *Json::Parse(oldestRecords);
    records.Set("lostTreasuresData", Json::Array({5}));
    Save(preferences.Write(), records.Write());
    Log::Capture log;
    Play();
    EXPECT_TRUE(log.Contains("[Migrate_1_8_2_To_1_9_0] Can't migrate main goals data! Goals can't be read"));
    EXPECT_TRUE(log.Contains("[Migrate_1_10_0_To_1_11_0] BattlePassData can't be read"));
    EXPECT_TRUE(log.Contains("The save as it was is kept in keptAside.1"));
    EXPECT_EQ(application->container.Get<Preferences>().GetText("Goals"), R"({"currentLevelName": "Level)");
    EXPECT_EQ(Get<LevelData>().name, "Level 31");
    EXPECT_GE(Get<WalletService>().Coin().Count(), 123'456);
    EXPECT_EQ(Get<InventoryFeature>().TryGetItemByKey(Named("item_saw"))->Level(), 3);
    EXPECT_EQ(Get<GameStateDataLayer>()->totalOpenSector, 6);
}

TEST_F(MigrationTest, AnEarlierSaveThatCantBeReadNowIsConvertedLater) {
    Save(oldestPreferences, oldestRecords);
    const auto preferences = data.Path() / "preferences.json", away = data.Path() / "away";
    std::filesystem::rename(preferences, away);
    std::filesystem::create_symlink(preferences, preferences);  // nobody can open it
    Log::Capture log;
    Play();
    Tester tester(*application);
    tester.Run(12);
    std::filesystem::rename(away, preferences);
    tester.Tap("TryAgain");
    tester.Run(1);
    ExpectOldPlayer();
}

// Puts wrong values in place of each value below this one, one at a time, and calls `use` each time.
void SpoilEachValueIn(Json& parent, const std::function<void()>& use) {
    auto spoil = [&](Json& value) {
        const Json good = value;
        for (const Json& wrong : {Json(), Json("x"), Json(-1), Json(std::numeric_limits<std::int64_t>::max()),
                                  Json(1e300), Json::Array({Json()}), Json::Object({{"x", 1}})}) {
            value = wrong;
            use();
        }
        value = good;
        SpoilEachValueIn(value, use);
    };
    const auto members = parent.GetMembers();
    for (auto& [name, member] : members) spoil(*parent.Find(name));
    if (parent.IsArray()) std::ranges::for_each(parent.ChangeItems(), spoil);
}

TEST_F(MigrationTest, NoValueOfAnOldSaveBreaksTheSteps) {
    Play();
    const auto& game = Get<PresentGame>();
    const auto steps = AllMigrationSteps();
    auto preferences = *Json::Parse(oldestPreferences), records = *Json::Parse(oldestRecords);
    auto migrate = [&] {
        Log::Capture log;
        OldSave save{*Json::Parse(PreferencesFrom(preferences.Write()))};
        for (auto& [id, record] : records.GetMembers()) save.SetRecord(id, record);
        for (auto& step : steps)
            for (auto& task : step.tasks) try {
                    task.convert(save, game);
                } catch (const std::runtime_error&) {}
        EXPECT_TRUE(save.records.contains("guidesUserData"));
    };
    SpoilEachValueIn(preferences, migrate);
    SpoilEachValueIn(records, migrate);
}

TEST_F(MigrationTest, TheReleaseOrTheCountTellsWhichStepsAreLeft) {
    struct {
        std::string_view version;
        int steps;
        int quests;  // the first step counts them
    } const cases[] = {{"", 0, 1}, {"1.0.2", 0, 1}, {"1.1.0", 0, 0}, {"1.5.0", 0, 1}, {"1.5.0", 6, 0}, {"1.0.3", 6, 0}};
    for (auto& [version, steps, quests] : cases) {
        SCOPED_TRACE(fmt::format("{} {}", version, steps));
        auto preferences = *Json::Parse(oldestPreferences);
        if (!version.empty()) preferences.Set("GameVersion", version);
        if (steps > 0) preferences.Set("UserDataVersion", steps);
        Save(preferences.Write(), "{}");
        Log::Capture log;
        Play();
        EXPECT_EQ(Read<PlayStateData>("playStateData").completedQuestsAmount, quests);
        EXPECT_EQ(log.Contains("Invalid game version"), version == "1.0.3");
    }
}

// What is left over in an older form doesn't replace what the release has saved since.
TEST_F(MigrationTest, ASaveWithoutACountKeepsWhatIsNewAlready) {
    Save(R"({"GameVersion": "1.6.0", "CurrentLevelIndex": 1, "levelData": {"currentLevelName": "Level 31"},
             "PlayerState": {"currentLevelName": "Level 31", "moneyAmount": 5,
                             "wallet": {"d515d5d33b3cf4192bafb7607333bae9": 654321}},
             "LevelUpgrades": {"boughtItemsGuids": [5]},
             "Goals": {"currentLevelName": "Level 31", "completedIds": [1, 2], "data": [{"itemIndex": 0}],
                       "activeGoals": [{"id": 3, "progressValue": 7}, {"id": 4}]},
             "OfflineEarning": "1600000000", "OfflineStartTime": "1700000000"})",
         "{}");
    Log::Capture log;
    Play();
    EXPECT_GE(Get<WalletService>().Coin().Count(), 654'321);
    EXPECT_EQ(Read<LevelUpgradesData>("levelUpgradesData").boughtItemsGuids, ThreadSafeList<std::int32_t>{5});
    auto& goals = Get<GoalService>().Chain();
    EXPECT_TRUE(goals.IsFinished(1) && goals.IsFinished(2));
    ASSERT_TRUE(goals.FindRunning(3));
    EXPECT_EQ(goals.FindRunning(3)->Progress(), 7);
    EXPECT_THAT(Get<SaveService>().Read("offlineBalance"), testing::HasSubstr(R"("paidStartTime":1700000000)"));
}

TEST_F(MigrationTest, ASaveOfANewerVersionIsKeptAsideOnceAndStaysConverted) {
    Play();
    Get<WalletService>().Coin().Set(777'777);
    application->Quit();
    application.reset();
    auto records = DatabaseFile(data.Path() / "UserData.db").Load();
    const auto newer = StepCount() + 1;
    const auto count = fmt::format(R"({{"UserDataVersion":{}}})", newer);
    records["userDataVersion"] = count;
    records["garden"] = R"({"trees":3})";
    data.Write("preferences.json", fmt::format(R"({{"GameVersion": "1.13.0", "UserDataVersion": {}}})", newer));
    SaveRecords(records);
    for (int start = 0; start < 2; ++start) {
        Log::Capture log;
        Play();
        EXPECT_GE(Get<WalletService>().Coin().Count(), 777'777);
        EXPECT_EQ(Get<SaveService>().Read("userDataVersion"), count);
        EXPECT_EQ(Get<SaveService>().Read("garden"), R"({"trees":3})");
        EXPECT_EQ(application->container.Get<Preferences>().GetInt("UserDataVersion"), newer);
        EXPECT_THAT(Get<SaveService>().Read("keptAside.1"), testing::HasSubstr("newer version"));
        EXPECT_EQ(Get<SaveService>().Read("keptAside.2"), "{}");
    }
}

TEST_F(MigrationTest, ASaveInTodaysFormIsLeftAsItIs) {
    Play();
    Get<WalletService>().Coin().Set(777'777);
    application->Quit();
    application.reset();
    const auto records = DatabaseFile(data.Path() / "UserData.db").Load();
    const auto unstamped = [&] {
        auto texts = records;
        texts.erase("userDataVersion");
        return texts;
    }();
    const auto stamped = fmt::format(R"({{"GameVersion": "1.12.0", "UserDataVersion": {}}})", StepCount());
    const std::pair<std::string_view, const SavedTexts&> cases[] = {
        {"{}", unstamped},  // from before there were any stamps
        {stamped, unstamped},
        {R"({"GameVersion": "1.12.0", "UserDataVersion": 0, "PlayerState": "{}"})", records},
    };
    for (auto& [preferences, texts] : cases) {
        SCOPED_TRACE(preferences);
        data.Write("preferences.json", preferences);
        SaveRecords(texts);
        Play();
        EXPECT_TRUE(told.empty());
        EXPECT_GE(Get<WalletService>().Coin().Count(), 777'777);
        EXPECT_EQ(application->container.Get<Preferences>().GetInt("UserDataVersion"), StepCount());
    }
}

}  // namespace
}  // namespace mapwright
