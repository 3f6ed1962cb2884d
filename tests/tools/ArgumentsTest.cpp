#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

namespace files = std::filesystem;

// All tools that are built, and the scripts that check the game from outside.
std::vector<files::path> AllTools() {
    const auto built = files::read_symlink("/proc/self/exe").parent_path();
    std::vector<files::path> tools;
    for (auto* folder : {"tools/checks", "tools/content"})
        for (auto& entry : files::directory_iterator(folder))
            if (entry.path().extension() == ".cpp")
                tools.push_back(built / entry.path().stem());
            else if (!entry.path().has_extension() && entry.is_regular_file())
                tools.push_back(entry.path());
    return tools;
}

// Runs the command for a minute at most. Returns what it has said, or nothing if it succeeds.
std::string Refusal(const std::string& command) {
    const TemporaryFolder folder;
    const auto said = folder.Path() / "said";
    const auto line = fmt::format("timeout 60 {} >'{}' 2>&1 </dev/null", command, said.string());
    return std::system(line.c_str()) == 0 ? "" : ReadFile(said).value();
}

TEST(Arguments, EveryToolRefusesWhatItDoesNotKnow) {
    for (auto& tool : AllTools())
        EXPECT_THAT(Refusal(fmt::format("'{}' --nonsense", tool.string())),
                    testing::AnyOf(testing::HasSubstr("\"--nonsense\" makes no sense here"),
                                   testing::HasSubstr("error: unrecognized arguments: --nonsense")))
            << tool;
}

TEST(Arguments, NoToolPassesWithoutHavingAsked) {
    const auto built = files::read_symlink("/proc/self/exe").parent_path().string();
    const struct {
        std::string command, refused;
    } cases[] = {
        {built + "/check_goals ''", "\"\""},
        {built + "/check_goals 0", "\"0\""},
        {built + "/check_goals 7x", "\"7x\""},
        {built + "/check_taps -3", "\"-3\""},
        {built + "/check_taps 20 20", "\"20\""},
        {built + "/play_chain --levels 0", "\"0\""},
        {built + "/play_chain --fit --levels", "\"--levels\""},
        {built + "/play_chain --from 'Level 0'", "\"Level 0\""},
        {built + "/play_level 'Level 1' soon", "\"soon\""},
        {built + "/play_level 'Level 0'", "\"Level 0\""},
        {built + "/play_capture 6 0 'CT Level 0'", "\"CT Level 0\""},
        {built + "/make_level --maps 'Level 0'", "\"Level 0\""},
        {built + "/make_level --sheet", "\"--sheet\""},
        {built + "/make_level --sheet README.md/sheet.png 'Level 1'", "README.md/sheet.png can't be written"},
        {built + "/make_sounds build/sounds clack", "\"clack\""},
        {built + "/make_sounds README.md/sounds", "\"README.md/sounds\""},
        {built + "/check_sounds README.md/sounds", "\"README.md/sounds\""},
        {built + "/check_layers src", "\"src\""},
        {"tools/gallery build/gallery --language", "tools/gallery DIR [--language CODE]"},
        {"tools/checks/first_hours --shots README.md/shots", "Not a directory"},
        {"tools/checks/monkey --seed -1", "--seed -1"},
        {"tools/checks/monkey --rounds 0", "--rounds 0"},
        {"tools/checks/month --days -1", "--days -1"},
        {"tools/checks/kill_saves --kills many", "'many'"},
        {"tools/checks/spoil_saves --patience nan", "--patience nan"},
        {"python3 -Bc 'import sys; sys.path.append(\"tools/checks\"); import collections, playing; "
         "playing.report(\"monkey\", collections.Counter(), [\"rounds\"], [\"hangs\"])'",
         "monkey has asked nothing"},
    };
    for (auto& [command, refused] : cases) EXPECT_THAT(Refusal(command), testing::HasSubstr(refused)) << command;
}

}  // namespace
}  // namespace mapwright
