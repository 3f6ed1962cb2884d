#include "RealGame.h"
#include "engine/widgets/List.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"
#include "features/windows/LevelMapWindow.h"
#include "features/windows/level_map/LevelMapIconCache.h"
#include "features/windows/level_map/LevelMapInfoProvider.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/Navigator.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/WalletService.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MainLevelRepository.h"

namespace mapwright {
namespace {

struct LevelMap : testing::Test {
    RowList& Items() { return RowList::Of(game.Get<Navigator>().CurrentScreen()->node.Find("Item")); }
    std::string TitleOf(int item) { return Items().At(item).Find<Text>("HeaderText").text; }
    bool IsInSight(int item) { return game.application.stage.SafeArea().Contains(Items().At(item).StagePoint()); }
    void Open() {
        scope.Start(game.Get<Navigator>().Show<ILevelMapWindow>());
        game.tester.Run(0.5f);
    }

    RealGame game;
    Scope scope;
};

TEST_F(LevelMap, ShowsTenLevelsAheadAndAtMostTenBehindWithTheCurrentOneInSight) {
    Open();
    ASSERT_EQ(Items().Count(), 11);
    EXPECT_THAT(TitleOf(10), testing::StartsWith("1. "));
    EXPECT_TRUE(IsInSight(10));
    game.tester.Tap("Close");

    game.Get<FinishLevelCommand>().ForceCompleteLevels(13);
    game.tester.Run(3);
    Open();
    ASSERT_EQ(Items().Count(), 20);
    for (int item = 0; item < 20; ++item) {
        EXPECT_THAT(TitleOf(item), testing::StartsWith(fmt::format("{}. ", 24 - item)));
        EXPECT_EQ(Items().At(item).Find("Lock").Active(), item < 10);
        EXPECT_EQ(Items().At(item).Find("Header").Active(), item >= 10);
        EXPECT_EQ(Items().At(item).Find("Done").Active(), item > 10);
    }
    EXPECT_TRUE(IsInSight(9) && IsInSight(10));
}

TEST_F(LevelMap, LongNamesStayOnTheScreen) {
    game.Get<LocalizationManager>().OverrideSystemLanguage(SystemLanguage::Ukrainian);
    game.Get<FinishLevelCommand>().ForceCompleteLevels(60);
    game.tester.Run(3);
    Open();
    for (int item = 10; item < 20; ++item) {
        const auto header = Items().At(item).Find("Header").StageBounds();
        EXPECT_TRUE(header.x >= 0 && header.x + header.width <= game.application.stage.Size().x) << TitleOf(item);
    }
}

TEST_F(LevelMap, LooksAlternateAndALevelWithoutOneIsLeftOut) {
    auto settings = game.Get<GameSettings>().levels;
    const auto next = game.Get<MainLevelRepository>().TakeNextLevels(1)[0].name;
    std::ranges::find(settings.mainLevels, next, &LevelData::name)->mapData.clear();
    settings.mainLevels[0].mapData = {{"a"}, {"b"}, {"c"}};
    const LevelMapInfoProvider levels(game.Get<MainLevelRepository>(), settings);
    EXPECT_EQ(levels.ClosedLevels().back().number, 3);
    std::string looks;
    for (int cycle = 0; cycle < 5; ++cycle)
        looks += levels.GetLevelMapDataForCycle({settings.mainLevels[0].name, cycle})->headerNameKey;
    EXPECT_EQ(looks, "abcab");
}

TEST_F(LevelMap, EveryLevelHasThePictureOfItsOwnIsland) {
    auto& icons = game.Get<LevelMapIconCache>();
    for (auto& level : game.Get<GameSettings>().levels.mainLevels) {
        ASSERT_TRUE(icons.GetOrLoadIcon(level.name)) << level.name;
        EXPECT_EQ(icons.GetOrLoadIcon(level.name), icons.GetOrLoadIcon(level.name));
    }
    EXPECT_EQ(icons.GetOrLoadIcon("Level 1")->tiles.size(), game.Get<Map>().Tiles().size());
    EXPECT_FALSE(icons.GetOrLoadIcon("Atlantis"));
}

TEST_F(LevelMap, NothingInterruptsTheWayToTheNextLevel) {
    const auto next = game.Get<MainLevelRepository>().TakeNextLevels(1)[0].name;
    auto& navigator = game.Get<Navigator>();
    game.Get<FinishLevelCommand>().Execute();
    game.tester.Run(1.7f);
    int mapTouches = 0;
    auto listener =
        game.application.input.FingerDown.Connect([&](auto& finger) { mapTouches += !finger.overInterface; });
    game.tester.Tap(game.PointOf(game.Get<GoalBuilding>().Rocket()->hex));
    EXPECT_EQ(mapTouches, 0);
    EXPECT_THROW(game.tester.Tap("SettingsButton"), Commands::Error);
    scope.Start(navigator.Show<GenericMessageWindow>(GenericMessageWindow::Sample()));
    game.tester.Run(2);
    EXPECT_FALSE(navigator.IsAnyWindowOpened());

    game.tester.Run(3);  // in flight
    game.tester.Press("back");
    ASSERT_TRUE(navigator.TryGetTopScreen<LevelMapWindow>());
    EXPECT_EQ(game.Get<WalletService>().Coin().Count(), 0);
    EXPECT_FALSE(game.tester.CanSee("Close"));
    EXPECT_THAT(TitleOf(10), testing::StartsWith("1. "));
    auto& goal = Items().At(9);
    EXPECT_FALSE(goal.Find("Header").Active());

    game.tester.Run(3.2f);
    EXPECT_TRUE(goal.Find("Header").Active() && IsInSight(9));
    EXPECT_EQ(goal.Find<IslandPicture>("Icon").locked, 0);
    EXPECT_LT((game.tester.Find("Body").StagePoint() - goal.Find("Place").StagePoint()).Length(), 1);
    game.tester.Run(2);
    EXPECT_EQ(game.Get<LevelData>().name, next);
    EXPECT_FALSE(game.Get<Navigator>().IsAnyWindowOpened());
}

}  // namespace
}  // namespace mapwright
