#include "engine/base/Log.h"
#include "features/rewards/RewardedGame.h"
#include "features/rewards/ui/ChestInfoWindow.h"
#include "features/rewards/ui/ChestWindow.h"
#include "features/rewards/ui/InventoryWindow.h"
#include "features/rewards/ui/ItemUpgradeWindow.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

// Two advisors that rise for elixir, as the hub would bring them.
struct TestAdvisors : IAdvisorsTab {
    TestAdvisors(InventoryServices& services, CurrencyContainerController& bars)
        : bars(bars), inventory(record, Rules(), services) {}

    static InventoryRules Rules() {
        InventoryRules rules{.family = CardSubtype::AdvisorHub, .currency = IdOf("currency_elixir")};
        rules.settings = ReadJson<InventorySettings>(R"({"items": [{"guid": "ann"}, {"guid": "bob"}]})");
        for (auto* name : {"ann", "bob"}) rules.tables.push_back({.id = name, .levels = {{1, 1.5f, 7, 2}}});
        return rules;
    }
    Inventory* Advisors() override { return &inventory; }
    std::string CardLayout() const override { return "InventoryWindowCard"; }
    InventoryWindowCard::Data CreateCardWindowData(InventoryItem& advisor) override {
        return {.item = &advisor, .clickAction = [] {}};
    }
    ICurrencyContainerController& HubBars() override { return bars; }

    CurrencyContainerController& bars;
    InventorySerializationData record;
    Inventory inventory;
};

class RewardWindowsTest : public TunedGame {
protected:
    void Start(const Room& more = {}) {
        config.jsonCommonChest = R"({"packs": [{"loot": [{"id": "currency_stars", "amount": 18},
            {"id": "item_saw", "amount": 2}, {"id": "item_tv", "amount": 3}]}]})";
        config.commonChestLoopIndex = 0;
        TunedGame::Start(more);
        Run(1);
    }

    void Do(std::string_view command) { game->application.commands.Run(command); }
    void Run(float seconds) { game->tester.Run(seconds); }
    void Tap(std::string_view name, float thenWait = 0.1f) {
        game->tester.Tap(name);
        Run(thenWait);
    }
    template <class T, class Data>
    void Open(Data data) {
        flows.Start(Opened<T>(data));
        Run(0.5f);
    }
    template <class T, class Data>
    Flow<> Opened(Data data) {
        co_await Get<Navigator>().Show<T>(data);
    }
    void CoverFor(float seconds) {
        Do("window GenericMessageWindow");
        Run(seconds);
        Get<Navigator>().Back();
        Run(0.3f);
    }
    RunningFlow Reward(std::string_view name, Amount amount) {
        auto showing = Get<RewardService>().AccrueReward({{IdOf(name), amount}},
                                                         {.placement = "test", .canShowAdditionalReward = true});
        Run(0.7f);
        return showing;
    }
    void OpenItem(std::string_view name) { Open<ItemUpgradeWindow>(ItemUpgradeWindowParams{IdOf(name)}); }
    Amount Held(std::string_view name) { return Get<WalletService>().GetAmount(IdOf(name)); }
    std::string Heard() { return fmt::format("{}", fmt::join(game->application.sound.TakePlayed(), " ")); }

    Scope flows;
};

// --- Chests

TEST_F(RewardWindowsTest, TapsOpenAChestHurryEachCardAndBringTheNext) {
    Start();
    const auto showing = Reward("common_chest", 1);
    const auto stored = Stored(Constants::Database::INVENTORY_USER_DATA);
    EXPECT_THAT(stored, HasSubstr(R"("amount":3)"));
    Run(10);
    EXPECT_EQ(TextOf("CountCardInChest"), "3");
    EXPECT_FALSE(Sees("ChestCount"));
    game->application.haptics.TakePlayed();

    Tap("ClickObject");
    EXPECT_THAT(game->application.haptics.TakePlayed(), Contains(HapticPreset::Success));
    EXPECT_EQ(TextOf("CountCardInChest"), "2");
    Tap("ClickObject", 1);
    EXPECT_EQ(TextOf("Counts/Count"), "x18");
    EXPECT_EQ(TextOf("Balance"), "18");
    EXPECT_EQ(TextOf("CountCardInChest"), "2") << "the tap that hurries a card doesn't take it away";

    Tap("ClickObject");
    Tap("ClickObject");
    EXPECT_EQ(TextOf("Description/Name"), "Saw");
    EXPECT_EQ(TextOf("BarToCard/Progress"), "2/35");
    EXPECT_TRUE(Sees("NewItem"));
    Heard();

    Tap("ClickObject", 6);
    EXPECT_EQ(TextOf("Description/Rarity"), "Epic");
    EXPECT_THAT(Heard(), testing::ContainsRegex("card_fly_from_chest.*item_card_open.*card_epic.*item_description"));
    EXPECT_FALSE(Sees("CardsLeft"));
    Tap("ClickObject", 1);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_EQ(Stored(Constants::Database::INVENTORY_USER_DATA), stored) << "windows only show";

    Tap("Close", 0.4f);
    EXPECT_TRUE(showing.IsOver());
    EXPECT_TRUE(Sees("IconFlyResource"));
    EXPECT_TRUE(Sees("IconWithBackgroundFlyResource"));
}

TEST_F(RewardWindowsTest, AChestGoesOnByItselfButWaitsUnderAnotherWindow) {
    Start();
    const auto showing = Reward("common_chest", 1);
    Tap("ClickObject", 9.9f);  // 5.6 seconds of showing and 4.7 of rest
    EXPECT_EQ(TextOf("CountCardInChest"), "2");
    Run(0.6f);
    EXPECT_EQ(TextOf("CountCardInChest"), "1");

    CoverFor(60);
    EXPECT_EQ(TopWindow(), "ChestWindow");
    Run(11);
    Tap("Close");
    EXPECT_TRUE(showing.IsOver());
}

TEST_F(RewardWindowsTest, ChestsAreCountedDownAndSkipEndsAllOfThem) {
    Start();
    Reward("common_chest", 3);
    EXPECT_EQ(TextOf("ChestCount"), "x3");
    for (int tap = 0; tap < 7; ++tap) Tap("ClickObject");
    EXPECT_EQ(TextOf("ChestCount"), "x2");
    EXPECT_TRUE(Sees("Cap"));
    EXPECT_FALSE(Sees("Face"));

    Tap("ClickObject", 1);
    Tap("Skip", 2);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_EQ(TextOf("Rewards/item_saw/Count"), "x6");
}

TEST_F(RewardWindowsTest, NoFrameShowsTheMapBetweenTheWindowsOfOneGrant) {
    Start();
    Do("reward common_chest 2 item_chisel 1");
    Run(0.5f);
    std::vector<std::string> frames;
    const auto watching = Get<Loop>().SteppedByHand.Connect([&] { frames.push_back(TopWindow()); });
    for (int tap = 0; tap < 7; ++tap) Tap("ClickObject");
    for (auto* button : {"Skip", "Close"}) Tap(button, 1);
    Run(10);  // the single card ends by itself
    frames.erase(std::unique(frames.begin(), frames.end()), frames.end());
    EXPECT_THAT(frames, ElementsAre("ChestWindow", "MainRewardWindow", "SingleRewardWindow", "MainRewardWindow"));
}

TEST_F(RewardWindowsTest, TheBagsBonusJoinsTheAmountAndCardsAtTheTopLevelShowTheirCrystals) {
    Start();
    Do("item_level item_card_bag 1");
    Do("item_level item_tv 30");
    Reward("common_chest", 1);
    Tap("ClickObject");
    Tap("ClickObject");
    Tap("ClickObject", 3.6f);
    EXPECT_EQ(TextOf("Counts/Count"), "x2");
    EXPECT_EQ(TextOf("BonusCount"), "+3<sprite name=cardsBag>");
    Run(5);
    EXPECT_EQ(TextOf("Counts/Count"), "x5");
    EXPECT_FALSE(Sees("BonusCount"));

    Tap("ClickObject");
    Tap("ClickObject");
    EXPECT_EQ(TextOf("BarToCard/Progress"), "+175<sprite name=crystal>");
    Tap("ClickObject", 2);
    EXPECT_EQ(TextOf("Rewards/item_tv/Count"), "+<sprite name=crystal>175");
}

TEST_F(RewardWindowsTest, WhatHasNoCardIsLeftOutAndStallsNothing) {
    Start();
    Log::Capture log;
    Open<ChestWindow>(ChestViewData{.chestItems = {{{"nothing", 1}, {IdOf("item_saw"), 4}, {"nothing", 1}}}});
    Tap("ClickObject");
    Tap("ClickObject");
    EXPECT_EQ(TextOf("Counts/Count"), "x4");
    Tap("ClickObject");
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(RewardWindowsTest, EveryShowingEndsWhenItsWindowsAreClosedForItOrTheGameEnds) {
    Start();
    for (auto* reward : {"common_chest", "item_saw"}) {
        const auto showing = Reward(reward, 1);
        Tap("ClickObject", 0.5f);
        for (int window = 0; window < 2; ++window) {
            Get<Navigator>().CloseAll();
            Run(0.2f);
        }
        EXPECT_TRUE(showing.IsOver()) << reward;
        Run(8);
    }
    Reward("common_chest", 1);
    Tap("ClickObject", 1.5f);
    game.reset();
}

TEST_F(RewardWindowsTest, TheCommonChestIsFreeThenForAnAdThenForCrystals) {
    Start();
    const auto offer = [&] { Open<ChestInfoWindow>(ChestInfoWindow::Data{ChestKind::Common, true}); };
    const auto takeLoot = [&] {
        Run(0.5f);
        Tap("Skip", 0.5f);
        Tap("Close", 0.5f);
    };
    offer();
    EXPECT_FALSE(Sees("BuyForAd") || Sees("BuyChest") || Sees("Legendary"));
    DoubleTap("BuyFree");
    takeLoot();

    offer();
    DoubleTap("BuyForAd");
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_open_rare_chest"));
    ads.OnRewardedStateClose.Raise(true);
    takeLoot();
    EXPECT_EQ(Item("item_saw").cards.Count(), 4);
    EXPECT_EQ(TopWindow(), "");

    Open<IShopWindow>(ShopData{"test"});
    offer();
    Tap("BuyChest");
    ASSERT_EQ(TopWindow(), "ShopWindow");
    Run(1);
    EXPECT_TRUE(IsShown(game->tester.Find("mapwright_crystals_pack6")));

    Do("grant currency_crystals 10000");
    offer();
    DoubleTap("BuyChest");
    EXPECT_EQ(Held("currency_crystals"), 10000 - Get<ShopChestInfoProvider>().GetPrice(ChestKind::Common).amount);
    takeLoot();

    Open<ChestInfoWindow>(ChestInfoWindow::Data{ChestKind::Epic, false});
    EXPECT_TRUE(Sees("Legendary"));
    EXPECT_FALSE(Sees("Buttons"));
    game->tester.Tap(Vec2{20, 400});
    EXPECT_EQ(TopWindow(), "ShopWindow") << "a tap beside the panel closes it";
}

// --- Rewards

TEST_F(RewardWindowsTest, CardsWithoutAChestAreTurnedOverOnceEachAndThenSummedUp) {
    Start();
    Do("reward item_chisel 3 item_tv 1 item_chisel 4");
    Run(0.2f);
    Tap("ClickObject");
    Tap("ClickObject", 0.5f);
    EXPECT_EQ(TextOf("RewardName"), "Chisel");
    EXPECT_EQ(TextOf("RewardRarity"), "Rare");
    EXPECT_EQ(TextOf("ItemProgress/Count"), "7/15");
    CoverFor(1);
    Run(7);
    EXPECT_EQ(TextOf("RewardName"), "Television");
    Tap("Skip", 2);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_LT(game->tester.Find("Rewards/item_tv").Index(), game->tester.Find("Rewards/item_chisel").Index());
}

TEST_F(RewardWindowsTest, CrystalsMultiplyAShowingOnceHoweverOftenItIsCovered) {
    Start();
    Do("grant currency_crystals 39");
    Reward("item_saw", 5);
    Tap("Skip", 2);
    EXPECT_EQ(TextOf("AdditionalRewards/Count"), "x3");
    Tap("CrystalsButton");
    EXPECT_TRUE(Sees("HintPopup"));
    EXPECT_EQ(Item("item_saw").cards.Count(), 5);

    Do("grant currency_crystals 41");
    Tap("CrystalsButton");
    EXPECT_THAT(Stored(Constants::Database::INVENTORY_USER_DATA), HasSubstr(R"("amount":8)"));
    CoverFor(1);
    EXPECT_FALSE(Sees("Offer"));
    EXPECT_EQ(TextOf("Rewards/Count"), "x8");
    EXPECT_EQ(Held("currency_crystals"), 40);
}

TEST_F(RewardWindowsTest, AnAdMultipliesOnlyTheShowingThatAskedForIt) {
    Start();
    Reward("item_saw", 10);
    Tap("Skip", 1);
    DoubleTap("RewardButton");
    game->tester.Press("back");
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_x2_chest"));
    ads.OnRewardedStateClose.Raise(true);
    Run(1);
    EXPECT_EQ(TextOf("Rewards/Count"), "x15");
    Tap("Close", 1);

    Reward("item_saw", 10);
    Tap("Skip", 1);
    Tap("RewardButton");
    Get<Navigator>().CloseAll();
    Reward("item_sickle", 10);
    Tap("Skip", 1);
    ads.OnRewardedStateClose.Raise(true);
    Run(1);
    EXPECT_EQ(Item("item_sickle").cards.Count(), 10);
    EXPECT_TRUE(Sees("Offer"));
    Tap("Close");
}

// --- The collection

TEST_F(RewardWindowsTest, TheButtonLeadsThroughTheCollectionToAnUpgrade) {
    Start();
    Do("grant item_academic_cap 1 item_remote_controller 15 item_sickle 36 item_saw 34 item_flask 1");
    Run(0.5f);
    EXPECT_EQ(TextOf("InventoryButton/Badge/Count"), "2");
    Tap("InventoryButton", 1);
    auto& panel = game->tester.Find("ItemsPanel").Get<InventoryWindowItemsPanel>();
    std::vector<std::string> received;
    for (auto& card : panel.node.Find("Received/Cards").Children()) received.push_back(card->name);
    EXPECT_THAT(received,
                ElementsAre("item_saw", "item_sickle", "item_flask", "item_remote_controller", "item_academic_cap"));
    EXPECT_EQ(TextOf("Received/Counter"), "5/33");
    EXPECT_EQ(TextOf("item_remote_controller/Bonus"), "<sprite name=timer_icon> 2.1m");
    EXPECT_TRUE(Sees("Bars/Star") && Sees("item_sickle/New") && Sees("item_sickle/UpArrow"));
    EXPECT_FALSE(Sees("Tabs") || Sees("item_saw/UpArrow"));
    EXPECT_EQ(Get<Anchors>().Find("first_upgradable_card")->name, "item_sickle");
    EXPECT_TRUE(Get<Anchors>().Find("inventory_list"));
    const auto cards = panel.Cards();

    int shortages = 0;
    flows.Add(Get<Signals>().Get<NotEnoughResourceOnUpgradeSignal>().Connect([&](auto&) { ++shortages; }));
    Tap("item_sickle", 0.5f);
    EXPECT_TRUE(Get<Anchors>().Find("item_upgrade_button"));
    EXPECT_EQ(TextOf("NextLevelStars/Limit"), "Up to level 4");
    EXPECT_FALSE(Sees("StarsBar"));
    Do("grant currency_stars 10");
    Heard();
    DoubleTap("UpgradeButton");
    Run(1.2f);
    EXPECT_THAT(Heard(), HasSubstr("item_upgrade"));
    EXPECT_EQ(TextOf("ItemLevel"), "Level 1 of 30");
    EXPECT_EQ(TextOf("CurrentBonus") + TextOf("NextBonus"), "x1.5x1.8");
    EXPECT_FALSE(Sees("NextLevelStars"));
    EXPECT_EQ(shortages, 0);

    Tap("UpgradeButton");
    Tap("Close", 1.5f);
    EXPECT_EQ(shortages, 1) << "once, though the window closed in the middle of the upgrade";
    EXPECT_EQ(TextOf("item_sickle/Level"), "Lvl 2");
    EXPECT_FALSE(Sees("item_sickle/New"));
    EXPECT_EQ(panel.Cards(), cards);
    Tap("Close", 0.5f);
    EXPECT_EQ(TextOf("InventoryButton/Badge/Count"), "1");
}

TEST_F(RewardWindowsTest, TheLastLevelIsPaidOnce) {
    Start();
    Do("item_level item_tv 29");
    Do("grant item_tv 1000 currency_stars 100000");
    OpenItem("item_tv");
    const auto point = game->tester.Find("UpgradeButton").StageBounds().Center();
    for (int tap = 0; tap < 3; ++tap) game->tester.Tap(point);
    Run(2);
    EXPECT_EQ(Held("currency_stars"), 81000);
    EXPECT_EQ(TextOf("UpgradeButton/Label"), "Max");
    EXPECT_FALSE(Sees("PriceBar") || Sees("NextBonus"));
}

TEST_F(RewardWindowsTest, WhatIsMissingIsBoughtAndThenTheUpgradePlays) {
    Start();
    Do("item_level item_saw 1");
    Do("grant item_saw 1 currency_stars 8 currency_crystals 500");
    OpenItem("item_saw");
    EXPECT_EQ(TextOf("StarsCount"), "<color=#FFB3A3>8</color>/10");
    Tap("UpgradeButton", 0.5f);
    EXPECT_FALSE(Sees("ItemPanel"));
    EXPECT_EQ(TextOf("BuyResourcesWindow/StarPanel/Count"), "2");
    const auto price = Get<InventoryFeature>().Upgrades().GetPriceOfNeeded(Item("item_saw")).amount;
    EXPECT_EQ(TextOf("CrystalsNeed"), fmt::format("/ {}", price));
    Heard();
    Tap("Buy");
    EXPECT_EQ(TextOf("CurrentBonus"), "x1.5") << "it counts up from the old level";
    Run(1.5f);
    EXPECT_EQ(TextOf("CurrentBonus"), "x1.8");
    EXPECT_EQ(TopWindow(), "ItemUpgradeWindow");
    EXPECT_THAT(Heard(), HasSubstr("item_upgrade"));
    EXPECT_EQ(TextOf("ItemLevel"), "Level 2 of 30");
    EXPECT_EQ(Held("currency_crystals"), 500 - price);
}

TEST_F(RewardWindowsTest, ATapMeantForTheWindowBeforeSpendsAndClosesNothing) {
    Start();
    Do("item_level item_tv 1");
    Do("grant currency_crystals 500");
    const auto tapAtOnce = [&](std::string_view name) {
        game->tester.Tap(game->tester.Find(name).StageBounds().Center());
    };
    OpenItem("item_tv");
    Tap("UpgradeButton");
    tapAtOnce("Buy");
    EXPECT_EQ(TopWindow(), "BuyResourcesWindow");
    Get<Navigator>().CloseAll();

    Reward("common_chest", 1);
    Tap("Skip", 0.2f);
    tapAtOnce("Close");
    tapAtOnce("CrystalsButton");
    EXPECT_EQ(Held("currency_crystals"), 500);
    ASSERT_EQ(TopWindow(), "MainRewardWindow");

    Run(1);
    Tap("CrystalsButton");
    tapAtOnce("Close");
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
}

TEST_F(RewardWindowsTest, WhatCannotBeBoughtLeadsToItsShelfInTheShop) {
    Start();
    ToldAnalytics told;
    told.Listen(Get<AnalyticsManager>());
    const struct {
        std::string item, before;
        bool triesToBuy;
        std::string placement;
        std::string ware;
    } cases[] = {
        {"item_saw", "grant item_saw 34", false, "ItemUpgradeWindow", "EpicChest"},
        {"item_card_bag", "item_level item_card_bag 1", false, "ItemUpgradeWindow", "EpicChest"},
        {"item_card_bag", "grant item_card_bag 1", true, "buy_resources_popup", "mapwright_crystals_pack6"},
    };
    for (auto& test : cases) {
        SCOPED_TRACE(test.before);
        Do(test.before);
        OpenItem(test.item);
        Tap("UpgradeButton", 0.5f);
        if (test.triesToBuy) Tap("Buy", 0.5f);
        Run(1);
        ASSERT_EQ(TopWindow(), "ShopWindow");
        EXPECT_THAT(told.Take(), testing::Contains(testing::EndsWith("shop 1 0 " + test.placement)));
        EXPECT_TRUE(IsShown(game->tester.Find(test.ware)));
        Tap("Close", 0.5f);
        EXPECT_EQ(TopWindow(), "");
    }
}

TEST_F(RewardWindowsTest, TheAdvisorsTabHasItsOwnBarAndStaysOpenUnderOtherWindows) {
    Start([](Container& scene) { scene.Bind<TestAdvisors>().As<IAdvisorsTab>(); });
    Tap("InventoryButton", 1);
    Tap("AdvisorButton");
    CoverFor(1);
    EXPECT_TRUE(Sees("ann") && Sees("Bars/Potion"));
    EXPECT_FALSE(Sees("item_saw") || Sees("Bars/Star"));
    Tap("Close", 0.5f);
    Tap("InventoryButton", 1);
    EXPECT_TRUE(Sees("item_saw") && Sees("Bars/Star"));
}

TEST_F(RewardWindowsTest, EveryItemHasItsOwnDrawingAndWordsThatFitInBothLanguages) {
    Start();
    auto& texts = Get<LocalizationManager>();
    for (auto language : {SystemLanguage::English, SystemLanguage::Ukrainian}) {
        texts.OverrideSystemLanguage(language);
        std::set<std::string> pictures;
        for (auto& item : Get<InventoryFeature>().Items()) {
            pictures.insert(item.settings.icon);
            Open<ItemUpgradeWindow>(ItemUpgradeWindowParams{item.Key()});
            for (auto* name : {"Title", "ItemDescription", "Apply"}) {
                auto& text = game->tester.Find(name).Get<Text>();
                text.node.GetStage().LayOut();
                game->application.Draw();
                EXPECT_TRUE(texts.Has(text.Key())) << text.Key();
                EXPECT_LE(text.TextSize().x, text.node.Size().x + 1) << text.text;
                EXPECT_LE(text.TextSize().y, text.node.Size().y * 1.1f) << text.text;
            }
            Get<Navigator>().Back();
        }
        EXPECT_EQ(pictures.size(), 33);
    }
}

}  // namespace
}  // namespace mapwright
