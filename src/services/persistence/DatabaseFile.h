#pragma once
#include <array>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct sqlite3;

namespace mapwright {

// Record ids with their JSON texts.
using SavedTexts = std::map<std::string, std::string, std::less<>>;

// The file of the save store. If it is missing, damaged or was changed by somebody else, the next write replaces it in
// one step and keeps the old file beside it: as "damaged", or as "other" if it is somebody else's sound save.
class DatabaseFile {
public:
    explicit DatabaseFile(std::filesystem::path path) : path_(std::move(path)) {}

    // Returns everything that can still be read. Nothing on the disk changes.
    SavedTexts Load();
    // True if the last Load couldn't read the file, for example without permission or on a failing disk. The file may
    // still hold a good save, so nothing is written until a Load succeeds.
    bool IsOutOfReach() const { return state_ == State::OutOfReach; }

    enum class WriteMode { Some, All };
    // However the process ends, the file holds either all of these texts or none of them.
    bool Write(const SavedTexts& texts, WriteMode mode);

    // The name of the file that keeps somebody else's save, the first one found in this run; empty if there was none.
    const std::string& OtherSave() const { return otherSave_; }

    // Whether the next write has to include all texts.
    bool NeedsAllTexts() const { return state_ == State::NeedsReplacing; }

    // Whether the text is valid for any JSON reader, not only for our own lenient one.
    static bool IsStrictJson(std::string_view text);

private:
    struct Close {
        void operator()(sqlite3* connection) const;
    };
    using Connection = std::unique_ptr<sqlite3, Close>;

    enum class State { NeedsReplacing, Sound, OutOfReach };
    // Properties of a file that change when somebody else deletes, replaces or touches it. All zero if the file is
    // gone.
    using Traces = std::array<std::int64_t, 5>;
    struct Sight {
        std::optional<Traces> traces;  // nothing if the file can't be examined
        std::size_t content = 0;       // its hash
    };
    // A journal that a killed game has left belongs to the file, unless the file has been replaced since.
    enum class Journal { Read, Ignored };

    static Connection Open(const std::filesystem::path& path, std::string_view access);
    State Read(SavedTexts& texts, Journal journal) const;
    bool WriteIn(const SavedTexts& texts, WriteMode mode);
    bool Replace(const SavedTexts& texts);
    bool KeepOldFile();
    void ForgetOldestKept(std::string_view sort) const;
    bool HoldsSoundSave() const;
    bool IsSomebodyElses();
    bool HasMoved() const;
    void LeaveToOthers();
    static Sight Look(const std::filesystem::path& path);
    static std::optional<Traces> TracesOf(const std::filesystem::path& path);
    std::filesystem::path JournalPath() const;

    std::filesystem::path path_;
    Connection connection_;
    State state_ = State::NeedsReplacing;
    Sight leftBehind_;  // the file as this game last read or wrote it
    std::string otherSave_;
};

}  // namespace mapwright
