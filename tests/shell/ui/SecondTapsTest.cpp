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

// A tap beside the upgrades closes them, and below lies a button that costs a ticket.
TEST_F(SecondTapsTest, WhoTapsOnPaysNothingThatHeHasNotComeFor) {
    Start();
    auto& tickets = Purse(Currencies::SKIP_TICKET);
    const auto button = game->tester.Find("SpeedButton").StageBounds().Center();
    const struct {
        float pace;
        int taps;
        float rest;
        Amount paid;
        std::string_view why;
    } cases[] = {
        {0.45f, 6, 0, 0, "a finger that taps on"},
        {0.9f, 6, 0, 0, "a slow one"},
        // A fifth less than its pace, then nearly a fifth more.
        {0.6f, 2, 0.88f, 0, "an uneven one"},
        {0.45f, 2, 0.75f, 1, "who rests comes for it"},
        {0.9f, 2, 1.2f, 1, "also who is slow"},
        {0.9f, 7, 0, 1, "in the end it sells to who knows no rest"},
    };
    for (auto& test : cases) {
        SCOPED_TRACE(test.why);
        Play(2);
        game->tester.Tap("UpgradesButton");
        Play(1);
        tickets.Set(9);
        for (int tap = 0; tap < test.taps; ++tap) {
            game->tester.Tap(button);
            ASSERT_EQ(TopWindow(), "");
            if (tap + 1 < test.taps) Play(test.pace);
        }
        if (test.rest > 0) {
            EXPECT_EQ(tickets.Count(), 9);
            EXPECT_TRUE(Sees("HintPopup")) << "it tells him to pause";
            Play(test.rest);
            game->tester.Tap(button);
        }
        EXPECT_EQ(9 - tickets.Count(), test.paid);
    }
}

TEST_F(SecondTapsTest, ThumbsThatOverlapTapOnToo) {
    Start();
    auto& tickets = Purse(Currencies::SKIP_TICKET);
    tickets.Set(9);
    const auto button = game->tester.Find("SpeedButton").StageBounds().Center();
    game->tester.Tap("UpgradesButton");
    Play(1);
    game->tester.Tap(button);
    Play(0.45f);
    auto& input = game->application.input;
    input.Press(1, button);
    Play(0.05f);
    input.Press(2, button + Vec2{10, 0});
    for (int thumb : {1, 2}) {
        Play(0.05f);
        input.Release(thumb);
    }
    Play(0.1f);
    EXPECT_EQ(tickets.Count(), 9);
}

TEST_F(SecondTapsTest, WhoBuysTheSameOnOrHasScrolledIsNotAsked) {
    Start();
    auto& tickets = Purse(Currencies::SKIP_TICKET);
    tickets.Set(9);
    Get<PopupsController>().ShowPopupForBuilding(At(forest));
    Play(1.5f);
    const auto button = game->tester.Find("AdsButton").StageBounds().Center();
    for (int tap = 0; tap < 3; ++tap) {
        game->tester.Tap(button);
        Play(0.5f);
    }
    EXPECT_EQ(tickets.Count(), 6);

    Get<PopupsController>().CloseAll();
    Play(2);
    const auto speed = game->tester.Find("SpeedButton").StageBounds().Center();
    game->tester.Tap("UpgradesButton");
    Play(1);
    game->tester.Tap(speed);
    game->tester.Drag({540, 1200}, {700, 1200});
    Play(0.4f);
    game->tester.Tap(speed);
    EXPECT_EQ(tickets.Count(), 5);
}

}  // namespace
}  // namespace mapwright
