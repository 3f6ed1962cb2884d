#include "engine/data/Files.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <pwd.h>
#include <unistd.h>

#include <fstream>

#include "engine/base/Log.h"
#include "engine/data/PlaceOfName.h"

namespace mapwright {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view contentPrefix = "Assets/";

fs::path TakeSdlPath(char* text) {
    fs::path path = text ? text : "";
    SDL_free(text);
    return path;
}

fs::path UsualDataFolder() {
    if (const char* chosen = std::getenv("MAPWRIGHT_DATA"); chosen && *chosen) return chosen;
    if (auto folder = TakeSdlPath(SDL_GetPrefPath("", "Mapwright")); !folder.empty()) return folder;
    // Without HOME, the system still knows the player's home folder.
    const auto* player = getpwuid(getuid());
    return fs::path(player && player->pw_dir ? player->pw_dir : "/") / ".local/share/Mapwright";
}

fs::path UsualContentFolder() {
    for (auto folder = TakeSdlPath(SDL_GetBasePath()).parent_path();; folder = folder.parent_path()) {
        if (fs::is_directory(folder / "assets")) return folder / "assets";
        if (!folder.has_relative_path()) return "assets";
    }
}

// Backups and hidden files aren't listed. Any other file is, since it may be a mistake to report, such as a document
// that was saved as "a.json.txt".
bool IsKeptByAnEditor(const fs::path& file) {
    const auto name = file.filename().string();
    return name.starts_with('.') || name.starts_with('#') || name.ends_with('~') || name.ends_with(".bak") ||
           name.ends_with(".orig");
}

// Waits until the file is on the disk. If it were renamed before that, a power cut could leave it empty.
bool ReachDisk(const fs::path& path) {
    const int file = open(path.c_str(), O_RDONLY);
    const bool hasReached = file >= 0 && fsync(file) == 0;
    if (file >= 0) close(file);
    return hasReached;
}

}  // namespace

std::optional<std::string> ReadFile(const fs::path& path) {
    std::error_code error;
    const auto size = fs::file_size(path, error);  // fails unless it is a regular file that still exists
    if (error) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::string text(size, '\0');
    return file.read(text.data(), std::ssize(text)) ? std::optional(std::move(text)) : std::nullopt;
}

Files::Files(fs::path dataFolder, fs::path contentFolder)
    : dataFolder_(dataFolder.empty() ? UsualDataFolder() : std::move(dataFolder)),
      contentFolder_(contentFolder.empty() ? UsualContentFolder() : std::move(contentFolder)) {
    std::error_code error;
    fs::create_directories(dataFolder_, error);
    if (error) Log::Error("Files", "The data folder {} can't be made: {}", dataFolder_.string(), error.message());
}

fs::path Files::Locate(std::string_view address) const {
    auto inside = [](const fs::path& path) {
        return path.is_relative() && std::ranges::find(path, "..") == path.end();
    };
    if (address.starts_with(contentPrefix))
        if (fs::path rest = address.substr(contentPrefix.size()); inside(rest)) return contentFolder_ / rest;
    Log::Warning("Files", "{} is no address of the game's content", address);
    return {};
}

std::optional<std::string> Files::TryRead(std::string_view address) const { return ReadFile(Locate(address)); }

std::optional<std::string> Files::Read(std::string_view address, std::string_view asker) const {
    auto path = Locate(address);
    auto text = ReadFile(path);
    if (!text && !path.empty()) {
        const auto name = path.stem(), nameInFolder = path.parent_path().filename() / name;  // as layouts refer to it
        auto place = SeePlaceOf(name.string());
        if (place.empty()) place = SeePlaceOf(nameInFolder.string());
        Log::Warning("Files", "{} is missing, asked for by {}{}", address, asker, place);
    }
    return text;
}

fs::file_time_type Files::LastSaved(std::string_view folderAddress) const {
    auto latest = fs::file_time_type::min();
    std::error_code error;
    for (auto& entry : fs::recursive_directory_iterator(Locate(folderAddress), error))
        latest = std::max(latest, entry.last_write_time(error));
    return latest;
}

std::vector<std::string> Files::List(std::string_view folderAddress) const {
    std::vector<std::string> addresses;
    std::error_code error;
    for (auto& entry : fs::recursive_directory_iterator(Locate(folderAddress), error))
        if (entry.is_regular_file() && !IsKeptByAnEditor(entry.path()))
            addresses.push_back(
                fmt::format("{}{}", contentPrefix, entry.path().lexically_relative(contentFolder_).generic_string()));
    std::ranges::sort(addresses);
    return addresses;
}

std::optional<std::string> Files::ReadData(std::string_view name) const { return ReadFile(dataFolder_ / name); }

bool Files::WriteData(std::string_view name, std::string_view text) const {
    auto path = dataFolder_ / name, draft = path;
    draft += ".new";
    std::ofstream file(draft, std::ios::binary | std::ios::trunc);
    file << text;
    file.close();
    std::error_code error;
    const bool isWritten = file && ReachDisk(draft);
    if (isWritten) fs::rename(draft, path, error);
    if (isWritten && !error) return true;
    Log::Error("Files", "{} can't be written", path.string());
    return false;
}

}  // namespace mapwright
