// Misspells one field and one id in each document, catalogue, layout and effect, starts the game with them, and fails
// where the log doesn't name the slip with its file and line: check_slips [rounds]. Each round misspells other words.
// New files join by themselves. Texts are left to check_texts, and the ids of islands to check_levels.
#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <set>
#include <span>
#include <sstream>

#include "Arguments.h"
#include "app/StartGame.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Tester.h"
#include "engine/widgets/AnimatedPicture.h"
#include "engine/widgets/Particles.h"
#include "features/guides/OnlyGuides.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/resources/KnownResources.h"
#include "shell/ui/ScreenStack.h"

namespace mapwright {
namespace {

namespace fs = std::filesystem;

enum class What { Field, Id };

struct Word {
    std::size_t at;  // of its first letter
    std::string text;
    int line, depth;
    What what;
};

struct Slip {
    std::string file;  // below the folder of the content
    Word word;
    std::string misspelt;
    bool isTold = false;
};

// What isn't read, as the event's tuned document has its own, and what names colours of its own.
constexpr std::string_view leftOut[] = {"CtSectorInfo", "Palette"};
constexpr std::string_view offers = "mapwright_";  // their ids are names of their own, too

// Names of fields as the code has them: field("name", ...).
std::set<std::string, std::less<>> FindFields() {
    std::set<std::string, std::less<>> fields;
    for (auto& entry : fs::recursive_directory_iterator("src")) {
        const auto code = entry.is_regular_file() ? ReadFile(entry.path()).value_or("") : "";
        constexpr std::string_view start = "field(\"";
        for (auto at = code.find(start); at != code.npos; at = code.find(start, at)) {
            at += start.size();
            fields.insert(code.substr(at, code.find('"', at) - at));
        }
    }
    return fields;
}

std::vector<Word> FindWords(const std::string& text) {
    static const auto fields = FindFields();
    std::vector<Word> words;
    int line = 1, depth = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const char sign = text[at];
        line += sign == '\n';
        depth += sign == '{' || sign == '[' ? 1 : sign == '}' || sign == ']' ? -1 : 0;
        if (sign != '"') continue;
        const auto end = text.find('"', at + 1);
        const auto word = text.substr(at + 1, end - at - 1);
        const bool isMember = text.find_first_not_of(" \n", end + 1) == text.find(':', end + 1);
        const bool isId = FindKnownResource(IdToGuidConverter::GetGuid(word)) != nullptr;
        if (word.size() > 2 && !word.starts_with(offers) && (isId || (isMember && fields.contains(word))))
            words.push_back({at + 1, word, line, depth, isId ? What::Id : What::Field});
        at = end;
    }
    return words;
}

// A letter too few, in the middle.
std::string Misspell(std::string word) { return word.erase(word.size() / 2, 1); }

class Trial {
public:
    explicit Trial(std::span<const Slip> slips) {
        for (auto& folder : fs::directory_iterator("assets")) {
            const auto name = folder.path().filename();
            const bool isSpoilt =
                std::ranges::any_of(slips, [&](auto& slip) { return *fs::path(slip.file).begin() == name; });
            if (isSpoilt)
                fs::copy(folder, content_.Path() / name, fs::copy_options::recursive);
            else
                fs::create_directory_symlink(fs::absolute(folder), content_.Path() / name);
        }
        for (auto& slip : slips) {
            auto text = ReadFile(fs::path("assets") / slip.file).value();
            content_.Write(slip.file, text.replace(slip.word.at, slip.word.text.size(), slip.misspelt));
        }
    }

    void Play() {
        try {
            Application application({.screen = {.mode = ScreenMode::Headless},
                                     .dataFolder = data_.Path(),
                                     .contentFolder = content_.Path()});
            auto rooms = DebugRooms();
            for (auto* scene : {&rooms.gameplay, &rooms.capture}) scene->push_back(OnlyGuides({}));
            StartGame(application, rooms);
            const Tester finger(application);
            if (!ReachMap(application)) return;
            LookAtAll(application);
            application.commands.Run(fmt::format("scene {}", Constants::Scene::CAPTURE_TERRITORIES));
            if (application.loop.RunUntil(
                    [&] { return application.scenes.Active()->name == Constants::Scene::CAPTURE_TERRITORIES; }))
                LookAtAll(application);
        } catch (const std::exception& failure) { Log::Error("check_slips", "{}", failure.what()); }
    }

private:
    static std::vector<std::string> NamesIn(const Files& files, std::string_view folder) {
        std::vector<std::string> names;
        for (auto& address : files.List(folder)) names.push_back(fs::path(address).stem());
        return names;
    }

    // What is only read when it shows. Some of it asks for what only the other map has.
    static void LookAtAll(Application& application) {
        auto& files = application.files;
        for (auto& name : NamesIn(files, "Assets/Effects")) ParticleEffect(name, files, application.pictures);
        for (auto& name : NamesIn(files, "Assets/Animations")) AnimatedPicture(name, files, application.pictures);
        auto& scene = *application.scenes.Active();
        const auto show = [](auto look) {
            try {
                look();
            } catch (const std::logic_error&) {}
        };
        for (auto& name : NamesIn(files, "Assets/Layouts"))
            show([&] { application.layouts.Build(name, scene.root, Birth::Inactive).Remove(); });
        auto& windows = scene.container.Get<ScreenStack>();
        for (auto* row : std::vector(windows.Table())) show([&] { windows.GetScreen(*row); });
    }

    TemporaryFolder content_, data_;
};

std::string Lines(Log::Capture& log) {
    std::string lines;
    for (auto& line : log.Take()) lines += line.text + "\n";
    return lines;
}

// With the line of the word, or of the entry that holds it.
bool IsTold(const Slip& slip, const std::string& log) {
    constexpr std::string_view place = "(line ";
    const auto file = fs::path(slip.file).stem().string();
    std::istringstream lines(log);
    for (std::string line; std::getline(lines, line);) {
        const auto at = line.rfind(place);
        if (at != line.npos && line.find(file) != line.npos && line.find(slip.misspelt) != line.npos &&
            std::abs(std::atoi(line.c_str() + at + place.size()) - slip.word.line) <= 3)
            return true;
    }
    return false;
}

// A slip may stop the game, so that it reads no further. Then it starts again without those that were told.
void Try(std::span<Slip> slips) {
    while (!slips.empty()) {
        Log::Capture log;
        Trial(slips).Play();
        const auto lines = Lines(log);
        const auto silent =
            std::ranges::partition(slips, [&](Slip& slip) { return slip.isTold = IsTold(slip, lines); });
        if (silent.size() == slips.size()) return;
        slips = slips.last(silent.size());
    }
}

// Of islands only those files are read that belong to the one that is played, and a document in Settings/GameConfig
// replaces that of its name in Config, so one of each kind is enough.
std::string KindOf(const Slip& slip) {
    const fs::path file = slip.file;
    if (*file.begin() == "Gamedesign") return file.parent_path();
    return *file.begin() == "Config" || file.parent_path().filename() == "GameConfig" ? file.filename() : file;
}

}  // namespace
}  // namespace mapwright

int main(int count, char** asked) {
    using namespace mapwright;
    Arguments arguments(count, asked);
    const int rounds = arguments.Next<int>().value_or(1);
    arguments.End();
    std::size_t silent = 0, all = 0;
    for (int round = 0; round < rounds; ++round)
        for (auto what : {What::Field, What::Id}) {
            std::vector<Slip> slips;
            for (auto& entry : fs::recursive_directory_iterator("assets")) {
                const auto file = fs::relative(entry.path(), "assets");
                const auto folder = *file.begin();
                const auto isNamed = [&](auto name) { return file.string().find(name) != std::string::npos; };
                if (std::ranges::any_of(leftOut, isNamed)) continue;
                if (file.extension() != ".json" || folder == "Texts" || (what == What::Id && folder == "Gamedesign"))
                    continue;
                auto words = FindWords(ReadFile(entry.path()).value());
                std::erase_if(words, [&](auto& word) { return word.what != what; });
                std::ranges::stable_sort(words, std::greater(), &Word::depth);
                if (words.empty()) continue;
                auto& word = words[static_cast<std::size_t>(round) * 7 % words.size()];
                slips.push_back({file, word, Misspell(word.text)});
            }
            Try(slips);
            std::set<std::string> told;
            for (auto& slip : slips)
                if (slip.isTold) told.insert(KindOf(slip));
            for (auto& slip : slips) {
                ++all;
                if (told.contains(KindOf(slip))) continue;
                ++silent;
                fmt::print("{}:{}: \"{}\" for \"{}\" is silent\n", slip.file, slip.word.line, slip.misspelt,
                           slip.word.text);
            }
        }
    fmt::print("{} slips, {} silent\n", all, silent);
    return silent > 0;
}
