#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

// Runs make_level on plans of the test's own.
class MakeLevel : public testing::Test {
protected:
    MakeLevel() {
        for (auto* folder : {"Levels", "Goals", "SoftUpgrades", "SectorInfo"})
            std::filesystem::create_directories(place_.Path() / "assets/Gamedesign" / folder);
        std::filesystem::create_directories(place_.Path() / "assets/Settings");
    }

    // Returns whether all levels were laid out.
    bool LayOut(const std::vector<std::string>& plans) {
        place_.Write("tools/content/levels.json", fmt::format("[{}]", fmt::join(plans, ",\n")));
        const auto tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "make_level";
        const auto command = fmt::format("cd '{}' && '{}' --maps >said", place_.Path().string(), tool.string());
        return std::system(command.c_str()) == 0;
    }
    std::string Said() const { return ReadFile(place_.Path() / "said").value(); }
    std::string Map(const std::string& level) const {
        return ReadFile(place_.Path() / fmt::format("assets/Gamedesign/Levels/{}.json", level)).value();
    }

private:
    TemporaryFolder place_;
};

std::string Plan(const std::string& name, std::string_view shape, int sectors) {
    constexpr std::array chains{"Wheat", "Milk", "dough_factory", "Iron", "Oil", "car_factory", "Fish", "Clay"};
    std::vector<std::string> parts;
    for (int sector = 0; sector < sectors; ++sector)
        parts.push_back(fmt::format(R"({{"hexes": 22, "villages": 1, "production": ["{}"]}})",
                                    chains[static_cast<std::size_t>(sector) % chains.size()]));
    return fmt::format(R"({{"name": "{}", "shape": "{}", "sectors": [{}]}})", name, shape, fmt::join(parts, ", "));
}

TEST_F(MakeLevel, LaysOutEveryShapeInEverySizeAndAlwaysAlike) {
    std::vector<std::string> plans;
    for (auto* shape : {"Round", "Coast", "Crescent", "Lakes", "Pass", "Atoll", "Peninsula", "River", "Fjords",
                        "Isthmus", "Star", "Spiral", "Volcano", "Ladder", "Twins", "Archipelago"})
        for (int sectors : {3, 9, 24}) plans.push_back(Plan(fmt::format("{} {}", shape, sectors), shape, sectors));
    EXPECT_TRUE(LayOut(plans)) << Said();
    const auto first = Map("Spiral 9");
    EXPECT_TRUE(LayOut({Plan("Spiral 9", "Spiral", 9)}));
    EXPECT_EQ(Map("Spiral 9"), first);
    EXPECT_TRUE(LayOut({Plan("Spiral 10", "Spiral", 9)}));
    EXPECT_NE(Map("Spiral 10"), first) << "two levels of one shape are two islands";
}

TEST_F(MakeLevel, NamesWhatItCantPlaceAndGoesOnWithTheOthers) {
    EXPECT_FALSE(LayOut({R"({"name": "Full", "sectors": [{"hexes": 20, "production": ["Wheat"]},
                             {"hexes": 9, "production": ["jewelry_shop"]}]})",
                         R"({"name": "Odd", "sectors": [{"hexes": 20, "production": ["Cheddar"]}]})",
                         Plan("Good", "Round", 3)}));
    EXPECT_THAT(Said(), testing::HasSubstr("Full: sector 2 has no place for a "));
    EXPECT_THAT(Said(), testing::HasSubstr("Odd asks for Cheddar, which nobody makes"));
    EXPECT_THAT(Said(), testing::HasSubstr("Good: "));
}

}  // namespace
}  // namespace mapwright
