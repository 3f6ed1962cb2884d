#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/data/TemporaryFolder.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/KeptSave.h"
#include "services/persistence/SaveService.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {
namespace {

using namespace std::chrono_literals;

struct Counter {
    int value = 0;
    std::string name;
    void Fields(auto& field) {
        field("value", value, countable);
        field("name", name);
    }
};

class SaveTest : public testing::Test {
protected:
    std::string Stored(std::string_view id) { return database.TryReadRaw(id).value_or("nothing"); }
    // What the next start would find.
    std::string InFile(std::string_view id) {
        database.Flush();
        return DatabaseFile(folder.Path() / "UserData.db").Load()[std::string(id)];
    }

    TemporaryFolder folder;
    DatabaseService database{folder.Path()};
    SaveService saves{database};
    double start = UptimeSeconds();
};

TEST_F(SaveTest, RecordOutlivesItsOwnerAndIsReadByTheNext) {
    {
        SaveSlot<Counter> counter{saves, "counter"};
        EXPECT_EQ(counter->value, 0);
        counter->value = 5;
    }
    SaveSlot<Counter> counter{saves, "counter"};
    EXPECT_EQ(counter->value, 5);
    EXPECT_EQ(InFile("counter"), R"({"value":5})");
}

TEST_F(SaveTest, AllRecordsAreSavedEveryTenSecondsWithTheirLiveState) {
    int live = 7;
    SaveSlot<Counter> copied{saves, "copied", [&] { copied->value = live; }};
    SaveSlot<Counter> failing{saves, "failing", [] { throw std::runtime_error("no map"); }};
    saves.Tick(start + 9);
    EXPECT_EQ(Stored("copied"), "nothing");
    Log::Capture log;
    saves.Tick(start + 11);
    EXPECT_TRUE(log.Contains("Error while executing preSave for failing: no map"));
    EXPECT_EQ(Stored("copied"), R"({"value":7})");
    EXPECT_EQ(Stored("failing"), R"({"value":0})");
    live = 8;
    saves.Tick(start + 20);
    EXPECT_EQ(Stored("copied"), R"({"value":7})");
    saves.Tick(start + 21);
    EXPECT_EQ(Stored("copied"), R"({"value":8})");
}

TEST_F(SaveTest, PeriodicSaveIsOneCutHoweverLongItTakes) {
    SaveSlot<Counter> slow{saves, "slow", [] { std::this_thread::sleep_for(2ms); }};
    SaveSlot<Counter> other{saves, "other"};
    slow->value = other->value = 1;
    saves.Tick(start + 11);
    slow->value = other->value = 2;
    saves.Tick(start + 12);
    EXPECT_EQ(database.GetState(), R"(other={"value":1};,slow={"value":1};)");
}

TEST_F(SaveTest, SingleWriteIsReadAtOnceButReachesTheFileOnlyWithTheOthers) {
    SaveSlot<Counter> counter{saves, "counter"}, other{saves, "other"};
    saves.CommitAndWait();
    counter->value = other->value = 3;
    counter.Save();
    EXPECT_EQ(Stored("counter"), R"({"value":3})");
    std::this_thread::sleep_for(20ms);  // enough for the writer to have taken it
    EXPECT_EQ(DatabaseFile(folder.Path() / "UserData.db").Load()["counter"], R"({"value":0})");
    saves.Tick(start);
    EXPECT_EQ(InFile("other"), R"({"value":3})");
}

TEST_F(SaveTest, SecondOwnerOfAnIdIsSavedOnlyWhenTheFirstIsGone) {
    auto first = std::make_unique<SaveSlot<Counter>>(saves, "counter");
    Log::Capture log;
    SaveSlot<Counter> second{saves, "counter"};
    EXPECT_TRUE(log.Contains("counter Save action already exists"));
    (*first)->value = 1;
    second->value = 2;
    saves.Commit();
    EXPECT_EQ(Stored("counter"), R"({"value":1})");
    first.reset();
    saves.Commit();
    EXPECT_EQ(Stored("counter"), R"({"value":2})");
}

TEST_F(SaveTest, DamagedRecordGivesWhatFitsAndTheSaveIsKeptAside) {
    const std::pair<std::string, std::string> cases[] = {
        {R"({"value":"many","name":"Ada"})", R"({"value":0,"name":"Ada"})"},
        {R"({"value":-500,"name":"Ada"})", R"({"value":0,"name":"Ada"})"},
        {R"({"value":1e300})", R"({"value":1000000000})"},
        {R"({"value":5,"na)", R"({"value":0})"},
        {"", R"({"value":0})"},
    };
    for (int number = 1; auto& [damaged, mended] : cases) {
        database.Write({{"counter", damaged}, {"other", "[1]"}});
        Log::Capture log;
        SaveSlot<Counter> counter{saves, "counter"};
        EXPECT_TRUE(log.Contains(fmt::format("JSON: {}, ID: counter", damaged)));
        saves.Commit();
        EXPECT_EQ(InFile("counter"), mended);
        EXPECT_EQ(ReadJson<KeptSave>(InFile(fmt::format("keptAside.{}", number++))).texts,
                  (SavedTexts{{"counter", damaged}, {"other", "[1]"}}));
    }
}

TEST_F(SaveTest, DamageThatComesBackNeitherPushesOutTheFirstKeptSaveNorFillsTheDisk) {
    Log::Capture log;
    for (int time = 0; time < 100; ++time) {
        database.Write({{"counter", fmt::format("damage {}", time)}});
        SaveSlot<Counter> counter{saves, "counter"};
        counter.BackUpSave("and once more");
    }
    EXPECT_EQ(database.ReadAll().size(), 21u);
    EXPECT_EQ(ReadJson<KeptSave>(Stored("keptAside.1")).texts["counter"], "damage 0");
    EXPECT_EQ(ReadJson<KeptSave>(Stored("keptAside.2")).texts["counter"], "damage 1");
    EXPECT_EQ(ReadJson<KeptSave>(Stored("keptAside.20")).texts["counter"], "damage 99");
}

TEST_F(SaveTest, StoreRefusesUnfinishedDocuments) {
    EXPECT_TRUE(database.WriteRaw({{"a", R"({"x":1})"}}));
    Log::Capture log;
    EXPECT_FALSE(database.WriteRaw({{"a", R"({"x":)"}, {"b", "{}"}}));
    EXPECT_TRUE(log.Contains("Failed to save a: "));
    EXPECT_EQ(Stored("a"), R"({"x":1})");
    EXPECT_EQ(InFile("a"), R"({"x":1})");
    EXPECT_EQ(Stored("b"), "nothing");
}

TEST_F(SaveTest, StoreTakesOnlyStrictJson) {
    for (auto* text : {" {}\r\n", "\xEF\xBB\xBF{}", "null", "[-0.5e3, 18446744073709551615]", R"("Київ \u00e9\n")"})
        EXPECT_TRUE(database.WriteRaw({{"a", text}})) << text;
    Log::Capture log;
    for (auto* text : {"", "[1,]", "{'a':1}", "{a:1}", "{} // a", "{}{}", "[01]", "[.5]", "NaN", "1e999", "\"a\nb\""})
        EXPECT_FALSE(database.WriteRaw({{"a", text}})) << text;
}

TEST_F(SaveTest, StateTextRestoresTheWholeStoreAndOwnersFromBeforeDontOverwriteIt) {
    EXPECT_EQ(database.GetState(), "");
    database.WriteRaw({{"a", R"({"text":"x;y=\";,"})"}, {"counter", R"({"value":1})"}});
    const auto state = database.GetState();
    EXPECT_EQ(state, R"(a={"text":"x;y=\";,"};,counter={"value":1};)");

    SaveSlot<Counter> before{saves, "counter"};
    before->value = 9;
    database.WriteRaw({{"a", "{}"}, {"c", "{}"}});
    EXPECT_TRUE(database.OverwriteData(state));
    saves.Commit();
    EXPECT_TRUE(database.GetState().starts_with(state));
    EXPECT_EQ(InFile("c"), "");
    EXPECT_EQ(ReadJson<KeptSave>(Stored("keptAside.1")).texts["c"], "{}") << "the save that was replaced";
    SaveSlot<Counter> after{saves, "counter"};
    after->value += 1;
    saves.Commit();
    EXPECT_EQ(Stored("counter"), R"({"value":2})");
}

TEST_F(SaveTest, WhatANewerVersionHasAddedToARecordStaysThere) {
    database.WriteRaw({{"counter", R"({"later":{"a":[1]},"value":1,"text":"é\""})"}});
    {
        SaveSlot<Counter> counter{saves, "counter"};
        counter->value = 2;
        saves.Commit();
        EXPECT_EQ(Stored("counter"), R"({"value":2,"later":{"a":[1]},"text":"é\""})");
        *counter = {};
    }
    EXPECT_EQ(Stored("counter"), R"({"value":0,"later":{"a":[1]},"text":"é\""})");
}

TEST_F(SaveTest, BrokenStateTextChangesNothing) {
    database.WriteRaw({{"a", "{}"}});
    EXPECT_TRUE(database.OverwriteData(""));
    Log::Capture log;
    for (auto* broken : {"b={};,a={\"x\":;", "hello", "=;", "b={\"x;", "unknown=1"})
        EXPECT_FALSE(database.OverwriteData(broken)) << broken;
    EXPECT_EQ(database.GetState(), "a={};");
    EXPECT_TRUE(database.OverwriteData("a=1;={};c;d=;"));
    EXPECT_TRUE(log.Contains("Некорректный формат записи: ={}"));
    EXPECT_EQ(Stored("a"), "1");
}

}  // namespace
}  // namespace mapwright
