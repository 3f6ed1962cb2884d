#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <random>
#include <set>

#include "FullDisk.h"
#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "engine/data/TemporaryFolder.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {
namespace {

namespace files = std::filesystem;

struct Progress {
    std::int64_t claims = 0;
    std::string ballast;
    void Fields(auto& field) {
        field("claims", claims);
        field("ballast", ballast);
    }
};

constexpr const char* ids[] = {"wallet", "inventory", "feature"};

std::vector<Progress> ReadProgress(const files::path& folder) {
    DatabaseService database(folder);
    std::vector<Progress> found;
    for (auto* id : ids) found.push_back(ReadJson<Progress>(database.TryReadRaw(id).value_or("")));
    return found;
}

// Makes claims without end. Each one changes all three records, and is reported once it is committed.
[[noreturn]] void Play(const files::path& folder, int report) {
    DatabaseService database(folder);
    SaveService saves(database);
    SaveSlot<Progress> records[] = {{saves, ids[0]}, {saves, ids[1]}, {saves, ids[2]}};
    for (double now = UptimeSeconds();; now += 11) {
        for (auto& record : records) {
            record->claims += 1;
            record->ballast.assign(static_cast<std::size_t>(record->claims * 7919 % 20'000), 'x');
        }
        if (saves.CommitAndWait() && write(report, &records[0]->claims, sizeof(std::int64_t)) < 0) _exit(1);
        saves.Tick(now);
    }
}

// tools/checks/kill_saves does the same to the real game.
TEST(Loss, KilledAtAnyMomentEverythingCommittedIsThereAndAgrees) {
    TemporaryFolder folder;
    std::mt19937 random(std::random_device{}());
    std::int64_t committed = 0;
    for (int round = 0; round < 20; ++round) {
        int report[2];
        ASSERT_EQ(pipe(report), 0);
        auto player = fork();
        if (player == 0) Play(folder.Path(), report[1]);
        close(report[1]);
        // A kill before the first commit would test nothing.
        EXPECT_EQ(read(report[0], &committed, sizeof committed), ssize_t{sizeof committed});
        usleep(std::uniform_int_distribution(0u, 20'000u)(random));
        kill(player, SIGKILL);
        waitpid(player, nullptr, 0);
        for (std::int64_t claim; read(report[0], &claim, sizeof claim) == sizeof claim;) committed = claim;
        close(report[0]);

        auto found = ReadProgress(folder.Path());
        EXPECT_GE(found[0].claims, committed);
        for (auto& record : found) EXPECT_EQ(record.claims, found[0].claims);
        committed = found[0].claims;
    }
    EXPECT_GT(committed, 0);
}

class DamageTest : public testing::Test {
protected:
    DamageTest() {
        DatabaseService database(folder.Path());
        SavedTexts texts;
        for (int number = 0; number < 100; ++number)
            texts[fmt::format("record{}", number)] = fmt::format("[\"{}\"]", std::string(3000, 'a'));
        database.WriteRaw(texts);
    }
    std::size_t RecordsAfterRestart() {
        DatabaseService database(folder.Path());
        return static_cast<std::size_t>(std::ranges::count(database.GetState(), ';'));
    }
    // As a kill in the middle of a save leaves it: "record1" is newer in the journal than in the file.
    void LeaveChangeInJournal() {
        sqlite3* connection = nullptr;
        sqlite3_open(file.c_str(), &connection);
        sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        sqlite3_exec(connection, "REPLACE INTO UserData VALUES ('record1', '[1]')", nullptr, nullptr, nullptr);
        sqlite3_close(connection);
    }
    // Plays in a process of its own that has no rights, since tests may run as root.
    static bool SucceedsWithoutRights(const std::function<bool()>& play) {
        const auto player = fork();
        if (player == 0) _exit((geteuid() != 0 || setuid(65534) == 0) && play() ? 0 : 1);
        int result = 0;
        waitpid(player, &result, 0);
        return WEXITSTATUS(result) == 0;
    }
    std::size_t KeptFiles(std::string_view sort = ".damaged-") {
        return static_cast<std::size_t>(
            std::ranges::count_if(files::directory_iterator(folder.Path()),
                                  [&](auto& entry) { return entry.path().string().find(sort) != std::string::npos; }));
    }

    TemporaryFolder folder;
    files::path file = folder.Path() / "UserData.db", journal = folder.Path() / "UserData.db-wal";
};

TEST_F(DamageTest, TruncatedFileGivesWhatIsLeftOfIt) {
    files::resize_file(file, files::file_size(file) / 2);
    Log::Capture log;
    auto saved = RecordsAfterRestart();
    EXPECT_GT(saved, 20u);
    EXPECT_TRUE(log.Contains("is damaged or unreadable"));
    EXPECT_EQ(KeptFiles(), 1u);
    EXPECT_EQ(RecordsAfterRestart(), saved);
    EXPECT_EQ(KeptFiles(), 1u);
}

TEST_F(DamageTest, GarbageIsKeptAsideAndTheGameStartsAnew) {
    for (auto size : {0, 100, 50'000}) {
        std::ofstream(file, std::ios::trunc) << std::string(static_cast<std::size_t>(size), 'z');
        Log::Capture log;
        EXPECT_EQ(RecordsAfterRestart(), 0u);
        EXPECT_TRUE(log.Contains("is damaged or unreadable"));
        EXPECT_GE(KeptFiles(), 1u);
    }
    // Even if this happened at each start, the disk must not fill up.
    for (int start = 0; start < 12; ++start) {
        std::ofstream(file, std::ios::trunc) << "z";
        Log::Capture log;
        RecordsAfterRestart();
    }
    EXPECT_EQ(KeptFiles(), 10u);
}

TEST_F(DamageTest, DamageDuringPlayCostsNothing) {
    DatabaseService database(folder.Path());
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(0) << std::string(40'000, 'z');
    Log::Capture log;
    SavedTexts texts;
    for (int number = 0; number < 100; ++number) texts[fmt::format("record{}", number)] = "[]";
    database.WriteRaw(texts);
    database.WriteRaw({{"new", "{}"}});
    EXPECT_TRUE(database.Flush());
    EXPECT_EQ(DatabaseFile(file).Load().size(), 101u);
}

TEST_F(DamageTest, AFileThatIsDeletedOrReplacedUnderTheGameIsWrittenAnewWithAllRecords) {
    const auto other = folder.Path() / "other.db";
    DatabaseFile(other).Write({{"record1", "[]"}}, DatabaseFile::WriteMode::All);
    const std::function<void()> troubles[] = {
        [&] { files::remove(file); },
        [&] { files::rename(file, folder.Path() / "moved.db"); },
        [&] { files::copy_file(other, file, files::copy_options::overwrite_existing); },
        [&] { files::rename(other, file); },
    };
    DatabaseService database(folder.Path());
    int number = 0;
    for (auto& cause : troubles) {
        cause();
        Log::Capture log;
        database.WriteRaw({{"new", fmt::format("[{}]", ++number)}});
        EXPECT_TRUE(database.Flush());
        EXPECT_TRUE(log.Contains("deleted or changed by somebody else"));
        EXPECT_EQ(DatabaseFile(file).Load(), database.ReadAll());
    }
}

TEST_F(DamageTest, TheSoundSaveOfAnotherDeviceIsKeptApartFromDamagedOnes) {
    const auto other = folder.Path() / "other.db";
    DatabaseFile(other).Write({{"record1", "[]"}}, DatabaseFile::WriteMode::All);
    for (bool isNewGame : {false, true}) {
        if (isNewGame) files::remove(file);
        DatabaseService database(folder.Path());
        files::copy_file(other, file, files::copy_options::overwrite_existing);
        Log::Capture log;
        database.WriteRaw({{"new", "[]"}});
        EXPECT_TRUE(database.Flush());
        EXPECT_EQ(DatabaseFile(folder.Path() / database.OtherSave()).Load(), (SavedTexts{{"record1", "[]"}}));
        EXPECT_EQ(DatabaseFile(file).Load(), database.ReadAll());
    }
    EXPECT_EQ(KeptFiles(".db.other-"), 2u);
    EXPECT_EQ(KeptFiles(), 0u);
}

TEST_F(DamageTest, TheSaveThatThePlayerIsToldOfStaysWhileTwoDevicesTakeTurns) {
    DatabaseService database(folder.Path());
    Log::Capture log;
    const auto other = folder.Path() / "other.db";
    for (int turn = 0; turn < 15; ++turn) {
        DatabaseFile(other).Write({{"turn", std::to_string(turn)}}, DatabaseFile::WriteMode::All);
        files::copy_file(other, file, files::copy_options::overwrite_existing);
        database.WriteRaw({{"record", std::to_string(turn)}});
        ASSERT_TRUE(database.Flush());
    }
    EXPECT_EQ(DatabaseFile(folder.Path() / database.OtherSave()).Load(), (SavedTexts{{"turn", "0"}}));
    // Besides that one, the newest kept files stay.
    std::set<std::string> turns;
    for (auto& entry : std::vector(files::directory_iterator(folder.Path()), {}))
        if (entry.path().string().find(".db.other-") != std::string::npos)
            turns.insert(DatabaseFile(entry.path()).Load()["turn"]);
    EXPECT_EQ(turns, (std::set<std::string>{"0", "5", "6", "7", "8", "9", "10", "11", "12", "13", "14"}));
}

TEST_F(DamageTest, AFileThatIsDeletedDuringAWriteIsWrittenAnewByTheNext) {
    DatabaseService database(folder.Path());
    Log::Capture log;
    for (unsigned round = 0; round < 50; ++round) {
        database.WriteRaw({{"record1", fmt::format("[{}]", round)}});
        usleep(round * 20);
        files::remove(file);
        database.Flush();
        database.WriteRaw({{"record2", fmt::format("[{}]", round)}});
        EXPECT_TRUE(database.Flush() || database.Flush());
        ASSERT_EQ(DatabaseFile(file).Load(), database.ReadAll()) << round;
    }
}

TEST_F(DamageTest, ASaveThatAnotherDevicePutsThereDuringAWriteIsMixedWithNoOther) {
    DatabaseService database(folder.Path());
    Log::Capture log;
    const auto other = folder.Path() / "other.db";
    for (unsigned round = 0; round < 50; ++round) {
        const SavedTexts texts{{"other", fmt::to_string(round)}};
        DatabaseFile(other).Write(texts, DatabaseFile::WriteMode::All);
        database.WriteRaw({{"record1", fmt::format("[{}]", round)}});
        usleep(round * 20);
        files::rename(other, file);
        database.Flush();
        database.WriteRaw({{"record2", fmt::format("[{}]", round)}});
        ASSERT_TRUE(database.Flush());
        ASSERT_EQ(DatabaseFile(file).Load(), database.ReadAll()) << round;
        std::vector<SavedTexts> kept;
        for (auto& entry : std::vector(files::directory_iterator(folder.Path()), {})) {
            const auto name = entry.path().string();
            if (name.find(".db.other-") == name.npos) continue;
            if (!name.ends_with("-wal")) kept.push_back(DatabaseFile(name).Load());
            files::remove(entry);
        }
        ASSERT_EQ(kept, std::vector{texts}) << round;
    }
}

TEST_F(DamageTest, FullDiskKeepsTheOldTextsAndTakesTheNewOnesLater) {
    DatabaseService database(folder.Path());
    std::optional<FullDisk> full(40'000);
    {
        Log::Capture log;
        database.WriteRaw({{"record1", fmt::format("[\"{}\"]", std::string(100'000, 'b'))}, {"record2", "[]"}});
        EXPECT_FALSE(database.Flush());
        EXPECT_TRUE(log.Contains("Failed to save record1, record2: "));
    }
    EXPECT_EQ(database.TryReadRaw("record2"), "[]");
    EXPECT_EQ(DatabaseFile(file).Load()["record2"].size(), 3004u);
    full.reset();
    EXPECT_TRUE(database.Flush());
    EXPECT_EQ(DatabaseFile(file).Load()["record2"], "[]");
}

TEST_F(DamageTest, StartOnAFullDiskReadsTheJournalToo) {
    LeaveChangeInJournal();
    std::optional<FullDisk> full(4096);
    DatabaseService database(folder.Path());
    full.reset();
    EXPECT_EQ(database.TryReadRaw("record1"), "[1]");
}

TEST_F(DamageTest, NothingIsLeftInTheJournalAfterASave) {
    DatabaseService database(folder.Path());
    database.WriteRaw({{"record1", "[1]"}});
    database.Flush();
    std::ofstream(journal) << std::string(5000, 'z');
    EXPECT_EQ(DatabaseFile(file).Load()["record1"], "[1]");
}

TEST_F(DamageTest, JournalOfAnEmptiedFileIsKeptAsideWithIt) {
    LeaveChangeInJournal();
    files::resize_file(file, 0);
    Log::Capture log;
    EXPECT_EQ(RecordsAfterRestart(), 0u);
    EXPECT_EQ(KeptFiles(), 2u);
}

TEST_F(DamageTest, ASaveThatIsCopiedInDoesntSufferFromTheJournalOfTheOneBefore) {
    LeaveChangeInJournal();
    const auto other = folder.Path() / "other.db";
    DatabaseFile(other).Write({{"record1", "[2]"}, {"record2", "[2]"}}, DatabaseFile::WriteMode::All);
    files::rename(other, file);
    Log::Capture log;
    EXPECT_EQ(RecordsAfterRestart(), 2u);
    EXPECT_EQ(DatabaseFile(file).Load()["record1"], "[2]");
}

TEST_F(DamageTest, WhoeverTouchesTheFileAfterEachWritePushesNoKeptFileOut) {
    DatabaseService database(folder.Path());
    for (int round = 0; round < 12; ++round) {
        files::copy_file(file, folder.Path() / "copy");
        files::rename(folder.Path() / "copy", file);
        database.WriteRaw({{"record1", fmt::format("[{}]", round)}});
        EXPECT_TRUE(database.Flush());
        ASSERT_EQ(DatabaseFile(file).Load(), database.ReadAll());
    }
    EXPECT_EQ(KeptFiles(), 0u);
}

TEST_F(DamageTest, AFileThatBelongsToSomebodyElseIsReplacedWhereTheFolderTakesANewOne) {
    files::permissions(folder.Path(), files::perms(0777));
    files::permissions(file, files::perms(0444));
    EXPECT_TRUE(SucceedsWithoutRights([&] {
        Log::Capture log;
        DatabaseService database(folder.Path());
        database.WriteRaw({{"record1", "[1]"}});
        return database.Flush() && DatabaseFile(file).Load() == database.ReadAll();
    }));
    EXPECT_EQ(RecordsAfterRestart(), 100u);
}

TEST_F(DamageTest, ReadOnlyFolderIsReadAndPlayedFrom) {
    LeaveChangeInJournal();
    files::permissions(folder.Path(), files::perms(0555));
    files::permissions(file, files::perms(0444));
    EXPECT_TRUE(SucceedsWithoutRights([&] {
        Log::Capture log;
        DatabaseService database(folder.Path());
        const bool hasReadJournal = database.TryReadRaw("record1") == "[1]";
        database.WriteRaw({{"record1", "[]"}});
        return hasReadJournal && !database.Flush() && log.Contains("Failed to save record1") &&
               database.TryReadRaw("record1") == "[]" && database.TryReadRaw("record2").has_value();
    }));
    files::permissions(folder.Path(), files::perms(0755));
    EXPECT_EQ(RecordsAfterRestart(), 100u);
}

}  // namespace
}  // namespace mapwright
