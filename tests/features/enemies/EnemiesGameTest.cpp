#include "SmallGame.h"
#include "VillageLevel.h"
#include "engine/widgets/Visuals.h"
#include "features/enemies/ui/VillageRewardWindow.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "shell/overlays/BuildingLabels.h"
#include "shell/overlays/PopupsController.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

using enum VillageRewardType;
using testing::Contains;
using testing::HasSubstr;
using testing::StartsWith;

class EnemiesGameTest : public testing::Test, public SmallGame, public VillageLevel {
protected:
    static constexpr Hex sawmill{0, 2};

    EnemiesGameTest() {
        LayOut(*this);
        Place("Sawmill", sawmill);
        settings.globalResources = GameSettings::Load(Files()).globalResources;
        for (auto& tile : map.tiles) tile.open = tile.At() == city;
    }

    void Begin() {
        Start();
        OpenAllButVillages(*this);
        Coins().Set(100'000);
        Play(2);
        analytics.Listen(Get<AnalyticsManager>());
    }
    void LookAt(Hex hex) {
        Get<DragCamera>().MoveCameraToHex(hex);
        Play(0.1f);
    }
    void Tap(Hex hex) {
        LookAt(hex);
        game->tester.Tap(game->PointOf(hex));
        Play(0.6f);
    }
    void Tap(std::string_view button) {
        game->tester.Tap(button);
        Play(0.1f);
    }
    ResourceStorage& Coins() { return Get<WalletService>().Coin(); }
    void Damage(Hex hex, int points) {
        Get<BuildingDestructionInfo>().TryDamageBuilding(At(hex), points);
        Play(0.5f);
    }
    bool IsSomethingFlying() {
        return std::ranges::any_of(Get<UiHierarchyProvider>().iconFlyResourceContainer.Children(),
                                   [](auto& icon) { return icon->Active(); });
    }
    bool HasUpArrow(Hex hex) {
        auto label = LabelOf(At(hex), Get<MapEconomy>());
        for (auto* changer : game->application.scenes.Active()->container.GetAll<IBuildingLabelChanger>())
            changer->ChangeLabel(At(hex), label);
        return label->canUpgrade;
    }

    ToldAnalytics analytics;
};

TEST_F(EnemiesGameTest, AGiftIsThePlayersBeforeItsWindowTellsOfIt) {
    Tune(*this, [](auto& info) { info.rewards = {{1, true, SoftUpgrade, 1}, {2, true, FreeGold, 1}}; });
    Tune(*this, [](auto& info) { info.baseGoldReward = 12345; });
    softUpgrades = R"([{"id": 7, "type": "MapCoin", "x": 5, "price": 90}])";
    Begin();
    const Amount price = Get<OpenHexCommand>().Check(village).price.amount;
    Tap(village);
    EXPECT_EQ(TextOf("RewardAmount"), "+12345");
    EXPECT_THAT(TextOf("RewardDescription"), HasSubstr("a bag of coins"));
    EXPECT_EQ(Coins().Count(), 100'000 - price + 12345);
    EXPECT_THAT(analytics.Take(),
                Contains(StartsWith(R"(trackEvent enemy_building_open {"type":"Gold","amount":1} {)")));

    Get<OpenHexCommand>().OpenHexForFree(peacefulVillage);
    Play(0.5f);
    EXPECT_EQ(TextOf("RewardAmount"), "+12345") << "the second gift waits for its turn";
    Tap("Claim");
    Play(0.4f);
    EXPECT_TRUE(IsSomethingFlying());
    EXPECT_EQ(Coins().Count(), 100'000 - price + 12345);
    Play(2);
    EXPECT_EQ(TextOf("RewardAmount"), "x1");
    EXPECT_FALSE(IsSomethingFlying());
    Tap("Claim");
    Play(0.4f);
    EXPECT_TRUE(IsSomethingFlying()) << "to the button of the upgrades";
    EXPECT_FALSE(Get<Navigator>().IsAnyWindowOpened());
    EXPECT_TRUE(Get<SoftUpgradesService>().IsItemFree(7));
}

TEST_F(EnemiesGameTest, ACitysPopupCountsItsDefenders) {
    GiveOnly(*this, Defender, 5);
    Tune(*this, [](auto& info) { info.defenderForLevelAmount = {2, 3}; });
    Begin();
    Tap(city);
    EXPECT_FALSE(Sees("DefenderCountText")) << "nobody has to be feared yet";
    Tap(village);
    EXPECT_EQ(TextOf("RewardAmount"), "5");
    EXPECT_THAT(TextOf("StarsInstead"), HasSubstr("20"));
    Tap("Close");
    Play(0.4f);
    EXPECT_TRUE(IsSomethingFlying()) << "the X claims it too";
    EXPECT_EQ(Get<WalletService>().Star().Count(), 20);
    Tap(city);
    EXPECT_EQ(TextOf("DefenderCountText"), "<sprite name=defender> x6 <color=#53E92F>+3");
    Get<Buildings>().LevelUp(At(city));
    Play(0.1f);
    EXPECT_EQ(TextOf("DefenderCountText"), "<sprite name=defender> x9");
}

TEST_F(EnemiesGameTest, WithoutTheFeatureACitysPopupHasNoDefenders) {
    config.isEnemiesFeatureEnabled = 0;
    Begin();
    Tap(city);
    EXPECT_TRUE(Sees("TradeBonusText"));
    EXPECT_FALSE(Sees("DefenderCountText"));
}

TEST_F(EnemiesGameTest, TheFirstRaidStrikesOnlyBeforeThePlayersEyes) {
    GiveOnly(*this, Enemy, 2);
    Tune(*this, [](auto& info) { info.buildingDestructionStagesPoints = {1, 1000, 2000}; });
    Begin();
    Tap(village);
    for (bool isAgain : {false, true}) {
        if (isAgain) Get<SceneManagerService>().RestartCurrentScene();  // a raid without damage starts over
        Play(1);
        game->application.commands.Run("window SettingsWindow");
        Play(30);
        EXPECT_EQ(Get<Raids>().Gangs().size(), 1u);
        EXPECT_FALSE(At(forest).isDamaged);
    }
    Get<Navigator>().CloseAll();
    LookAt(forest);
    EXPECT_TRUE(game->application.loop.RunUntil([&] { return At(forest).isDamaged; }));
}

TEST_F(EnemiesGameTest, ARaidTurnsAnOpenPopupIntoOneThatRepairs) {
    GiveOnly(*this, Enemy, 2);
    Tune(*this, [](auto& info) { info.buildingDestructionStagesPoints = {4, 1000, 2000}; });
    Begin();
    Tap(village);
    Tap(forest);
    EXPECT_TRUE(Sees("UpgradeButton"));
    sounds.played.clear();
    ASSERT_TRUE(game->application.loop.RunUntil([&] { return At(forest).isDamaged; }));
    Play(0.5f);
    EXPECT_FALSE(Sees("UpgradeButton"));
    EXPECT_EQ(TextOf("Percent"), "67%");
    EXPECT_EQ(TextOf("RepairButton/Label"), "Repair <sprite name=coin> 150");

    ASSERT_TRUE(game->application.loop.RunUntil([&] { return Get<Raids>().Gangs()[0]->IsDefeated(); }, 3600));
    EXPECT_EQ(std::ranges::count(sounds.played, "small_popup"), 1);
    const std::string report =
        R"({"building":"","destruction_level":1,"destruction_max_level":3,"repair_price":150} {)";
    EXPECT_THAT(analytics.Take(), Contains(StartsWith("trackEvent enemy_building_destroyed " + report)));

    Play(1);
    Damage(forest, 1000);
    EXPECT_EQ(TextOf("Percent"), "33%");
    Coins().Set(299);
    Tap("RepairButton");
    EXPECT_TRUE(game->tester.Find("RepairButton").Get<Shape>().muted);
    EXPECT_TRUE(At(forest).isDamaged);
    EXPECT_FALSE(HasUpArrow(forest)) << "though an upgrade could be paid";

    Coins().Set(301);
    Play(3);
    EXPECT_FALSE(game->tester.Find("RepairButton").Get<Shape>().muted);
    EXPECT_TRUE(HasUpArrow(forest));
    Get<PopupsController>().IsBlockedByTutorial = true;
    Tap("RepairButton");
    EXPECT_EQ(Get<BuildingPopup>().Shown(), nullptr);
    EXPECT_EQ(Coins().Count(), 1);
    EXPECT_THAT(analytics.Take(),
                Contains(StartsWith(R"(trackEvent enemy_building_repaired {"building":"","destruction_level":2,)"
                                    R"("destruction_max_level":3,"repair_price":300} {)")));
}

TEST_F(EnemiesGameTest, NoLineStartsOrEndsAtAFire) {
    Begin();
    for (Hex burning : {forest, sawmill}) {
        Damage(burning, 12);
        LookAt(forest);
        DrawLine(forest, sawmill);
        EXPECT_TRUE(Get<ConnectionsService>().AllConnections().empty());
        ASSERT_TRUE(Get<BuildingDestructionInfo>().TryRepairBuilding(At(burning)).IsDone());
    }
    LookAt(forest);
    DrawLine(forest, sawmill);
    EXPECT_EQ(Get<ConnectionsService>().AllConnections().size(), 1u);
}

TEST_F(EnemiesGameTest, ASignLeadsToAFireOutOfSight) {
    Begin();
    Damage(forest, 36);
    Get<DragCamera>().SetCameraSize(5);
    LookAt({-5, 0});
    Play(0.5f);
    Tap("FirePointer");
    Play(1);
    EXPECT_EQ(TextOf("Percent"), "0%");
}

}  // namespace
}  // namespace mapwright
