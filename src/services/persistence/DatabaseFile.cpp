#include "services/persistence/DatabaseFile.h"

#include <fmt/ranges.h>
#include <sqlite3.h>
#include <sys/stat.h>

#include <cerrno>
#include <chrono>
#include <ranges>
#include <set>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/ReadNumber.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "services/persistence/DatabaseService.h"

namespace mapwright {
namespace {

namespace files = std::filesystem;

struct Finalize {
    void operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
};
using Statement = std::unique_ptr<sqlite3_stmt, Finalize>;

Statement Prepare(sqlite3* connection, std::string_view sql) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(connection, sql.data(), static_cast<int>(sql.size()), &statement, nullptr);
    return Statement(statement);
}

bool Execute(sqlite3* connection, const char* sql) {
    return sqlite3_exec(connection, sql, nullptr, nullptr, nullptr) == SQLITE_OK;
}

std::string_view Column(const Statement& row, int index) {
    auto* text = reinterpret_cast<const char*>(sqlite3_column_text(row.get(), index));
    return text ? std::string_view(text, static_cast<std::size_t>(sqlite3_column_bytes(row.get(), index))) : "";
}

// Returns SQLITE_DONE, or the error of the first row that can't be read; `texts` then has the rows before it.
int ReadRows(sqlite3* connection, std::string_view sql, SavedTexts& texts) {
    auto row = Prepare(connection, sql);
    if (!row) return sqlite3_errcode(connection);
    int result;
    while ((result = sqlite3_step(row.get())) == SQLITE_ROW)
        if (sqlite3_column_type(row.get(), 1) != SQLITE_NULL) texts.emplace(Column(row, 0), Column(row, 1));
    return result;
}

// Returns SQLITE_DONE, or the error that was found.
int CheckPages(sqlite3* connection) {
    auto check = Prepare(connection, "PRAGMA quick_check(1)");
    if (!check) return sqlite3_errcode(connection);
    const auto result = sqlite3_step(check.get());
    return result != SQLITE_ROW ? result : Column(check, 0) == "ok" ? SQLITE_DONE : SQLITE_CORRUPT;
}

// True if the result means that the file is damaged; SQLITE_ERROR stands for a missing table or column. All other
// errors may be temporary.
bool SpeaksOfDamage(int result) {
    return result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR;
}

bool WriteRows(sqlite3* connection, const SavedTexts& texts) {
    auto write = Prepare(connection, "REPLACE INTO UserData (id, json) VALUES (?, ?)");
    return write && std::ranges::all_of(texts, [&](auto& record) {
               auto& [id, text] = record;
               sqlite3_bind_text64(write.get(), 1, id.data(), id.size(), SQLITE_STATIC, SQLITE_UTF8);
               sqlite3_bind_text64(write.get(), 2, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
               return sqlite3_step(write.get()) == SQLITE_DONE && sqlite3_reset(write.get()) == SQLITE_OK;
           });
}

bool WriteTogether(sqlite3* connection, const SavedTexts& texts, DatabaseFile::WriteMode mode) {
    return Execute(connection, "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; BEGIN IMMEDIATE") &&
           (mode == DatabaseFile::WriteMode::Some || Execute(connection, "DELETE FROM UserData")) &&
           WriteRows(connection, texts) && Execute(connection, "COMMIT");
}

files::path Beside(const files::path& path, std::string_view ending) { return path.string() + std::string(ending); }

// Also true if the file is missing.
bool IsEmpty(const files::path& path) {
    std::error_code error;
    return files::file_size(path, error) == 0 || error == std::errc::no_such_file_or_directory;
}

// The files of this sort (".damaged-" or ".other-") that are kept beside the store, the oldest first.
std::set<std::string> KeptFiles(const files::path& path, std::string_view sort) {
    std::error_code error;
    std::set<std::string> kept;
    for (auto& entry : files::directory_iterator(path.parent_path(), error)) {
        auto name = entry.path().string();
        if (name.ends_with("-wal")) name.resize(name.size() - 4);
        if (name.starts_with(Beside(path, sort).string())) kept.insert(name);
    }
    return kept;
}

// Escapes the characters that have a special meaning in SQLite's "file:" addresses.
std::string Escape(const std::string& path) {
    std::string escaped;
    for (char c : path) escaped += c == '%' ? "%25" : c == '?' ? "%3f" : c == '#' ? "%23" : std::string(1, c);
    return escaped;
}

}  // namespace

void DatabaseFile::Close::operator()(sqlite3* connection) const { sqlite3_close_v2(connection); }

DatabaseFile::Connection DatabaseFile::Open(const files::path& path, std::string_view access) {
    sqlite3* connection = nullptr;
    sqlite3_open_v2(fmt::format("file:{}?{}", Escape(path.string()), access).c_str(), &connection,
                    SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_URI, nullptr);
    sqlite3_busy_timeout(connection, 2000);
    return Connection(connection);
}

bool DatabaseFile::IsStrictJson(std::string_view text) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
    const auto connection = Open("json", "mode=memory");
    const auto check = Prepare(connection.get(), "SELECT json_valid(?)");
    if (!check) return false;
    sqlite3_bind_text64(check.get(), 1, text.data(), text.size(), SQLITE_STATIC, SQLITE_UTF8);
    return sqlite3_step(check.get()) == SQLITE_ROW && Column(check, 0) == "1" && Json::Parse(text);
}

SavedTexts DatabaseFile::Load() {
    SavedTexts texts;
    std::error_code error;
    leftBehind_ = Look(path_);
    state_ = State::NeedsReplacing;
    if (!files::exists(path_, error) && !error && IsEmpty(JournalPath())) return texts;
    // SQLite would throw away the journal of an empty file.
    if (!IsEmpty(path_)) {
        // A single failed read can look like damage, so damage has to show twice.
        constexpr int readings = 5;
        int damages = 0;
        for (int reading = 1; reading <= readings && state_ != State::Sound && damages < 2; ++reading) {
            if (reading > 1) std::this_thread::sleep_for(std::chrono::milliseconds(50));
            texts.clear();
            state_ = Read(texts, Journal::Read);
            damages += state_ == State::NeedsReplacing;
        }
        SavedTexts ofFileAlone;
        if (damages > 1 && !IsEmpty(JournalPath()) && Read(ofFileAlone, Journal::Ignored) == State::Sound)
            texts = std::move(ofFileAlone);
    }
    if (IsOutOfReach())
        Log::Error("DatabaseService", "{} can't be read now", path_.string());
    else if (state_ != State::Sound)
        Log::Error("DatabaseService", "{} is damaged or unreadable. Records saved from it: {}", path_.string(),
                   texts.size());
    return texts;
}

// Reading writes nothing, not even a lock or the journal's index, so it works on a full disk and in a read-only folder.
DatabaseFile::State DatabaseFile::Read(SavedTexts& texts, Journal journal) const {
    const bool isAlone = journal == Journal::Ignored || IsEmpty(JournalPath());
    const auto reader = Open(path_, isAlone ? "mode=ro&immutable=1" : "mode=ro&vfs=unix-none");
    auto* connection = reader.get();
    sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    Execute(connection, "PRAGMA locking_mode=EXCLUSIVE");
    auto result = ReadRows(connection, "SELECT id, json FROM UserData ORDER BY rowid", texts);
    if (result == SQLITE_DONE) result = CheckPages(connection);
    if (result == SQLITE_DONE) return State::Sound;
    if (!SpeaksOfDamage(result)) return texts.clear(), State::OutOfReach;
    // Without this, SQLite doesn't read a truncated file at all.
    Execute(connection, "PRAGMA writable_schema=ON");
    ReadRows(connection, "SELECT id, json FROM UserData ORDER BY rowid", texts);
    // Rows behind a damaged place can be reached from the other end.
    ReadRows(connection, "SELECT id, json FROM UserData ORDER BY rowid DESC", texts);
    return State::NeedsReplacing;
}

bool DatabaseFile::Write(const SavedTexts& texts, WriteMode mode) {
    if (IsOutOfReach()) return false;
    // Open the file before looking at it, so that it can't be replaced unnoticed in between.
    if (state_ == State::Sound && !connection_) connection_ = Open(path_, "mode=rw");
    if (state_ == State::Sound && IsSomebodyElses()) LeaveToOthers();
    const bool isWritten = state_ == State::Sound && WriteIn(texts, mode);
    return state_ == State::NeedsReplacing && mode == WriteMode::All ? Replace(texts) : isWritten;
}

bool DatabaseFile::WriteIn(const SavedTexts& texts, WriteMode mode) {
    if (!connection_) connection_ = Open(path_, "mode=rw");
    const bool isWritten = WriteTogether(connection_.get(), texts, mode);
    if (isWritten) {
        // SQLite silently reads a damaged journal as a shorter one, so leave no progress in the journal.
        sqlite3_wal_checkpoint_v2(connection_.get(), nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
    } else {
        auto error = sqlite3_errcode(connection_.get());
        Log::Error("DatabaseService", "Failed to save {}: {}", fmt::join(std::views::keys(texts), ", "),
                   sqlite3_errmsg(connection_.get()));
        // Even if the old file can't be changed, its folder may accept a new one.
        if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB || error == SQLITE_READONLY)
            state_ = State::NeedsReplacing;
    }
    const auto found = Look(path_);
    // If the file was deleted or replaced, the texts went into the old one, which no longer has a name, and the file
    // found here is somebody else's.
    const bool hasMoved = HasMoved();
    if (hasMoved)
        LeaveToOthers();
    else
        leftBehind_ = found;
    if (!isWritten) connection_.reset();
    return isWritten && !hasMoved;
}

void DatabaseFile::LeaveToOthers() {
    Log::Warning("DatabaseService", "{} was deleted or changed by somebody else. It is written anew", path_.string());
    state_ = State::NeedsReplacing;
}

// The new file is complete before it takes the old one's place.
bool DatabaseFile::Replace(const SavedTexts& texts) {
    connection_.reset();
    auto newPath = Beside(path_, ".new");
    std::error_code error;
    files::create_directories(path_.parent_path(), error);
    files::remove(newPath, error);
    auto made = Open(newPath, "mode=rwc");
    if (!Execute(made.get(), "CREATE TABLE IF NOT EXISTS UserData (id TEXT PRIMARY KEY, json TEXT)") ||
        !WriteTogether(made.get(), texts, WriteMode::All)) {
        Log::Error("DatabaseService", "A new {} can't be made: {}", path_.string(), sqlite3_errmsg(made.get()));
        return false;
    }
    made.reset();
    const auto found = Look(newPath);
    if (!KeepOldFile()) return false;
    files::rename(newPath, path_, error);
    if (error) {
        Log::Error("DatabaseService", "{} can't be replaced: {}", path_.string(), error.message());
        return false;
    }
    leftBehind_ = found;
    state_ = State::Sound;
    return true;
}

bool DatabaseFile::KeepOldFile() {
    std::error_code error;
    if (!files::exists(path_, error) && IsEmpty(JournalPath())) return true;
    const bool isOtherSave = IsSomebodyElses() && HoldsSoundSave();
    const std::string_view sort = isOtherSave ? ".other-" : ".damaged-";
    // The number is the current time in seconds, but always above the earlier numbers, so that a wrong clock can't
    // change the order.
    std::int64_t number = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
    for (auto& name : KeptFiles(path_, sort))
        number = std::max(number, ReadNumber<std::int64_t>(name.substr(name.rfind('-') + 1)).value_or(0) + 1);
    const auto kept = Beside(path_, fmt::format("{}{}", sort, number));
    for (auto* ending : {"", "-wal"}) {
        if (!files::exists(Beside(path_, ending), error)) continue;
        // A hard link costs no space and leaves no moment without a file.
        files::create_hard_link(Beside(path_, ending), Beside(kept, ending), error);
        if (error) files::copy_file(Beside(path_, ending), Beside(kept, ending), error);
        if (!error) continue;
        Log::Error("DatabaseService", "The old {} can't be kept: {}", path_.string(), error.message());
        return false;
    }
    files::remove(JournalPath(), error);
    files::remove(Beside(path_, "-shm"), error);
    Log::Warning("DatabaseService", "The old file is kept as {}", kept.string());
    ForgetOldestKept(sort);
    if (isOtherSave && otherSave_.empty()) otherSave_ = kept.filename().string();
    return true;
}

// Whether the file is a sound save, for example from another device or a backup.
bool DatabaseFile::HoldsSoundSave() const {
    SavedTexts texts;
    return Read(texts, Journal::Read) == State::Sound && !texts.empty();
}

// A fault that comes back at each start must not fill the disk.
void DatabaseFile::ForgetOldestKept(std::string_view sort) const {
    constexpr std::size_t newest = 10;
    std::error_code error;
    auto kept = KeptFiles(path_, sort);
    kept.erase((path_.parent_path() / otherSave_).string());  // the player is told that it is there
    for (; kept.size() > newest; kept.erase(kept.begin()))
        for (auto* ending : {"", "-wal"}) files::remove(Beside(*kept.begin(), ending), error);
}

// A file with the same content counts as ours: keeping it aside would only push out older ones that differ.
bool DatabaseFile::IsSomebodyElses() {
    const auto found = TracesOf(path_);
    if (!found || !leftBehind_.traces) return false;
    if (found == leftBehind_.traces && found != Traces{} && !HasMoved()) return false;
    connection_.reset();
    return found == Traces{} || Look(path_).content != leftBehind_.content;
}

// Whether the file behind the open connection was deleted or replaced.
bool DatabaseFile::HasMoved() const {
    int hasMoved = 0;
    if (connection_) sqlite3_file_control(connection_.get(), "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    return hasMoved != 0;
}

DatabaseFile::Sight DatabaseFile::Look(const files::path& path) {
    const auto content = std::hash<std::string>()(ReadFile(path).value_or(""));
    return {TracesOf(path), content};
}

std::optional<DatabaseFile::Traces> DatabaseFile::TracesOf(const files::path& path) {
    struct stat file{};
    if (stat(path.c_str(), &file) != 0) return errno == ENOENT ? std::optional(Traces{}) : std::nullopt;
    return Traces{static_cast<std::int64_t>(file.st_dev), static_cast<std::int64_t>(file.st_ino), file.st_size,
                  file.st_mtim.tv_sec, file.st_mtim.tv_nsec};
}

files::path DatabaseFile::JournalPath() const { return Beside(path_, "-wal"); }

}  // namespace mapwright
