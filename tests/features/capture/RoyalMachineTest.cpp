#include "CaptureGame.h"
#include "features/capture/machine/RoyalMachine.h"
#include "features/capture/machine/RoyalMachineReel.h"
#include "features/capture/machine/ui/CtRoyalMachineScroll.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum RoyalMachineRollCombinationType;

constexpr auto token = "ct_currency_roulette_token";

TEST(RoyalMachineSymbols, WildcardsBecomeSymbolsThatAreNotThereYet) {
    const std::array allButCrystal{Coin, Star, Book, LegendaryCard, EpicCard, RareCard, UncommonCard, Any};
    EXPECT_EQ(GetRandomValueExcept(allButCrystal), Crystal);
    const CtRoyalMachineRollCombinationData oneCoin{"coin_1", Coin, Any, Any, Coin};
    for (int i = 0; i < 50; ++i) {
        const auto symbols = oneCoin.GetFinalCombination();
        EXPECT_EQ(std::ranges::count(symbols, Coin), 1);
        EXPECT_EQ(std::set(symbols.begin(), symbols.end()).size(), 3u);
        EXPECT_THAT(symbols, testing::Not(Contains(Any)));
    }
}

TEST(RoyalMachineReel, StopsOnTheWantedSymbolHoweverFarItRanInAFrame) {
    for (float step : {0.05f, 0.9f, 3.7f}) {
        RoyalMachineReel reel;
        for (int roll = 0; roll < 3; ++roll) {
            reel.Start();
            for (float way = 0; way < 30; way += step) reel.RunTo(way);
            reel.RunTo(30);
            const auto inSight = reel.At(0);
            reel.StopOn(Star);
            EXPECT_EQ(reel.At(0), inSight);  // nothing changes before the player's eyes
            reel.RunTo(32.2f);
            reel.RunTo(32);
            EXPECT_EQ(reel.At(RoyalMachineReel::line), Star);
            EXPECT_EQ(reel.Offset(), 0);
        }
    }
}

TEST(RoyalMachineExtensions, CoinsFollowTheIncomeAndAreNeverFewerThanTheLeast) {
    using RoyalMachineExtensions::GetCoin;
    EXPECT_EQ(GetCoin(2, 1000, 0.9f), 2000);
    EXPECT_EQ(GetCoin(2, 0, 0.9f), 1350);
    EXPECT_GT(GetCoin(1'000'000'000, 1'000'000'000'000, 1), 9'000'000'000'000'000'000);
}

// With two short lists of rewards in place of the built-in ones.
class RoyalMachineTest : public CaptureGame {
protected:
    RoyalMachineTest() {
        UseRewards(R"([[{"id": "ct_currency_stars", "amount": 10, "rollType": "star_2"},
                        {"id": "ct_currency_coins", "amount": 2, "rollType": "coin_1"},
                        {"id": "ct_currency_stars", "amount": 60, "rollType": "star_3"}],
                       [{"id": "ct_currency_book", "amount": 5, "rollType": "book_3"}]])");
    }
    void UseRewards(std::string_view lists) {
        auto document = *Json::Parse(config.captureTerritoriesConfigJson);
        document.Find("royalMachineConfig")->Set("config", *Json::Parse(lists));
        config.captureTerritoriesConfigJson = document.Write();
    }
    void OpenMachine() {
        Tap("RoyalMachineButton");
        ASSERT_EQ(TopWindow(), "CtRoyalMachineWindow");
    }
    std::string TextOf(std::string_view path) {
        return Get<UiHierarchyProvider>().windowCanvas.Find("CtRoyalMachineWindow").Find<Text>(path).text;
    }
    RoyalMachineSymbols Line() {
        auto& window = Get<UiHierarchyProvider>().windowCanvas.Find("CtRoyalMachineWindow");
        auto symbol = [&](const char* reel) {
            return window.Find<CtRoyalMachineScroll>(reel).Reel().At(RoyalMachineReel::line);
        };
        return {symbol("Reel1/Symbols"), symbol("Reel2/Symbols"), symbol("Reel3/Symbols")};
    }
};

}  // namespace

TEST_F(RoyalMachineTest, ARollIsPaidAtOnceAndThenShown) {
    Enter();
    Give(token, 45);
    OpenMachine();
    EXPECT_EQ(TextOf("Roll/Price"), "45/5");
    EXPECT_EQ(TextOf("Stars/Amount"), "60");
    EXPECT_FALSE(Get<UiHierarchyProvider>().windowCanvas.Find("CtRoyalMachineWindow/Cards").Active());  // never paid
    told.Take();

    tester->Tap("CtRoyalMachineWindow/Roll");
    tester->Run(0.1f);
    EXPECT_EQ(Owned(token), 40);
    EXPECT_EQ(Owned("ct_currency_stars"), 10);
    EXPECT_EQ(Record().run.royalMachineData.rewardIndex, 1);
    // Nothing else responds until the reels have landed.
    for (auto* button : {"Roll", "Close"}) EXPECT_ANY_THROW(Tap(fmt::format("CtRoyalMachineWindow/{}", button)));
    tester->Run(3.6f);
    EXPECT_EQ(std::ranges::count(Line(), Star), 2);
    EXPECT_EQ(TextOf("Reward/Amount"), "+10");
    tester->Run(2);
    EXPECT_EQ(Owned(token), 40);
    EXPECT_EQ(TopWindow(), "CtRoyalMachineWindow");

    // Three times the reward for three times the price. The choice lasts until the window closes.
    Tap("CtRoyalMachineWindow/X3");
    Tap("CtRoyalMachineWindow/Info");
    ASSERT_EQ(TopWindow(), "CtRoyalMachineLootWindow");
    Tap("Ok");
    EXPECT_EQ(TextOf("Roll/Price"), "40/15");
    Record().run.gpm = 0;
    const Amount coins = Owned("ct_currency_coins");
    tester->Tap("CtRoyalMachineWindow/Roll");
    tester->Run(0.1f);
    EXPECT_GE(Owned("ct_currency_coins"), coins + 3 * 2 * 750);
    EXPECT_EQ(Owned(token), 25);
    tester->Run(6);
    Tap("CtRoyalMachineWindow/Close");
    OpenMachine();
    EXPECT_EQ(TextOf("Roll/Price"), "25/5");

    // A kill loses nothing and pays nothing twice.
    Kill();
    Launch();
    Enter();
    EXPECT_EQ(Owned(token), 25);
    EXPECT_EQ(Record().run.royalMachineData.rewardIndex, 2);
}

TEST_F(RoyalMachineTest, WhoLacksTokensIsLedToTheShop) {
    Enter();
    Give(token, 4);
    OpenMachine();
    EXPECT_EQ(TextOf("Roll/Price"), "<color=#FF0000>4</color>/5");
    Tap("CtRoyalMachineWindow/Roll");
    EXPECT_EQ(TopWindow(), "CtShopWindow");
    EXPECT_THAT(TakeAnalytics("shop"), ElementsAre(HasSubstr("RoyalMachineWindow")));
    EXPECT_EQ(Owned(token), 4);
    Tap("CtShopWindow/Close");
    EXPECT_EQ(TopWindow(), "CtRoyalMachineWindow");
}

TEST_F(RoyalMachineTest, ARollIsNotFreeIfTheDocumentMisspellsItsPrice) {
    auto& document = config.captureTerritoriesConfigJson;
    document.replace(document.find("rollCountX1"), 4, "rol");
    Log::Capture log;
    Enter();
    Give(token, 4);
    EXPECT_THROW(Do("roll_machine 1"), Commands::Error);
    EXPECT_EQ(Owned(token), 4);
}

TEST_F(RoyalMachineTest, EachRunHasItsListWhichComesAgain) {
    Enter();
    Give(token, 100);
    for (int i = 0; i < 4; ++i) Do("roll_machine 1");
    EXPECT_EQ(Owned("ct_currency_stars"), 10 + 60 + 10);
    GoTo(Constants::Scene::GAMEPLAY);
    SkipTime(3 * day);
    tester->Run(2);
    SkipTime(2 * day);
    tester->Run(2);
    Enter();
    EXPECT_EQ(Record().run.royalMachineData.rewardIndex, 0);
    Give(token, 20);
    Do("roll_machine 1");
    EXPECT_EQ(Owned("ct_currency_book"), 5);
}

TEST_F(RoyalMachineTest, WhatTheDocumentHasWrongIsLeftOutAndCostsNobodyTokens) {
    UseRewards(R"([[{"id": "ct_currency_stars", "amount": 10, "rollType": "no_such_roll"},
                    {"id": "no_such_thing", "amount": 10, "rollType": "star_2"}]])");
    Log::Capture log;
    Enter();
    EXPECT_TRUE(log.Contains("there is no \"no_such_thing\" (line 1)"));
    Give(token, 20);
    OpenMachine();
    EXPECT_TRUE(log.Contains("can't pay or show 10 ct_currency_stars for \"no_such_roll\""));
    EXPECT_TRUE(log.Contains("can't pay or show 10 no_such_thing"));
    Tap("CtRoyalMachineWindow/Roll");
    EXPECT_EQ(Owned(token), 20);
    EXPECT_EQ(TopWindow(), "CtRoyalMachineWindow");
}

TEST_F(RoyalMachineTest, BothItsWindowsTellWhatTheChosenRollPays) {
    Enter();
    OpenMachine();
    Tap("CtRoyalMachineWindow/X3");
    EXPECT_EQ(TextOf("Stars/Amount"), "180");
    Tap("CtRoyalMachineWindow/Info");
    ASSERT_EQ(TopWindow(), "CtRoyalMachineLootWindow");
    auto& window = Get<UiHierarchyProvider>().windowCanvas.Find("CtRoyalMachineLootWindow");
    std::vector<std::string> counts;
    window.Find("Combinations").ForEach<Text>([&](Text& text) {
        if (text.node.name == "Count" && text.node.Active()) counts.push_back(text.text);
    });
    EXPECT_THAT(counts, ElementsAre("x180", "x30", "x4500"));
    Tap("CtRoyalMachineLootWindow/Ok");
    EXPECT_EQ(TopWindow(), "CtRoyalMachineWindow");
}

TEST_F(RoyalMachineTest, ALessonShowsTheFirstRollOnceThereAreTokens) {
    guides = OnlyGuides({"RoyalMachineGuide"});
    Enter();
    EXPECT_EQ(State("guide")["name"], Json());
    Give(token, 10);
    tester->Run(2);
    ASSERT_EQ(State("guide")["name"], Json("RoyalMachineGuide"));
    Tap("RoyalMachineButton");
    tester->Run(1);
    tester->Tap("CtRoyalMachineWindow/Roll");
    tester->Run(6);
    EXPECT_EQ(Owned("ct_currency_stars"), 10);
    EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete("RoyalMachineGuide"));
    EXPECT_THAT(TakeAnalytics("RoyalMachineGuide"), ElementsAre("RoyalMachineGuide 1", "RoyalMachineGuide 2"));
}

TEST_F(RoyalMachineTest, WhoHasRolledBeforeNeedsNoLesson) {
    guides = OnlyGuides({"RoyalMachineGuide"});
    Enter();
    Record().run.royalMachineData.rewardIndex = 1;
    Give(token, 10);
    tester->Run(2);
    EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete("RoyalMachineGuide"));
    EXPECT_THAT(TakeAnalytics("RoyalMachineGuide"), ElementsAre("RoyalMachineGuide 1"));
    EXPECT_FALSE(Get<UiHierarchyProvider>().fade.Active());
}

}  // namespace mapwright
