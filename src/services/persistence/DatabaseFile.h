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

// The file of the save store. Where it is missing, damaged or somebody else's work, the next write makes it anew in one
// step, and what stood there is kept beside it: as "damaged", or as "other" if it is a sound save of somebody else.
class DatabaseFile {
public:
    explicit DatabaseFile(std::filesystem::path path) : path_(std::move(path)) {}

    // Everything that can still be read. Nothing on the disk changes.
    SavedTexts Load();
    // The last Load was kept from reading, as by a lack of rights or a failing disk. That says nothing of what the file
    // holds, so nothing is written until a Load succeeds.
    bool IsOutOfReach() const { return state_ == State::OutOfReach; }

    enum class WriteMode { Some, All };
    // After any end of the process the file holds either all of these texts or none of them.
    bool Write(const SavedTexts& texts, WriteMode mode);

    // The name under which the first save of somebody else is kept, if this game has found one.
    const std::string& OtherSave() const { return otherSave_; }

    // Whether the next write has to bring all texts.
    bool NeedsAllTexts() const { return state_ == State::ToBeMade; }

    // Our own reader understands the text and needs none of its liberties for that, so others understand it too.
    static bool IsStrictJson(std::string_view text);

private:
    struct Close {
        void operator()(sqlite3* connection) const;
    };
    using Connection = std::unique_ptr<sqlite3, Close>;

    enum class State { ToBeMade, Sound, OutOfReach };
    // What differs once somebody else has deleted, replaced or touched a file. All zero for one that is gone.
    using Traces = std::array<std::int64_t, 5>;
    struct Sight {
        std::optional<Traces> traces;  // nothing where nobody may look
        std::size_t content = 0;       // its hash
    };
    // A journal that a kill has left belongs to the file, unless another one was put in that one's place.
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
    State state_ = State::ToBeMade;
    Sight leftBehind_;  // by this game
    std::string otherSave_;
};

}  // namespace mapwright
