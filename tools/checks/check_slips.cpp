// Misspells one field and one id in each document, catalogue, layout and effect, and one name of each sort, such as a
// picture's or a sound's. Starts the game with them, and fails if the log doesn't name each slip with its file and
// line: check_slips [rounds]. Each round misspells other words. New files are included automatically. Texts are left to
// check_texts, and the ids of islands to check_levels.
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

enum class What { Field, Id, Name };

struct Word {
    std::size_t at;  // of its first letter
    std::string text;
    int line, depth;
    What what;
    std::string member;  // whose name or value it is
};

struct Slip {
    std::string file;  // below the folder of the content
    Word word;
    std::string misspelt;
    bool isTold = false;
};

// CtSectorInfo isn't read, since the event's tuned document has its own; Palette defines names of its own.
constexpr std::string_view leftOut[] = {"CtSectorInfo", "Palette"};
constexpr std::string_view offers = "mapwright_";  // the ids of offers are free names, too

// Members whose values are free, or are looked up only when something happens: a state, a row of a list, a hand, an
// event.
constexpr std::string_view freeMembers[] = {"title", "names", "text", "Text", "placeholder", "name", "id", "color",
                                            "nodes", "state", "image", "row", "flag", "windowCard", "freeKey",
                                            "offerId", "productOfferId", "HintAnchor", "AppearanceSound", "type",
                                            "owner", "movement", "mixerGroups",
                                            // The tools of production chains are found by their chain.
                                            "itemType"};

// The names of all fields in the code: field("name", ...).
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

bool IsName(std::string_view word) {
    const auto isLetter = [](char sign) { return std::isalpha(static_cast<unsigned char>(sign)) != 0; };
    return std::ranges::count_if(word, isLetter) > 2 && isLetter(word[0]) && !Json(word).AsBool();
}

std::vector<Word> FindWords(const std::string& text) {
    static const auto fields = FindFields();
    std::vector<Word> words;
    std::string member;
    int line = 1, depth = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const char sign = text[at];
        line += sign == '\n';
        depth += sign == '{' || sign == '[' ? 1 : sign == '}' || sign == ']' ? -1 : 0;
        if (sign != '"') continue;
        const auto end = text.find('"', at + 1);
        const auto word = text.substr(at + 1, end - at - 1);
        const bool isMember = text.find_first_not_of(" \n", end + 1) == text.find(':', end + 1);
        if (isMember) member = word;
        const bool isId = FindKnownResource(IdToGuidConverter::GetGuid(word)) != nullptr;
        if (word.size() > 2 && !word.starts_with(offers) && (isId || (isMember && fields.contains(word))))
            words.push_back({at + 1, word, line, depth, isId ? What::Id : What::Field, member});
        else if (!isMember && IsName(word) && std::ranges::count(freeMembers, member) == 0)
            words.push_back({at + 1, word, line, depth, What::Name, member});
        at = end;
    }
    return words;
}

// Leaves out one letter, not the same one in all files.
std::string Misspell(std::string word, const fs::path& file) {
    return word.erase(1 + (word.size() / 2 + file.string().size()) % (word.size() - 1), 1);
}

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
        std::vector fromBehind(slips.begin(), slips.end());  // so that earlier positions stay valid
        std::ranges::sort(fromBehind, std::greater(), [](auto& slip) { return slip.word.at; });
        for (auto& slip : fromBehind) {
            auto text = ReadFile(content_.Path() / slip.file).value();
            content_.Write(slip.file, text.replace(slip.word.at, slip.word.text.size(), slip.misspelt));
        }
    }

    // Returns false if the game stops before everything was looked at.
    bool Play() {
        try {
            Application application({.screen = {.mode = ScreenMode::Headless},
                                     .dataFolder = data_.Path(),
                                     .contentFolder = content_.Path()});
            auto modules = DebugModules();
            for (auto* scene : {&modules.gameplay, &modules.capture}) scene->push_back(OnlyGuides({}));
            StartGame(application, modules);
            const Tester finger(application);
            if (!ReachMap(application)) return false;
            LookAtAll(application);
            application.commands.Run(fmt::format("scene {}", Constants::Scene::CAPTURE_TERRITORIES));
            const bool isThere = application.loop.RunUntil(
                [&] { return application.scenes.Active()->name == Constants::Scene::CAPTURE_TERRITORIES; });
            if (isThere) LookAtAll(application);
            return isThere;
        } catch (const std::exception& failure) { Log::Error("check_slips", "{}", failure.what()); }
        return false;
    }

private:
    static std::vector<std::string> NamesIn(const Files& files, std::string_view folder) {
        std::vector<std::string> names;
        for (auto& address : files.List(folder)) names.push_back(fs::path(address).stem());
        return names;
    }

    // Loads everything that is only read once it is shown. Some of it needs what only the other map has.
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

// Whether the log names the slip, with the line of the word or of the entry around it. If the word defines a name, the
// log names places that use the right one instead.
bool IsTold(const Slip& slip, const std::string& log) {
    constexpr std::string_view place = "(line ";
    const auto file = fs::path(slip.file).stem().string();
    std::istringstream lines(log);
    for (std::string line; std::getline(lines, line);) {
        const auto at = line.rfind(place);
        if (at != line.npos && slip.word.what == What::Name &&
            line.find(fmt::format("there is no \"{}\"", slip.word.text)) != line.npos)
            return true;
        if (at != line.npos && line.find(file) != line.npos && line.find(slip.misspelt) != line.npos &&
            std::abs(std::atoi(line.c_str() + at + place.size()) - slip.word.line) <= 3)
            return true;
    }
    return false;
}

// A slip may stop the game before it has read the rest. So it is started again without the slips that were reported.
void Try(std::span<Slip> slips) {
    while (!slips.empty()) {
        Log::Capture log;
        const bool isPlayed = Trial(slips).Play();
        const auto lines = Lines(log);
        const auto silent =
            std::ranges::partition(slips, [&](Slip& slip) { return slip.isTold = IsTold(slip, lines); });
        if (silent.size() == slips.size()) {
            if (isPlayed || slips.size() == 1) return;
            const auto half = slips.size() / 2;
            Try(slips.first(half));
            return Try(slips.subspan(half));
        }
        slips = slips.last(silent.size());
    }
}

// Files of one kind, of which one reported slip is enough: the game reads only the files of the island that is played,
// and a document in Settings/GameConfig replaces the one of that name in Config.
std::string KindOf(const Slip& slip) {
    const fs::path file = slip.file;
    if (*file.begin() == "Gamedesign") return file.parent_path();
    return *file.begin() == "Config" || file.parent_path().filename() == "GameConfig" ? file.filename() : file;
}

// Names of one sort, of which one reported slip is enough: in all layouts together, or in one kind of document.
std::string SortOf(const Slip& slip) {
    const auto folder = fs::path(slip.file).begin()->string();
    return fmt::format("{} {}", folder == "Layouts" ? folder : KindOf(slip), slip.word.member);
}

std::vector<Slip> MakeSlips(What what, std::size_t round) {
    std::map<std::string, std::vector<Slip>> choice;
    for (auto& entry : fs::recursive_directory_iterator("assets")) {
        const auto file = fs::relative(entry.path(), "assets");
        const auto folder = *file.begin();
        const auto isNamed = [&](auto name) { return file.string().find(name) != std::string::npos; };
        if (file.extension() != ".json" || std::ranges::any_of(leftOut, isNamed) || folder == "Texts" ||
            (what == What::Id && folder == "Gamedesign"))
            continue;
        auto words = FindWords(ReadFile(entry.path()).value());
        std::erase_if(words, [&](auto& word) { return word.what != what; });
        std::ranges::stable_sort(words, std::greater(), &Word::depth);
        for (auto& word : words) {
            const Slip slip{file, word, Misspell(word.text, file)};
            const bool isLayoutsName = what == What::Name && folder == "Layouts";
            choice[isLayoutsName        ? SortOf(slip)
                   : what == What::Name ? file.string() + word.member
                                        : file.string()]
                .push_back(slip);
        }
    }
    std::vector<Slip> slips;
    for (auto& [place, words] : choice) slips.push_back(words[round * 7 % words.size()]);
    return slips;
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
        for (auto what : {What::Field, What::Id, What::Name}) {
            auto slips = MakeSlips(what, static_cast<std::size_t>(round));
            Try(slips);
            const auto group = [&](auto& slip) { return what == What::Name ? SortOf(slip) : KindOf(slip); };
            std::set<std::string> told;
            for (auto& slip : slips)
                if (slip.isTold) told.insert(group(slip));
            for (auto& slip : slips) {
                ++all;
                if (told.contains(group(slip))) continue;
                ++silent;
                fmt::print("{}:{}: \"{}\" for \"{}\" is silent\n", slip.file, slip.word.line, slip.misspelt,
                           slip.word.text);
            }
        }
    fmt::print("{} slips, {} silent\n", all, silent);
    if (silent > 0)
        fmt::print(
            "Names of other documents belong into `families` in src/app/StartGame.cpp, members whose values are free "
            "into `freeMembers` here.\n");
    return silent > 0;
}
