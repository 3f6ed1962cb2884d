#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/widgets/Visuals.h"
#include "features/enemies/BuildingDestructionInfo.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/tutorials/Pupil.h"
#include "services/core/ids/GuideNames.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/overlays/BuildingPopup.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

constexpr std::string_view appointmentGuide = "HubAdvisorBuildingAppointmentGuide";

enum class Village { BuiltIn, AsShipped };

// Opens the village from the start.
Module InOpenVillage(std::vector<std::string_view> guides, Village village = Village::BuiltIn) {
    return [=](Container& scene) {
        OnlyGuides(guides)(scene);
        auto config = scene.Get<KwoWrapperGameConfig>();
        if (village == Village::AsShipped)
            config.hubConfigJson = KwoWrapperGameConfig::Load(scene.Get<Files>()).hubConfigJson;
        config.hubConfigJson = std::regex_replace(config.hubConfigJson, std::regex(R"("CountSectorToActivate": \d+)"),
                                                  R"("CountSectorToActivate": 0)");
        scene.Keep(config);
    };
}

const Building& CityOf(RealGame& game) {
    return *From(game.Get<Buildings>().All()).FirstOrDefault([](auto& building) {
        return building.Type() == BuildingTypes::City;
    });
}

TEST(AdvisorLessons, TheHandLeadsFromACrystalToAnAdvisorAtWork) {
    Pupil pupil(InOpenVillage({HUB_SUMMONING_GUIDE}, Village::AsShipped));
    pupil.PlayUntil(HUB_SUMMONING_GUIDE);
    pupil.Run("follow_guide");
    EXPECT_EQ(pupil.steps["HubSummoningGuide"], "1 2 3 4 5 6 7 8 9 10 11 12 13");
    EXPECT_THAT(pupil.gifts["HubSummoningGuide"], ElementsAre(1));
    auto& advisors = pupil.game.Get<HubAdvisorFeature>();
    auto* summoned = From(advisors.Items()).FirstOrDefault(&InventoryItem::Exists);
    ASSERT_TRUE(summoned) << "whoever comes first, he comes with enough cards";
    EXPECT_EQ(advisors.MapAdvisorAppointmentService.AdvisorAt(CityOf(pupil.game).id), summoned->Key());
    EXPECT_EQ(pupil.game.Get<BuildingPopup>().Shown(), nullptr);
    EXPECT_TRUE(pupil.game.Get<DragCamera>().IsCameraMoveAvailable());
}

TEST(AdvisorLessons, AFactoryFarAlongItsChainIsTheNextToGetAnAdvisor) {
    Pupil pupil(InOpenVillage({appointmentGuide}));
    for (auto* advisor : {"guard", "monk"}) pupil.Run(fmt::format("item_level advisor_{} 1", advisor));
    pupil.PlayUntil(appointmentGuide);
    pupil.Run("follow_guide");
    EXPECT_EQ(pupil.steps[std::string(appointmentGuide)], "1 2 3");
    EXPECT_EQ(pupil.game.Get<Navigator>().CurrentScreen()->Row().id, "HubAdvisorBuildingSelectWindow");
    auto& posts = pupil.game.Get<HubAdvisorFeature>().MapAdvisorAppointmentService;
    EXPECT_TRUE(From(pupil.game.Get<Buildings>().All()).Any([&](auto& building) {
        return building.data->buildingChainTypes == BuildingChainTypes::Third && !posts.AdvisorAt(building.id).Empty();
    }));
}

TEST(AdvisorLessons, AFactoryThatIsDamagedMeanwhileGetsItsLessonAfterItsRepair) {
    Pupil pupil(InOpenVillage({appointmentGuide}));
    auto& game = pupil.game;
    for (auto* advisor : {"guard", "monk"}) pupil.Run(fmt::format("item_level advisor_{} 1", advisor));
    pupil.PlayUntil(appointmentGuide);
    auto& factory = *std::ranges::find_if(game.Get<Buildings>().All(), [](auto& building) {
        return building.open && building.data->buildingChainTypes == BuildingChainTypes::Third;
    });
    auto& destruction = game.Get<BuildingDestructionInfo>();
    destruction.TryDamageBuilding(factory, 1000);
    const auto lessonAfterNextHex = [&] {
        const auto* land = From(game.Get<Map>().Tiles()).FirstOrDefault(&HexTile::allowOpen);
        game.Get<OpenHexCommand>().OpenHexForFree(land->hex);
        game.tester.Run(1);
        return pupil.Running();
    };

    Log::Capture log;
    pupil.Run("follow_guide");
    EXPECT_TRUE(log.Contains("popup_advisor"));
    EXPECT_EQ(lessonAfterNextHex(), "");
    game.Get<WalletService>().Coin().Add(1'000'000);
    ASSERT_TRUE(destruction.TryRepairBuilding(factory).IsDone());
    EXPECT_EQ(lessonAfterNextHex(), appointmentGuide);
}

TEST(AdvisorLessons, NobodyLeavesTheTownHallBeforeItsLessonHasBegunThere) {
    Pupil pupil(InOpenVillage({HUB_TOWN_HALL_GUIDE}));
    pupil.Run("grant currency_hammer 1000");
    pupil.Run("item_level advisor_guard 1");
    pupil.PlayUntil(HUB_TOWN_HALL_GUIDE);
    pupil.Run("follow_hand 2");
    EXPECT_THROW(pupil.Run("tap HubTownHallWindow/Close"), Commands::Error);
    pupil.Run("follow_guide");
    EXPECT_EQ(pupil.steps["HubTownHallGuide"], "1 2 3 4 5 6 7");
}

TEST(AdvisorLessons, OnlyItsLessonEndsAnUpgradeForNothing) {
    Pupil pupil(InOpenVillage({HUB_TOWN_HALL_GUIDE}));
    pupil.game.Get<HubBuildingService>().townHall.data.level = 1;
    for (auto* command : {"item_level advisor_guard 1", "appoint_ministry advisor_guard axe_ministry",
                          "grant currency_hammer 1000", "hub_upgrade Shrine", "window HubShrineWindow"})
        pupil.Run(command);
    pupil.game.tester.Run(1);
    EXPECT_EQ(pupil.Running(), "");
    EXPECT_THAT(pupil.game.tester.Find("BotWindowPanel/Upgrade/Label").Get<Text>().text, testing::HasSubstr("=ads>"));
}

}  // namespace
}  // namespace mapwright
