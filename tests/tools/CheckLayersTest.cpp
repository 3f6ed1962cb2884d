#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

// Each case adds one include to a small source tree that has the game's own layers.
TEST(CheckLayers, RefusesWhatRunsUpCirclesAndRulesThatKnowWindows) {
    const struct {
        std::string file, included, complaint;
    } cases[] = {
        {"features/offers/Offers.cpp", "features/goals/Goals.h", ""},
        {"features/goals/Goals.cpp", "features/offers/Offers.h", "that module comes later"},
        {"world/map/Map.cpp", "features/goals/Goals.h", "that module comes later"},
        {"engine/base/Log.cpp", "engine/widgets/Buttons.h", "that module comes later"},
        {"features/goals/Goals.cpp", "../offers/Offers.h", "written from src/"},
        {"features/goals/Goals.cpp", "shell/ui/Navigator.h", "rules may not know shell/ui/Navigator.h"},
        {"features/goals/Goals.cpp", "features/goals/ui/GoalWindow.h", "rules may not know"},
        {"features/goals/Goals.cpp", "features/guides/Hand.h", "rules may not know shell/ui/Navigator.h"},
        {"features/events/pass/Pass.cpp", "engine/widgets/Buttons.h", "rules may not know"},
        {"world/map/Map.cpp", "engine/widgets/Buttons.h", "rules may not know"},
        {"features/events/pass/ui/PassWindow.cpp", "shell/ui/Navigator.h", ""},
        {"features/goals/InstallGoals.cpp", "features/goals/ui/GoalWindow.h", ""},
        {"features/tutorials/Lesson.cpp", "features/guides/Hand.h", ""},
        {"features/garden/Garden.cpp", "features/goals/Goals.h", "lies in no module"},
        {"features/offers/Shop.cpp", "features/offers/packs/Pack.h", "that folder needs src/features/offers too"},
        {"features/offers/InstallOffers.cpp", "features/offers/packs/Pack.h", ""},
    };
    const auto tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "check_layers";
    for (auto& [file, included, complaint] : cases) {
        SCOPED_TRACE(file + " includes " + included);
        TemporaryFolder project;
        project.Write("docs/architecture.md", ReadFile("docs/architecture.md").value());
        for (std::string header : {"engine/widgets/Buttons.h", "shell/ui/Navigator.h", "features/goals/Goals.h",
                                   "features/goals/ui/GoalWindow.h", "features/offers/Offers.h"})
            project.Write("src/" + header, "");
        project.Write("src/features/guides/Hand.h", "#include \"shell/ui/Navigator.h\"\n");
        project.Write("src/features/offers/packs/Pack.h", "#include \"features/offers/Offers.h\"\n");
        project.Write("src/" + file, "#include \"" + included + "\"\n");

        const int status =
            std::system(fmt::format("'{0}' '{1}' >'{1}/said'", tool.string(), project.Path().string()).c_str());
        EXPECT_EQ(status == 0, complaint.empty());
        EXPECT_THAT(ReadFile(project.Path() / "said").value(), testing::HasSubstr(complaint));
    }
}

}  // namespace
}  // namespace mapwright
