#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

// Each case spoils one file of the real content.
TEST(CheckLevels, RefusesWhatCantBeOpenedMadeOrReached) {
    const struct {
        std::string file, text, spoiled, complaint;
    } cases[] = {
        {"Config/levelChain.json", "\"Level 31\"", "\"Level 31x\"", "Level 31x is missing"},
        {"Gamedesign/Levels/Level 31.json", "\"tiles\":[", "\"tiles\":[{\"q\":90,\"r\":0,\"sector\":1},",
         "Level 31: 1 hexes of sector 1 can't be opened"},
        {"Gamedesign/Goals/Level 1.json", "iron_mine", "oil_rig", "asks for a oil_rig"},
        {"Gamedesign/Levels/Level 33_1.json", "\"sectorToOpen\":2", "\"sectorToOpen\":9",
         "Level 33_1: bread doesn't get to the confectionery"},
        {"Gamedesign/Levels/Level 33_1.json", "\"boatTrajectoryPoints\":[", "\"boatTrajectoryPoints\":[{\"x\":-2},",
         "Level 33_1: the boat of the port on hex (3, -2) sails over land"},
        {"Gamedesign/Goals/Level 31.json", "SendNResourcesToRocket", "SendToWarehouse",
         "Level 31 ends with 2 goals for the rocket"},
        {"Gamedesign/Goals/Level 1.json", "30,\"resourceType\":\"resource_bread\"",
         "25,\"resourceType\":\"resource_bread\"",
         "Level 1: goal 24 asks for sales of 25, and after those before it 30 are the least"},
        {"Gamedesign/SectorInfo/Level 33_1.json", "\"sectorOpenPrice\":0},{\"tileBasePrice\":",
         "\"sectorOpenPrice\":0},{\"tileBasePrice\":9999", "Level 33_1: region 2 costs less than one of its hexes"},
        {"Gamedesign/SoftUpgrades/Level 32.json", "\"id\":7,", "\"id\":8,",
         "Level 32: saves know an upgrade by number 7, not 8"},
        {"Gamedesign/SectorInfo/Level 32.json", "}]", "},{}]", "Level 32 has 3 sectors, and prices for 4"},
        {"Texts/uk/core.json", "\"level_name_31\"", "\"level_name\"", "there is no text level_name_31 in uk"},
        {"Settings/MapColors.json", "\"Heath\"", "\"Moor\"", "there are no colours Heath"},
        {"Settings/Buildings.json", "\"resource_tree\"}]", "\"resource_dish\"}]", "nobody makes dish for the sawmill"},
        {"Settings/MapResources.json", "\"guid\": \"resource_necklace\"", "\"guid\": \"resource_crown\"",
         "necklace comes to use nowhere"},
    };
    const auto tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "check_levels";
    for (auto& [file, text, spoiled, complaint] : cases) {
        SCOPED_TRACE(complaint);
        TemporaryFolder game;
        std::filesystem::create_directory(game.Path() / "assets");
        for (auto* folder : {"Config", "Gamedesign", "Settings", "Texts"})
            std::filesystem::copy(std::filesystem::path("assets") / folder, game.Path() / "assets" / folder,
                                  std::filesystem::copy_options::recursive);
        game.Write("tools/content/upgrade_numbers.json", ReadFile("tools/content/upgrade_numbers.json").value());
        auto content = ReadFile(game.Path() / "assets" / file).value();
        ASSERT_NE(content.find(text), std::string::npos);
        game.Write("assets/" + file, content.replace(content.find(text), text.size(), spoiled));

        const int status =
            std::system(fmt::format("cd '{}' && '{}' >said", game.Path().string(), tool.string()).c_str());
        EXPECT_NE(status, 0);
        EXPECT_THAT(ReadFile(game.Path() / "said").value(), testing::HasSubstr(complaint));
    }
}

}  // namespace
}  // namespace mapwright
