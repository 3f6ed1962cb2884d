#include <SDL_messagebox.h>
#include <unistd.h>

#include <fstream>
#include <iostream>

#include "app/StartGame.h"
#include "debug/InstallDebug.h"
#include "engine/base/Random.h"
#include "engine/base/ReadNumber.h"
#include "engine/data/FolderLock.h"
#include "engine/run/Application.h"
#include "engine/run/Driver.h"

using namespace mapwright;

namespace {

constexpr std::string_view usage =
    R"(mapwright [--data DIR] [--seed N] [--tablet | --tall]             plays in a window
mapwright --drive SCRIPT [--data DIR] [--seed N] [--tablet | --tall]   plays by a script; - is standard input

--data DIR   where the player's saves lie
--seed N     makes chance repeat itself
--tablet     on a screen of that shape
--tall       on that of a long phone, with a camera above and a strip for gestures below
)";

constexpr const char* alreadyRunning = "Mapwright is already running with these saves. Close that game first.";

// The save store refuses a longer path, and all progress would be lost.
constexpr std::size_t longestDataFolder = 480;

struct Options {
    std::optional<std::string> script;
    std::filesystem::path dataFolder;
    std::optional<std::uint64_t> seed;
    ScreenSettings screen = {};
};

// Returns nothing if the words make no sense; `mistake` then says what is wrong with them.
std::optional<Options> Read(const std::vector<std::string>& words, std::string& mistake) {
    Options options;
    bool isDriven = false;
    auto fail = [&](const std::string& reason) {
        mistake = reason;
        return std::nullopt;
    };
    for (std::size_t i = 0; i < words.size(); ++i) {
        const auto& word = words[i];
        const bool takesValue = word == "--data" || word == "--seed";
        const bool hasValue = i + 1 < words.size() && !words[i + 1].empty() && !words[i + 1].starts_with("--");
        if (takesValue && !hasValue) return fail(word + " needs a value");
        if (word == "--drive")
            isDriven = true;
        else if (word == "--tablet")
            options.screen.width = 1536, options.screen.height = 2048;
        else if (word == "--tall")
            options.screen.height = 2340;
        else if (word == "--data")
            options.dataFolder = words[++i];
        else if (word == "--seed" && (options.seed = ReadNumber<std::uint64_t>(words[i + 1])))
            ++i;
        else if (word == "--seed")
            return fail("--seed needs a number, not " + words[i + 1]);
        else if (!word.starts_with("--") && !options.script)
            options.script = word;
        else
            return fail(word + " makes no sense here");
    }
    if (isDriven && !options.script) return fail("--drive needs a script");
    if (!isDriven && options.script) return fail(*options.script + " makes no sense here");
    return options;
}

#ifdef MAPWRIGHT_DEBUG
constexpr auto thisBuild = DebugBuild::Yes;
#else
constexpr auto thisBuild = DebugBuild::No;
#endif

// A script plays the game as players get it, and has to open the console itself if it needs one.
void StartForScript(Application& application) { StartGame(application, DebugModules()); }

int PlayScript(Options options) {
    options.screen.mode = ScreenMode::Headless;
    const DriveSettings settings{options.dataFolder, options.seed.value_or(1), options.screen};
    if (*options.script == "-") return Drive(std::cin, std::cout, settings, StartForScript);
    std::ifstream script(*options.script);
    if (script && !std::filesystem::is_directory(*options.script))
        return Drive(script, std::cout, settings, StartForScript);
    std::cerr << "There is no script " << *options.script << "\n";
    return 1;
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> words(argv + 1, argv + argc);
    if (std::ranges::count(words, "--help")) {
        std::cout << usage;
        return 0;
    }
    std::string mistake;
    const auto options = Read(words, mistake);
    if (!options) {
        std::cerr << mistake << ".\n\n" << usage;
        return 1;
    }
    auto refuse = [&](const std::string& reason) {
        std::cerr << reason << "\n";
        if (!options->script)
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, "Mapwright", reason.c_str(), nullptr);
        return 1;
    };
    // Two games on one save would mix their records. A script without a folder gets one of its own.
    std::optional<FolderLock> lock;
    if (!options->script || !options->dataFolder.empty()) {
        const auto folder = std::filesystem::absolute(Files(options->dataFolder).DataFolder());
        if (folder.string().size() > longestDataFolder)
            return refuse("Nothing can be saved in a folder with such a long name: " + folder.string());
        if (std::error_code error; !std::filesystem::is_directory(folder, error))
            return refuse("Nothing can be saved in " + folder.string() + ": this folder can't be made.");
        if (access(folder.c_str(), W_OK) != 0)
            return refuse("Nothing can be saved in " + folder.string() + ": this folder can't be written.");
        lock.emplace(folder);
        if (lock->IsRefused()) return refuse(alreadyRunning);
    }
    if (options->script) return PlayScript(*options);
    if (options->seed) Random::Seed(*options->seed);
    Application application({.screen = options->screen, .dataFolder = options->dataFolder});
    if (!application.screen.Window()) {
        std::cerr << "The game has no window to play in. tools/drive plays without one.\n";
        return 1;
    }
    StartGame(application, DebugModules(thisBuild));
    application.Run();
    return 0;
}
