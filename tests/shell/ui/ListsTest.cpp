#include <gmock/gmock.h>

#include <numeric>

#include "RealGame.h"
#include "services/core/ids/ResourceIds.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

// A list of cards, 160 high and 20 apart, in a view 900 high. Each ware is sold once, for ten coins more than the last.
struct Market : Window {
    Market(Node& view, Layouts& layouts, WalletService& wallet)
        : Window(view),
          layouts(layouts),
          wallet(wallet),
          scroll(layouts.Build("Styles/List", view.Find("Panel/Content")).Get<ScrollView>()),
          card(layouts.Build("Styles/Card", scroll.Content())) {
        card.name = "Ware";
    }

    Refusal Check(int ware) const {
        if (std::ranges::count(bought, ware)) return {"hub_max_level"};
        return wallet.Check({Constants::UserResource::COIN, 10 * (ware + 1)});
    }
    void Buy(int ware) {
        if (wallet.Pay(Check(ware), "test").IsDone()) bought.push_back(ware);
        Fill();
    }
    RowList& Fill() {
        std::vector<int> wares(count);
        std::iota(wares.begin(), wares.end(), 0);
        auto show = [this](Node& row, int ware) {
            auto& buy = layouts.Build("Styles/BuyButton", row);
            buy.name = "Buy";
            buy.Get<BuyButton>().Sell([=, this] { return Check(ware); }, [=, this] { Buy(ware); });
            shown.Add(buy.Get<Button>().Clicked.Connect([this] { ++clicks; }));
            row.LifeScope().Add(
                RollCall.Connect([ware](std::set<int>* present) { EXPECT_TRUE(present->insert(ware).second); }));
        };
        return isLong ? FillLongList(card, wares, show) : FillList(card, wares, show);
    }
    std::set<int> Listening() {
        std::set<int> present;
        RollCall.Raise(&present);
        return present;
    }

    Layouts& layouts;
    WalletService& wallet;
    ScrollView& scroll;
    Node& card;
    int count = 0, clicks = 0;
    bool isLong = false;
    std::vector<int> bought;
    Event<std::set<int>*> RollCall;
};

class ListsTest : public testing::Test, protected RealGame {
protected:
    ListsTest() : RealGame([](Container& scene) { BindWindow<Market>(scene, "Market", {.layout = "Styles/Window"}); }) {
        coins.Set(5000);
    }
    Market& Open() {
        application.commands.Run("window Market");
        tester.Run(0.5f);
        return *Get<Navigator>().TryGetTopScreen<Market>();
    }
    RowList& Fill(int count) {
        market.count = count;
        return market.Fill();
    }
    std::string LabelOf(int ware) { return tester.Find(fmt::format("Ware[{}]/Label", ware)).Get<Text>().text; }
    bool IsGrey(int ware) { return tester.Find(fmt::format("Ware[{}]/Buy", ware)).Get<Shape>().muted; }
    void Start(Flow<bool> flow) {
        arrived.reset();
        scope.Start([](Flow<bool> flow, std::optional<bool>& result) -> Flow<> { result = co_await std::move(flow); }(
                                                                         std::move(flow), arrived));
    }

    ResourceStorage& coins = Get<WalletService>().Coin();
    Market& market = Open();
    std::optional<bool> arrived;
    Scope scope;
};

class BothListsTest : public ListsTest, public testing::WithParamInterface<bool> {
protected:
    BothListsTest() { market.isLong = GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(Lists, BothListsTest, testing::Bool(),
                         [](auto& kind) { return kind.param ? "Long" : "Short"; });

TEST_P(BothListsTest, ARowThatRefillsItsListBuysOnceAndTheListKeepsItsPlace) {
    Fill(30);
    Fill(30);
    application.commands.Run("scroll Ware[20]");
    const auto offset = market.scroll.Offset();
    EXPECT_GT(offset.y, 2000);
    application.commands.Run("tap Ware[20]/Buy");
    tester.Run(1);
    EXPECT_EQ(market.scroll.Offset(), offset);
    EXPECT_TRUE(market.Listening().contains(20));
    tester.Tap("Ware[20]/Buy");
    tester.Tap("Ware[29]/Buy");
    tester.Tap("Ware[0]/Buy");
    EXPECT_THAT(market.bought, ElementsAre(20, 29, 0));
    EXPECT_EQ(market.clicks, 4) << "not even what the window connected is heard twice";
    EXPECT_EQ(coins.Count(), 5000 - 210 - 300 - 10);

    Fill(2);
    tester.Run(1);
    EXPECT_THAT(market.Listening(), ElementsAre(0, 1));
    EXPECT_THROW(tester.Tap("Ware[2]/Buy"), Commands::Error);
}

TEST_P(BothListsTest, AFingerOutlastsARefill) {
    Fill(30);
    tester.Run(0.1f);
    const auto refill = application.loop.On(StepPhase::Tick, [&] { market.Fill(); });
    tester.Tap("Ware[1]/Buy");
    tester.Tap("Ware[12]/Buy");
    EXPECT_THAT(market.bought, ElementsAre(1, 12));

    application.input.Press(1, tester.Find("Ware[12]/Buy").StagePoint());
    tester.Run(0.1f);
    market.count = 2;
    tester.Run(0.1f);
    application.input.Release(1);
    tester.Run(2);
    EXPECT_EQ(market.scroll.Offset().y, 0) << "the view knows that the finger has left";
    EXPECT_EQ(market.clicks, 2);
}

TEST_F(ListsTest, OfALongListOnlyTheRowsInSightExist) {
    market.isLong = true;
    auto& list = Fill(100);
    Start(market.scroll.ScrollTo(list.At(80), 0.5f));
    for (int frame = 0; frame < 40; ++frame) {
        application.loop.Step();
        const auto rows = market.Listening();
        const int top = static_cast<int>(market.scroll.Offset().y);
        EXPECT_LE(rows.size(), 7u);
        EXPECT_TRUE(rows.contains(top / 180) && rows.contains((top + 900) / 180)) << "a gap in frame " << frame;
    }
    EXPECT_EQ(arrived, true);
    EXPECT_NEAR(list.At(80).StagePoint().y, market.scroll.node.StagePoint().y, 0.1f);
    EXPECT_EQ(LabelOf(80), "810 <sprite name=coin>");
}

TEST_F(ListsTest, ACoveredListCannotBeScrolled) {
    Fill(30);
    application.commands.Run("window GenericMessageWindow");
    tester.Run(0.5f);
    EXPECT_THROW(tester.Tap("Ware[20]/Buy"), Commands::Error);
    EXPECT_EQ(market.scroll.Offset().y, 0);
}

TEST_F(ListsTest, ABuyButtonFollowsItsCheckAndSaysWhyNot) {
    coins.Set(25);
    Fill(3);
    EXPECT_FALSE(IsGrey(1));
    tester.Tap("Ware[0]/Buy");
    EXPECT_TRUE(IsGrey(0));
    EXPECT_EQ(LabelOf(0), Localized("hub_max_level"));
    EXPECT_TRUE(IsGrey(1));
    EXPECT_EQ(LabelOf(1), "20 <sprite name=coin>");
    tester.Tap("Ware[1]/Buy");
    EXPECT_EQ(tester.Find("HintPopup/Text").Get<Text>().text, "Not enough yet");
    EXPECT_THAT(market.bought, ElementsAre(0));
    coins.Set(20);
    application.loop.Step();
    EXPECT_FALSE(IsGrey(1));
}

TEST_F(ListsTest, ScrollsTakeTheirTimeAndStopAtTheLowerEnd) {
    auto& list = Fill(30);
    auto& scroll = market.scroll;
    auto& mark = scroll.node.AddChild("Mark");
    mark.place.position.y = 450 - 80;  // where the first row is
    const auto framesOf = [&](Flow<bool> flow) {
        Start(std::move(flow));
        const auto start = application.loop.StepCount();
        application.loop.RunUntil([&] { return arrived.has_value(); });
        EXPECT_EQ(arrived, true);
        return static_cast<float>(application.loop.StepCount() - start);
    };
    EXPECT_EQ(framesOf(scroll.ScrollToSpeedBased(list.At(0), mark, 4000)), 1);
    EXPECT_NEAR(framesOf(scroll.ScrollToSpeedBased(list.At(10), mark, 2000)), 1 + 54, 1);
    EXPECT_NEAR(scroll.Offset().y, 1800, 0.1f);
    EXPECT_NEAR(framesOf(scroll.ScrollToSpeedBased([] { return Vec2{0, -1250}; }, 1000)), 1 + 60, 1);
    EXPECT_NEAR(scroll.Offset().y, 800, 0.1f);
    EXPECT_NEAR(framesOf(scroll.ScrollTo(list.At(29), 0.5f)), 1 + 30, 1);
    EXPECT_NEAR(scroll.Offset().y, scroll.LastOffset().y, 0.1f);
    scroll.ScrollTo(1, 0.5f);
    tester.Run(0.25f);
    EXPECT_NEAR(scroll.NormalizedPosition().y, 0.75f, 0.03f);
    tester.Run(0.3f);
    EXPECT_NEAR(scroll.Offset().y, 0, 0.1f);
}

TEST_F(ListsTest, AScrollEndsWhereItIsWhenSomethingComesBetween) {
    const std::pair<const char*, std::function<void()>> interruptions[] = {
        {"a finger", [&] { tester.Tap(market.scroll.node.StagePoint({-400, 0})); }},
        {"another scroll", [&] { market.scroll.ScrollTo(0.9f, 0.1f); }},
        {"the window closes", [&] { tester.Tap("Close"); }},
    };
    auto& list = Fill(30);
    for (auto& [name, interrupt] : interruptions) {
        Start(market.scroll.ScrollTo(list.At(29), 5));
        tester.Run(0.2f);
        interrupt();
        tester.Run(0.3f);
        const auto offset = market.scroll.Offset();
        tester.Run(1);
        EXPECT_EQ(arrived, false) << name;
        EXPECT_EQ(market.scroll.Offset(), offset) << name;
    }
    Open();
    Start(market.scroll.ScrollTo(list.At(29), 5));
    Fill(3);
    tester.Run(0.1f);
    EXPECT_EQ(arrived, false) << "the row is gone";
}

TEST_F(ListsTest, TheTapThatStopsAListBuysNothing) {
    auto& list = Fill(30);
    tester.Run(0.1f);
    auto buy = [&] { return list.At(2).Find("Buy").StagePoint(); };
    Start(market.scroll.ScrollTo(list.At(29), 20));
    tester.Run(0.2f);
    tester.Tap(buy());
    EXPECT_EQ(arrived, false);
    EXPECT_EQ(market.clicks, 0);
    tester.Run(0.1f);
    tester.Tap(buy());
    EXPECT_THAT(market.bought, ElementsAre(2));
}

TEST_F(ListsTest, AScrollNeverPassesTheEndOfAListThatShrinks) {
    Start(market.scroll.ScrollTo(Fill(30).At(29), 2));
    tester.Run(0.2f);
    Fill(3);
    tester.Run(0.5f);
    EXPECT_EQ(market.scroll.Offset().y, 0);
}

TEST_F(ListsTest, HandsFindOnlyRowsInSight) {
    auto& list = Fill(30);
    tester.Run(0.1f);
    for (int row : {1, 29}) scope.Add(Get<Anchors>().Add("ware", list.At(row)));
    EXPECT_EQ(Get<Anchors>().Find("ware").Get(), &list.At(1));
}

class ListAnimationTest : public ListsTest {
protected:
    ListAnimationTest() {
        auto& list = Fill(5);
        application.loop.Step();
        hold = market.scroll.Content().Get<Column>().Hold();
        for (int i = 0; i < list.Count(); ++i) {
            rows.push_back(&list.At(i).Add<AnimatedListItem>());
            slots.push_back(list.At(i).place.position.y);
        }
    }
    Flow<bool> TakeOut(int index) {
        auto& row = *rows[index];
        std::erase(rows, &row);
        ++hiding;
        return animation.StartListAnimation(row, rows);
    }
    float Y(int index) const { return rows[index]->node.place.position.y; }

    std::shared_ptr<void> hold;
    ListAnimation::Items rows;
    std::vector<float> slots;
    int hiding = 0;
    ListAnimation animation{[this] { return hiding == 0; }, [this](int slot) { return slots[slot]; },
                            [this](IAnimatedList& row) { --hiding, row.node.Remove(); }};
};

TEST_F(ListAnimationTest, ARowHidesAndThoseBelowSlideUpATenthOfASecondApart) {
    Start(TakeOut(2));
    tester.Run(0.1f);
    EXPECT_EQ(hiding, 1);
    EXPECT_EQ(Y(2), slots[3]);
    application.loop.RunUntil([&] { return hiding == 0; });
    tester.Run(0.08f);
    EXPECT_LT(Y(2), slots[3]) << "it takes a run-up, and doesn't wait for the rows that stay";
    EXPECT_EQ(Y(3), slots[4]);
    tester.Run(0.08f);
    EXPECT_LT(Y(3), slots[4]);
    tester.Run(0.4f);
    EXPECT_EQ(arrived, true);
    for (int i = 0; i < 4; ++i) EXPECT_EQ(Y(i), slots[i]);
}

TEST_F(ListAnimationTest, TheListKeepsItsSizeUntilItIsLetGo) {
    const auto top = rows[0]->node.StagePoint();
    const float height = market.scroll.Content().Size().y;
    Start(TakeOut(2));
    tester.Run(1);
    EXPECT_EQ(rows[0]->node.StagePoint(), top);
    hold.reset();
    rows[3]->PlayShowAnimations();
    tester.Run(0.1f);
    EXPECT_EQ(rows[0]->node.StagePoint(), top);
    EXPECT_EQ(market.scroll.Content().Size().y, height - 180);
    EXPECT_LT(rows[3]->node.alpha, 1);
    tester.Run(0.3f);
    EXPECT_EQ(rows[3]->node.alpha, 1);
}

TEST_F(ListAnimationTest, ALaterOneTakesOverAndAnEndedOneStillTakesItsRowAway) {
    Start(TakeOut(0));
    tester.Run(0.4f);
    scope.Start([](Flow<bool> flow) -> Flow<> { co_await std::move(flow); }(TakeOut(1)));
    EXPECT_EQ(arrived, false);
    tester.Run(1);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Y(i), slots[i]);

    Start(TakeOut(0));
    tester.Run(0.05f);
    scope.End();
    EXPECT_EQ(hiding, 0);
    tester.Run(1);
    EXPECT_EQ(Y(0), slots[1]);
}

}  // namespace
}  // namespace mapwright
