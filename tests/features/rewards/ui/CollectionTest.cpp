#include "engine/base/Log.h"
#include "features/rewards/ui/InventoryWindow.h"
#include "features/rewards/ui/RewardWindowsGame.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/GenericMessageWindow.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Two advisors whose levels cost elixir, in place of the village's.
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

class CollectionTest : public RewardWindowsGame {};

TEST_F(CollectionTest, TheButtonLeadsThroughTheCollectionToAnUpgrade) {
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
    EXPECT_EQ(TextOf("Received/Counter"), fmt::format("5/{}", Get<InventoryFeature>().Items().size()));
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
    EXPECT_EQ(TextOf("item_sickle/Level"), "Lv. 2");
    EXPECT_FALSE(Sees("item_sickle/New"));
    EXPECT_EQ(panel.Cards(), cards);
    Tap("Close", 0.5f);
    EXPECT_EQ(TextOf("InventoryButton/Badge/Count"), "1");
}

TEST_F(CollectionTest, AmongEquallyRareToolsThoseForWhatTheIslandMakesComeFirst) {
    Start();
    Do("grant item_saw 1 item_iron_hammer 1 item_sickle 1 item_sheep 1 item_flask 1");
    Get<MapComposer>().FinishLevel();
    Get<MainLevelRepository>().SetCurrentLevel("Level 31");  // wheat, later wool and trees, and no iron
    Do("scene Gameplay");
    Run(8);
    Tap("InventoryButton", 1);
    std::vector<std::string> received;
    for (auto& card : game->tester.Find("ItemsPanel/Received/Cards").Children()) received.push_back(card->name);
    EXPECT_THAT(received, ElementsAre("item_sickle", "item_saw", "item_sheep", "item_iron_hammer", "item_flask"));
}

TEST_F(CollectionTest, LevelAfterLevelIsBoughtAsFastAsOneTaps) {
    Start();
    Do("grant item_saw 100 currency_stars 500");
    OpenItem("item_saw");
    for (int tap = 0; tap < 4; ++tap) Tap("UpgradeButton", 0.6f);
    EXPECT_EQ(Item("item_saw").Level(), 4) << "though the first one cost no stars";
}

TEST_F(CollectionTest, ASecondTapOnACardDoesNotBuyItsNextLevel) {
    Start();
    for (auto& item : Get<InventoryFeature>().Items()) {
        Do(fmt::format("item_level {} 1", item.Key()));
        Do(fmt::format("grant {} 100", item.Key()));
    }
    Do("grant currency_stars 500");
    const Vec2 button{440, 295};  // of the card's window, which opens for the first time
    Tap("InventoryButton", 1);
    game->tester.Tap(button);  // a card lies there
    Run(0.5f);
    ASSERT_EQ(TopWindow(), "ItemUpgradeWindow");
    game->tester.Tap(button);
    EXPECT_EQ(Held("currency_stars"), 500);
    Run(0.6f);
    game->tester.Tap(button);
    EXPECT_LT(Held("currency_stars"), 500);
}

TEST_F(CollectionTest, TheLastLevelIsPaidOnce) {
    Start();
    Do("item_level item_tv 29");
    Do("grant item_tv 1000 currency_stars 100000");
    OpenItem("item_tv");
    EXPECT_FALSE(game->tester.Find("UpgradeButton").Get<Shape>().muted);
    const auto point = game->tester.Find("UpgradeButton").StageBounds().Center();
    for (int tap = 0; tap < 3; ++tap) game->tester.Tap(point);
    Run(2);
    EXPECT_EQ(Held("currency_stars"), 81000);
    EXPECT_EQ(TextOf("UpgradeButton/Label"), "Max");
    EXPECT_FALSE(Sees("PriceBar") || Sees("NextBonus"));
}

TEST_F(CollectionTest, WhatIsMissingIsBoughtAndThenTheUpgradePlays) {
    Start();
    Do("item_level item_saw 1");
    Do("grant item_saw 1 currency_stars 8 currency_crystals 500");
    OpenItem("item_saw");
    EXPECT_EQ(TextOf("StarsCount"), "<color=#FFB3A3>8</color>/10");
    EXPECT_TRUE(game->tester.Find("UpgradeButton").Get<Shape>().muted) << "it leads on, but can't be paid yet";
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

TEST_F(CollectionTest, ATapMeantForTheWindowBeforeSpendsAndClosesNothing) {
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
    for (int tap = 0; tap < 5; ++tap) {
        tapAtOnce("CrystalsButton");
        Run(0.5f);
    }
    EXPECT_EQ(Held("currency_crystals"), 500) << "however long he taps on";
    ASSERT_EQ(TopWindow(), "MainRewardWindow");

    Run(1);
    Tap("CrystalsButton");
    tapAtOnce("Close");
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
}

TEST_F(CollectionTest, WhatCannotBeBoughtLeadsToItsShelfInTheShop) {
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
        {"item_card_bag", "grant item_card_bag 1", true, "buy_resources_popup", "mapwright_crystals_pack3"},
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

TEST_F(CollectionTest, TheAdvisorsTabHasItsOwnBarAndStaysOpenUnderOtherWindows) {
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

TEST_F(CollectionTest, EveryItemHasItsOwnDrawingAndWordsThatFitInBothLanguages) {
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
        EXPECT_EQ(pictures.size(), Get<InventoryFeature>().Items().size());
    }
}

}  // namespace
}  // namespace mapwright
