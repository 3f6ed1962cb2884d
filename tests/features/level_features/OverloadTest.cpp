#include "SideIncomeGame.h"
#include "features/level_features/overload/BuildingOverloadFeature.h"
#include "shell/overlays/IBuildingOverload.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class OverloadTest : public SideIncomeGame {
public:
    OverloadTest() {
        std::vector kinds(settings.buildings.All().begin(), settings.buildings.All().end());
        kinds[1].consumedResources = {{"wood", 1000}, {Constants::UserResource::CITY_EXP, 1000}};
        settings.buildings = Catalogue<BuildingsSettings::BuildingData>(kinds);
    }
    ResourceStorage& Input(std::size_t index) { return *At(sawmill).generator->in[index].storage; }
    bool IsOverloaded() { return Get<IBuildingOverload>().IsBuildingOverloaded(At(sawmill)); }
};

TEST_F(OverloadTest, EachInputPilesUpFromTheThresholdOnAndTheLastOneReleasesTheFactory) {
    Start();
    auto& overload = Get<BuildingOverloadFeature>();
    Input(0).Set(60);
    Input(1).Set(10);
    EXPECT_THAT(overload.PilesOf(At(sawmill)), ElementsAre("wood"));
    Input(1).Set(50);
    Input(0).Set(49);
    EXPECT_THAT(overload.PilesOf(At(sawmill)), ElementsAre(Constants::UserResource::CITY_EXP));
    EXPECT_TRUE(IsOverloaded());
    Input(1).Set(49);
    EXPECT_FALSE(IsOverloaded());
}

TEST_F(OverloadTest, ASavedPileShowsAtTheStartOnlyAboveTheThresholdAndOnlyWhileTheFeatureIsOn) {
    Start();
    for (auto [stock, isEnabled, shows] : {std::tuple{50, 1, false}, {51, 1, true}, {51, 0, false}}) {
        Input(0).Set(stock);
        config.isBuildingOverloadFeatureEnabled = isEnabled;
        RestartScene();
        EXPECT_EQ(IsOverloaded(), shows) << stock;
    }
}

}  // namespace
}  // namespace mapwright
