#include <fstream>
#include <iostream>

#include "app/SceneManagerService.h"
#include "app/StartGame.h"
#include "debug/MapCommands.h"
#include "engine/Application.h"
#include "engine/Driver.h"
#include "engine/Random.h"

namespace {

constexpr std::string_view usage = R"(mapwright [--data DIR] [--seed N]             plays in a window
mapwright --drive SCRIPT [--data DIR] [--seed N]   plays by a script; - is standard input

--data DIR   where the player's saves lie
--seed N     makes chance repeat itself
)";

struct Options {
    std::optional<std::string> script;
    std::filesystem::path dataFolder;
    std::optional<std::uint64_t> seed;
};

// Nothing if the words make no sense.
std::optional<Options> Read(std::vector<std::string> words) {
    Options options;
    for (std::size_t i = 0; i + 1 < words.size(); i += 2) {
        auto& value = words[i + 1];
        if (words[i] == "--drive")
            options.script = value;
        else if (words[i] == "--data")
            options.dataFolder = value;
        else if (words[i] == "--seed" && !value.empty() && value.find_first_not_of("0123456789") == value.npos)
            options.seed = std::strtoull(value.c_str(), nullptr, 10);
        else
            return std::nullopt;
    }
    return words.size() % 2 == 0 ? std::optional(options) : std::nullopt;
}

void Start(mapwright::Application& application) {
    mapwright::StartGame(application);
    application.container.Bind<mapwright::MapCommands>();
    application.container.Get<mapwright::MapCommands>();
}

int Drive(const Options& options) {
    const mapwright::DriveSettings settings{options.dataFolder, options.seed.value_or(1)};
    if (*options.script == "-") return mapwright::Drive(std::cin, std::cout, settings, Start);
    std::ifstream script(*options.script);
    if (script) return mapwright::Drive(script, std::cout, settings, Start);
    std::cerr << "There is no script " << *options.script << "\n";
    return 1;
}

}  // namespace

int main(int argc, char** argv) {
    const auto options = Read({argv + 1, argv + argc});
    if (!options) {
        std::cerr << usage;
        return 1;
    }
    if (options->script) return Drive(*options);
    if (options->seed) mapwright::Random::Seed(*options->seed);
    mapwright::Application application({.dataFolder = options->dataFolder});
    Start(application);
    application.Run();
    return 0;
}
