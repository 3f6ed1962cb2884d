#include "SmallGame.h"
#include "engine/widgets/Buttons.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

using namespace Constants::UserResource;

class AccidentalPaymentsTest : public SmallGame, public testing::Test {
public:
    ResourceStorage& Purse(ResourceId currency) { return *Get<WalletService>().TryGetStorage(currency); }
};

// A tap beside the upgrades window closes it. Below it, the buttons that sell Speed and Income take turns at one place,
// for a ticket each. The player has bought both a moment ago, but not since the window opened.
TEST_F(AccidentalPaymentsTest, PlayersWhoTapOnPayNothingUntilTheyPause) {
    Start();
    auto& tickets = Purse(SKIP_TICKET);
    const auto button = game->tester.Find("SpeedButton").StageBounds().Center();
    const struct {
        float pace;
        int taps;
        std::string_view why;
    } cases[] = {{0.2f, 30, "hammering"}, {0.45f, 9, "tapping on"}, {0.9f, 7, "slowly"}};
    for (auto& test : cases) {
        SCOPED_TRACE(test.why);
        tickets.Set(9);
        for (int booster = 0; booster < 2; ++booster) {
            Play(1.1f);
            game->tester.Tap(button);
        }
        ASSERT_EQ(tickets.Count(), 7);
        game->tester.Tap("UpgradesButton");
        Play(1);
        for (int tap = 0; tap < test.taps; ++tap) {
            game->tester.Tap(button + Vec2{tap % 2 ? 40.f : -40.f, 0});
            ASSERT_EQ(TopWindow(), "");
            Play(test.pace);
        }
        EXPECT_EQ(tickets.Count(), 7);
        EXPECT_TRUE(Sees("HintPopup")) << "it tells him to pause";
        Play(1.1f - test.pace);
        game->tester.Tap(button);
        EXPECT_EQ(tickets.Count(), 6);
    }
}

TEST_F(AccidentalPaymentsTest, WhoHasBoughtSomethingMayBuyItOn) {
    Start();
    auto& wallet = Get<WalletService>();
    for (auto currency : {COIN, CRYSTAL, SKIP_TICKET}) Purse(currency).Set(1000);
    struct Tap {
        float pause;
        int button;  // 0 and 1 lie at the same place, 2 elsewhere
        std::string_view ware;
        PriceAward price;
        bool isSold;
    };
    const struct {
        std::string_view why;
        std::vector<Tap> taps;
    } cases[] = {
        {"from a button that was drawn anew",
         {{6, 0, "card", {CRYSTAL, 10}, true}, {0.5f, 1, "card", {CRYSTAL, 10}, true}}},
        {"but not the next one, which costs more on the same button",
         {{6, 0, "finish", {CRYSTAL, 200}, true},
          {1.1f, 1, "upgrade", {SKIP_TICKET, 1}, true},
          {0.5f, 0, "finish", {CRYSTAL, 300}, false}}},
        {"nor for another currency", {{6, 0, "card", {CRYSTAL, 10}, true}, {0.5f, 0, "card", {SKIP_TICKET, 1}, false}}},
        {"nor what was free", {{6, 0, "card", {CRYSTAL, 0}, true}, {0.5f, 0, "card", {CRYSTAL, 20}, false}}},
        {"nor after a while",
         {{6, 0, "card", {CRYSTAL, 10}, true},
          {5.5f, 0, "land", {COIN, 1}, true},
          {0.5f, 0, "card", {CRYSTAL, 10}, false}}},
        {"two in turn, once he has paused for both",
         {{6, 0, "speed", {SKIP_TICKET, 1}, true},
          {0.5f, 0, "income", {SKIP_TICKET, 1}, false},
          {1.1f, 0, "income", {SKIP_TICKET, 1}, true},
          {0.5f, 0, "speed", {SKIP_TICKET, 1}, true},
          {0.5f, 0, "income", {SKIP_TICKET, 1}, true}}},
        {"and elsewhere he pays at once",
         {{6, 0, "land", {COIN, 1}, true}, {0.5f, 2, "card", {CRYSTAL, 10}, true}, {0.5f, 0, "land", {COIN, 1}, true}}},
    };
    const Tap* tap = nullptr;
    bool isSold = false;
    Node* buttons[3];
    Scope clicks;
    for (auto*& button : buttons) {
        button = &game->application.layouts.Build("Styles/Button", Get<UiHierarchyProvider>().guideCanvas);
        clicks.Add(button->Get<Button>().Clicked.Connect(
            [&] { isSold = wallet.Pay(wallet.Check(tap->price), tap->ware).IsDone(); }));
    }
    buttons[2]->place.position.y += 200;
    for (auto& test : cases) {
        SCOPED_TRACE(test.why);
        for (auto& next : test.taps) {
            tap = &next;
            for (int button : {0, 1, 2}) buttons[button]->SetActive(button == tap->button);
            Play(tap->pause);
            game->tester.Tap(buttons[tap->button]->StageBounds().Center());
            EXPECT_EQ(isSold, tap->isSold) << "tap " << tap - test.taps.data();
        }
    }
}

TEST_F(AccidentalPaymentsTest, ThumbsThatOverlapTapOnToo) {
    Start();
    auto& tickets = Purse(SKIP_TICKET);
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

TEST_F(AccidentalPaymentsTest, WhoHasScrolledIsNotAsked) {
    Start();
    auto& tickets = Purse(SKIP_TICKET);
    tickets.Set(9);
    const auto speed = game->tester.Find("SpeedButton").StageBounds().Center();
    game->tester.Tap("UpgradesButton");
    Play(1);
    game->tester.Tap(speed);
    game->tester.Drag({540, 1200}, {700, 1200});
    Play(0.4f);
    game->tester.Tap(speed);
    EXPECT_EQ(tickets.Count(), 8);

    Play(6);
    Get<Input>().Wheel(speed + Vec2{73.2f, 90}, 1);  // where rounding makes the way of its fingers shorter
    Play(0.5f);
    game->tester.Tap(speed);
    EXPECT_EQ(tickets.Count(), 7) << "nor is who has zoomed";
}

}  // namespace
}  // namespace mapwright
