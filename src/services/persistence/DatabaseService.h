#pragma once
#include <condition_variable>
#include <cstdint>
#include <filesystem>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <thread>

#include "services/persistence/DatabaseFile.h"

namespace mapwright {

// The one store of the player's progress: a JSON text under each record id, in the file "UserData.db".
//
// The file is read once, at startup. After that, reads use the texts in memory, and a writer thread writes all changes
// to the file in order, each batch in one transaction: however the process ends, texts that were written together are
// found together. Changes that can't be written are kept and tried again.
class DatabaseService {
public:
    explicit DatabaseService(const std::filesystem::path& folder);
    ~DatabaseService();  // writes what is still waiting
    DatabaseService(const DatabaseService&) = delete;
    DatabaseService& operator=(const DatabaseService&) = delete;

    // Throws while the file is out of reach, for example without permission, so that no new game replaces an existing
    // save. If it was out of reach at startup, all records look new until this succeeds, and no changes are kept.
    void RequireSave();

    std::optional<std::string> TryReadRaw(std::string_view id) const;
    SavedTexts ReadAll() const;

    // If one of the texts isn't a complete JSON document, the whole batch is refused with a log line.
    bool WriteRaw(SavedTexts texts);
    // Does the same without that check, for texts that come straight from a record.
    void Write(SavedTexts texts);
    // Changes a text in memory at once, but in the file only together with the next Write or Flush.
    void Hold(std::string id, std::string text);

    // Waits until everything written so far is in the file. Returns false if that fails.
    bool Flush();
    // True after several failed writes in a row, for example on a full disk.
    bool KeepsFailing() const;

    // The name of the file with a save that somebody else, such as another device, had put in place of ours; empty if
    // there is none. The store remembers it until the player has been told.
    std::string OtherSave() const;
    void ForgetOtherSave();

    // The whole store as one text, for support and for the debug console.
    std::string GetState() const;
    // Replaces the whole store with such a text, and keeps a copy of the present save in it. Changes nothing if the
    // text isn't sound or has no record in common with the present save.
    bool OverwriteData(std::string_view state);
    void ClearDatabase();
    // Grows each time the whole store is replaced. Records read before a replacement must not be written after it.
    int Edition() const;
    // Call this after converting stored texts: records that were read before aren't saved until they are read again,
    // see SaveService::ReadRestoredRecords.
    void BeginEdition();

private:
    struct Changes {
        std::set<std::string, std::less<>> ids;
        bool all = false;

        bool Any() const { return all || !ids.empty(); }
    };
    void Change(std::string id, std::string text);
    void ReplaceAll(SavedTexts texts);
    void WriteChanges();
    void NoteOtherSave();
    SavedTexts TextsOf(const Changes& changes) const;

    DatabaseFile file_;  // belongs to the writer thread
    bool isOtherSaveNoted_ = false;
    mutable std::mutex mutex_;
    std::condition_variable wake_, attempted_;
    SavedTexts texts_;
    Changes waiting_;
    int edition_ = 0;
    std::int64_t startedAttempts_ = 0, lastFailedAttempt_ = 0, wantedAttempt_ = 0;
    int failuresInARow_ = 0;
    bool isHeld_ = false;
    bool isWriting_ = false;
    bool isEnding_ = false;
    bool isOutOfReach_ = false;
    std::thread writer_;
};

}  // namespace mapwright
