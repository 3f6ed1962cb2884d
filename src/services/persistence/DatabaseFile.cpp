#include "services/persistence/DatabaseFile.h"

#include <sqlite3.h>

#include <chrono>
#include <ranges>

#include "engine/base/Log.h"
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

// False when a row can't be read; the texts before it are there.
bool ReadRows(sqlite3* connection, std::string_view sql, SavedTexts& texts) {
    auto row = Prepare(connection, sql);
    while (row) {
        auto result = sqlite3_step(row.get());
        if (result != SQLITE_ROW) return result == SQLITE_DONE;
        if (sqlite3_column_type(row.get(), 1) != SQLITE_NULL) texts.emplace(Column(row, 0), Column(row, 1));
    }
    return false;
}

bool IsIntact(sqlite3* connection) {
    auto check = Prepare(connection, "PRAGMA quick_check(1)");
    return check && sqlite3_step(check.get()) == SQLITE_ROW && Column(check, 0) == "ok";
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

// Or missing.
bool IsEmpty(const files::path& path) {
    std::error_code error;
    return files::file_size(path, error) == 0 || error == std::errc::no_such_file_or_directory;
}

// A path as part of an address, where these characters would end it.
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
    if (!files::exists(path_, error) && !error && IsEmpty(Journal())) return texts;
    // SQLite would throw away the journal of an empty file.
    isSound_ = !IsEmpty(path_) && Read(texts);
    if (!isSound_)
        Log::Error("DatabaseService", "{} is damaged or unreadable. Records saved from it: {}", path_.string(),
                   texts.size());
    return texts;
}

// Reading writes nothing, not even a lock or the journal's index, so it works on a full disk and in a read-only folder.
bool DatabaseFile::Read(SavedTexts& texts) const {
    const auto reader = Open(path_, IsEmpty(Journal()) ? "mode=ro&immutable=1" : "mode=ro&vfs=unix-none");
    auto* connection = reader.get();
    sqlite3_db_config(connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    Execute(connection, "PRAGMA locking_mode=EXCLUSIVE");
    if (ReadRows(connection, "SELECT id, json FROM UserData ORDER BY rowid", texts) && IsIntact(connection))
        return true;
    // Else a file that is too short isn't read at all.
    Execute(connection, "PRAGMA writable_schema=ON");
    ReadRows(connection, "SELECT id, json FROM UserData ORDER BY rowid", texts);
    // What lies behind a damaged place can be reached from the other end.
    ReadRows(connection, "SELECT id, json FROM UserData ORDER BY rowid DESC", texts);
    return false;
}

bool DatabaseFile::Write(const SavedTexts& texts, WriteMode mode) {
    if (!isSound_) return Replace(texts);
    if (!connection_) connection_ = Open(path_, "mode=rw");
    if (WriteTogether(connection_.get(), texts, mode)) {
        // SQLite takes a damaged journal for a shorter one and says nothing, so no progress is left lying in it.
        sqlite3_wal_checkpoint_v2(connection_.get(), nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
        return true;
    }

    auto error = sqlite3_errcode(connection_.get());
    Log::Error("DatabaseService", "Failed to save {}: {}", fmt::join(std::views::keys(texts), ", "),
               sqlite3_errmsg(connection_.get()));
    isSound_ = error != SQLITE_CORRUPT && error != SQLITE_NOTADB;
    connection_.reset();
    return false;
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
        Log::Error("DatabaseService", "Failed to make a new {}: {}", path_.string(), sqlite3_errmsg(made.get()));
        return false;
    }
    made.reset();
    if (!KeepOldFile()) return false;
    files::rename(newPath, path_, error);
    if (error) Log::Error("DatabaseService", "Failed to replace {}: {}", path_.string(), error.message());
    return isSound_ = !error;
}

bool DatabaseFile::KeepOldFile() const {
    std::error_code error;
    if (!files::exists(path_, error) && IsEmpty(Journal())) return true;
    auto second = std::chrono::system_clock::to_time_t(std::chrono::system_clock::now());
    files::path kept;
    do { kept = Beside(path_, fmt::format(".damaged-{}", second++)); } while (files::exists(kept, error));
    for (auto* ending : {"", "-wal"}) {
        if (!files::exists(Beside(path_, ending), error)) continue;
        // A second name costs no space and leaves no moment without a file.
        files::create_hard_link(Beside(path_, ending), Beside(kept, ending), error);
        if (error) files::copy_file(Beside(path_, ending), Beside(kept, ending), error);
        if (!error) continue;
        Log::Error("DatabaseService", "Failed to keep the damaged {}: {}", path_.string(), error.message());
        return false;
    }
    files::remove(Journal(), error);
    files::remove(Beside(path_, "-shm"), error);
    Log::Warning("DatabaseService", "The damaged file is kept as {}", kept.string());
    return true;
}

files::path DatabaseFile::Journal() const { return Beside(path_, "-wal"); }

}  // namespace mapwright
