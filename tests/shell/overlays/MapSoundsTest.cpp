#include "SmallGame.h"
#include "services/audio/AudioService.h"

namespace mapwright {
namespace {

// Five buildings in a row, each with different work.
class MapSoundsTest : public testing::Test, protected SmallGame {
protected:
    MapSoundsTest() {
        std::vector<BuildingsSettings::BuildingData> kinds(settings.buildings.All().begin(),
                                                           settings.buildings.All().end());
        const auto config = AudioConfig::Load(Files());
        for (Hex hex : row) {
            const auto& work = config.workAudio.at(hums.size());
            hums.push_back(work.hum);
            kinds.push_back({.guid = work.buildings.front(),
                             .buildingTypes = BuildingTypes::Mine,
                             .producedResource = "wood",
                             .levels = {{.generatorInterval = 2.f}}});
            Place(work.buildings.front().Text(), hex);
        }
        settings.buildings = Catalogue<BuildingsSettings::BuildingData>(kinds);
    }

    // The hums that begin when the camera gets there.
    std::vector<std::string> BegunAt(Hex hex) {
        Get<DragCamera>().MoveCameraToHex(hex);
        game->application.sound.TakePlayed();
        Play(2);
        std::vector<std::string> begun;
        for (auto& played : game->application.sound.TakePlayed())
            if (auto name = std::filesystem::path(played).stem().string(); std::ranges::count(hums, name))
                begun.push_back(name);
        return begun;
    }

    const std::vector<Hex> row = {{-4, 0}, {-2, 0}, {0, 0}, {2, 0}, {4, 0}};
    std::vector<std::string> hums;
};

TEST_F(MapSoundsTest, TheThreeNearestKindsOfWorkAreHeardAndComeAndGoSlowly) {
    Start();
    EXPECT_THAT(BegunAt({-4, 0}), testing::IsEmpty()) << "nobody works";
    for (Hex hex : row) {
        auto& building = At(hex);
        building.open = building.visible = building.connectable.isConnectedFrom = true;
    }
    auto& sound = game->application.sound;
    const int others = sound.VoiceCount();
    EXPECT_THAT(BegunAt({-4, 0}), testing::UnorderedElementsAre(hums[0], hums[1], hums[2]));
    EXPECT_EQ(sound.VoiceCount(), others + 3);

    Get<DragCamera>().MoveCameraToHex(Hex(4, 0));
    Play(0.2f);
    EXPECT_GT(sound.VoiceCount(), others + 3) << "some fade while others begin";
    Play(2);
    EXPECT_EQ(sound.VoiceCount(), others + 3);
    EXPECT_THAT(BegunAt({-4, 0}), testing::UnorderedElementsAre(hums[0], hums[1]));
}

}  // namespace
}  // namespace mapwright
