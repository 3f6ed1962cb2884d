#include "SmallGame.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "services/core/session/RuntimeVariables.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/DragCamera.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

namespace Currencies = Constants::UserResource;

class SecondTapsTest : public SmallGame, public testing::Test {
public:
    SecondTapsTest() {
        auto kinds = settings.buildings.All();
        kinds.front().levels.resize(7, kinds.front().levels.back());
        settings.buildings = Catalogue<BuildingsSettings::BuildingData>(kinds);
        config.isBuildingUpgradeForAdsEnabled = 1;
        Place("Forest", forest);
        Place("City", {2, 0});
    }
    ResourceStorage& Purse(ResourceId currency) { return *Get<WalletService>().TryGetStorage(currency); }

    static inline const Hex forest{-2, 0};
};

TEST_F(SecondTapsTest, UpgradesMayBeTappedFastButOneTicketPaysOne) {
    Start();
    Get<WalletService>().Coin().Set(1'000'000);
    Get<PopupsController>().ShowPopupForBuilding(At(forest));
    Play(0.5f);
    const int level = At(forest).level;
    DoubleTap("UpgradeButton");
    EXPECT_EQ(At(forest).level, level + 2);
    Get<RuntimeVariables>().isDebugBuild = true;
    Play(0.5f);
    DoubleTap("UpgradeButton");
    EXPECT_EQ(At(forest).level, level + 4) << "an ad that isn't shown covers nothing";
    Get<RuntimeVariables>().isDebugBuild = false;

    Play(0.5f);
    Purse(Currencies::SKIP_TICKET).Set(9);
    DoubleTap("AdsButton");
    EXPECT_EQ(Purse(Currencies::SKIP_TICKET).Count(), 8);

    Play(0.5f);
    const auto button = game->tester.Find("AdsButton").StageBounds().Center();
    for (int thumb : {1, 2}) Get<Input>().Press(thumb, button);
    Play(0.1f);
    for (int thumb : {1, 2}) Get<Input>().Release(thumb);
    Play(0.1f);
    EXPECT_EQ(Purse(Currencies::SKIP_TICKET).Count(), 7) << "for two thumbs at once";
}

TEST_F(SecondTapsTest, WhereAWindowHasClosedTheMapMayBeDraggedAtOnce) {
    Start();
    DoubleTap("SettingsButton");
    Play(1);
    ASSERT_EQ(TopWindow(), "SettingsWindow");
    const auto place = game->tester.Find("Close").StageBounds().Center();
    game->tester.Tap(place);
    const auto before = Get<DragCamera>().MainCamera().position;
    game->tester.Drag(place, place - Vec2{300, 300});
    EXPECT_GT((Get<DragCamera>().MainCamera().position - before).SquaredLength(), 0.1f);
}

TEST_F(SecondTapsTest, UnderAButtonThatGoesAwayTheMapIsSafe) {
    Start();
    int tapsOnMap = 0;
    auto listening = Get<Signals>().Get<ClickWithoutActionSignal>().Connect([&] { ++tapsOnMap; });
    auto& button = game->tester.Find("SpeedButton");
    const auto place = button.StageBounds().Center();
    auto leaving = button.Get<Button>().Clicked.Connect([&] { button.SetActive(false); });
    game->tester.Tap(place);
    game->tester.Tap(place);
    EXPECT_EQ(tapsOnMap, 0);
    Play(0.5f);
    game->tester.Tap(place);
    EXPECT_EQ(tapsOnMap, 1);
}

TEST_F(SecondTapsTest, WhatLiesUnderAnAdIsPressedOnlyOnPurpose) {
    Start();
    int pressed = 0;
    auto& below = game->tester.Find("SpeedButton");
    auto pressing = below.Get<Button>().Clicked.Connect([&] { ++pressed; });
    auto& ad = game->application.layouts.Build("Styles/Layer", Get<UiHierarchyProvider>().windowCanvas);
    ad.Add<TouchArea>();
    auto ending = ad.Add<Button>().Clicked.Connect([&] {
        ad.SetActive(false);
        ads.OnRewardedStateClose.Raise(true);
    });
    const auto place = below.StageBounds().Center();
    game->tester.Tap(place);
    game->tester.Tap(place);
    EXPECT_EQ(pressed, 0);
    Play(0.5f);
    game->tester.Tap(place);
    EXPECT_EQ(pressed, 1);
}

TEST_F(SecondTapsTest, AButtonThatGivesWayToItsLikeMayBeTappedOnButNotToAnother) {
    Start();
    const auto place = game->tester.Find("SpeedButton").StageBounds().Center();
    const auto add = [&](const char* name) -> Node& {
        auto& button = game->application.layouts.Build("Styles/Layer", Get<UiHierarchyProvider>().windowCanvas);
        button.name = name;
        button.Add<TouchArea>();
        button.Add<Button>();
        return button;
    };
    for (const auto& [next, pressesOfThree] : {std::pair{"Claim", 2}, {"Buy", 0}}) {
        int presses = 0;
        auto& below = add(next);
        auto pressing = below.Get<Button>().Clicked.Connect([&] { ++presses; });
        auto& above = add("Claim");
        auto leaving = above.Get<Button>().Clicked.Connect([&] { above.SetActive(false); });
        for (int tap = 0; tap < 3; ++tap) {
            game->tester.Tap(place);
            Play(0.1f);
        }
        EXPECT_EQ(presses, pressesOfThree) << next;
        Play(0.5f);
        game->tester.Tap(place);
        EXPECT_EQ(presses, pressesOfThree + 1) << next;
        Play(0.5f);
    }
}

TEST_F(SecondTapsTest, TheVeryFirstTapIsNoSecondOne) {
    Start();
    auto& button = game->application.layouts.Build("Styles/Layer", Get<UiHierarchyProvider>().windowCanvas);
    button.Add<TouchArea>();
    int presses = 0;
    auto pressing = button.Add<Button>().Clicked.Connect([&] { ++presses; });
    button.LifeScope().Start(IgnoreTapsUnderFinger(button));
    game->tester.Tap(Vec2{50, 50});
    EXPECT_EQ(presses, 1) << "nobody has tapped there before";
}

TEST_F(SecondTapsTest, WhatIsTappedTooSoonStillCoversTheMap) {
    Start();
    int tapsOnMap = 0;
    auto listening = Get<Signals>().Get<ClickWithoutActionSignal>().Connect([&] { ++tapsOnMap; });
    Purse(Currencies::SKIP_TICKET).Set(9);
    const auto button = game->tester.Find("SpeedButton").StageBounds().Center();
    game->tester.Tap(button);
    game->tester.Tap(button + Vec2{60, 0});
    EXPECT_EQ(tapsOnMap, 0);
    EXPECT_EQ(Purse(Currencies::SKIP_TICKET).Count(), 8);
}

}  // namespace
}  // namespace mapwright
