#pragma once
#include <condition_variable>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

struct sqlite3;

namespace mapwright {

// Record ids with their JSON texts.
using SavedTexts = std::map<std::string, std::string, std::less<>>;

// The one store of the player's progress: a JSON text under each record id, in one database file.
//
// The file is read once, when the game starts. From then on the texts in memory are the truth for reads, and a writer
// thread brings every change to the file, in order, each batch in one transaction: what was written together is found
// together after any end of the process. What can't be written is kept and tried again.
class DatabaseService {
public:
    explicit DatabaseService(std::filesystem::path folder);
    ~DatabaseService();  // writes what is still waiting
    DatabaseService(const DatabaseService&) = delete;
    DatabaseService& operator=(const DatabaseService&) = delete;

    std::optional<std::string> TryReadRaw(std::string_view id) const;

    // Texts that are no finished JSON document are refused with a log line, and so are the others of their batch.
    bool WriteRaw(SavedTexts texts);

    // Waits until everything written so far is in the file. False when the file doesn't take it.
    bool Flush();

    // The whole store as one text, for support and for the debug console.
    std::string GetState() const;
    // Replaces the whole store by such a text. A text that isn't sound changes nothing.
    bool OverwriteData(std::string_view state);
    void ClearDatabase();
};

}  // namespace mapwright
