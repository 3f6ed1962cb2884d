#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace mapwright {

// Returns the content of the whole file, or nothing if it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

// The game's content, which is only read, and the folder where the player's saves, preferences and logs live.
//
// Content is named by address: "Assets/Gamedesign/Levels/Level 1.json". An address never leaves the content folder.
class Files {
public:
    // By default, the player's data is in the folder that MAPWRIGHT_DATA names or, if that isn't set, where the system
    // keeps application data; the content is in the folder "assets" beside the program or above it.
    explicit Files(std::filesystem::path dataFolder = {}, std::filesystem::path contentFolder = {});

    // Returns nothing if the file is missing or the address isn't valid. The log then names the address and, for a
    // missing file, the asker.
    std::optional<std::string> Read(std::string_view address, std::string_view asker) const;
    // As above, but a missing file isn't logged.
    std::optional<std::string> TryRead(std::string_view address) const;
    // The addresses of all files below a content folder, sorted, without the backups and hidden files that editors
    // leave there.
    std::vector<std::string> List(std::string_view folderAddress) const;
    // Returns the latest time at which a file below that folder was saved, for reloading content that is edited while
    // the game runs.
    std::filesystem::file_time_type LastSaved(std::string_view folderAddress) const;

    const std::filesystem::path& DataFolder() const { return dataFolder_; }
    std::optional<std::string> ReadData(std::string_view name) const;
    // Replaces the file atomically: whatever happens, it holds either the whole new text or still the old one.
    bool WriteData(std::string_view name, std::string_view text) const;

private:
    std::filesystem::path Locate(std::string_view address) const;

    std::filesystem::path dataFolder_, contentFolder_;
};

}  // namespace mapwright
