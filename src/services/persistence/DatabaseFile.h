#pragma once
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct sqlite3;

namespace mapwright {

// Record ids with their JSON texts.
using SavedTexts = std::map<std::string, std::string, std::less<>>;

// The file of the save store. Where it is missing or damaged, the next write makes it anew in one step, and what stood
// there is kept beside it.
class DatabaseFile {
public:
    explicit DatabaseFile(std::filesystem::path path) : path_(std::move(path)) {}

    // Everything that can still be read. Nothing on the disk changes.
    SavedTexts Load();

    enum class WriteMode { Some, All };
    // After any end of the process the file holds either all of these texts or none of them.
    bool Write(const SavedTexts& texts, WriteMode mode);

    // Whether the next write has to bring all texts.
    bool NeedsAllTexts() const { return !isSound_; }

    // Our own reader understands the text and needs none of its liberties for that, so others understand it too.
    static bool IsStrictJson(std::string_view text);

private:
    struct Close {
        void operator()(sqlite3* connection) const;
    };
    using Connection = std::unique_ptr<sqlite3, Close>;

    static Connection Open(const std::filesystem::path& path, std::string_view access);
    bool Read(SavedTexts& texts) const;
    bool Replace(const SavedTexts& texts);
    bool KeepOldFile() const;
    std::filesystem::path Journal() const;

    std::filesystem::path path_;
    Connection connection_;
    bool isSound_ = false;
};

}  // namespace mapwright
