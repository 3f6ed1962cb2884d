#include "BuiltInConfig.h"
#include "engine/base/Log.h"
#include "engine/data/Localization.h"
#include "features/rewards/RewardMultiplication.h"
#include "features/rewards/RewardedGame.h"
#include "features/rewards/ShopChestInfoProvider.h"
#include "features/rewards/chests/ChestController.h"
#include "features/rewards/chests/ChestModel.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/GameStateDataLayer.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::size_t Complaints(Log::Capture& log) {
    return static_cast<std::size_t>(
        std::ranges::count_if(log.Take(), [](auto& line) { return line.level != LogLevel::Info; }));
}

class RewardServiceTest : public RewardedGame {
protected:
    RunningFlow Accrue(const std::vector<RewardData>& rewards,
                       const RewardAccrueContext& context = {.placement = "gift"}) {
        return Get<RewardService>().AccrueReward(rewards, context);
    }
    void EndAd(bool isWatched) {
        ads.OnRewardedStateClose.Raise(isWatched);
        game->tester.Run(0.1f);
    }
    std::unique_ptr<RewardMultiplication> Offer(std::vector<RewardData> rewards) {
        for (auto& reward : rewards) reward.Guid = IdOf(reward.Guid.Text());
        return Get<Container>().Make<RewardMultiplication>(RewardViewData{std::move(rewards), "gift", true});
    }
};

TEST_F(RewardServiceTest, AllIsGrantedAndStoredBeforeTheFirstWindowCloses) {
    Start();
    windows.waits = true;
    const auto showing = Accrue({{"common_chest", 1}, {"nonsense", 5}, {"item_chisel", 3}, {"currency_crystals", 777}});
    EXPECT_THAT(Stored("inventoryUserData"),
                HasSubstr(fmt::format(R"([{{"guid":"{}","amount":2}},{{"guid":"{}","amount":3}}])", IdOf("item_saw"),
                                      IdOf("item_chisel"))));
    EXPECT_THAT(Stored("gameStateData"), HasSubstr(R"("indexCommonChest":1)"));
    EXPECT_THAT(Stored("walletUserData"), HasSubstr(std::to_string(Purse("currency_crystals").Count())));

    // A second grant waits with its windows, but a currency flies at once.
    Accrue({{"epic_chest", 1}});
    EXPECT_TRUE(Accrue({{"currency_stars", 1}}).IsOver());
    for (int window = 0; window < 3; ++window) {
        EXPECT_FALSE(showing.IsOver());
        windows.Closed.Raise();
    }
    EXPECT_TRUE(showing.IsOver());
    EXPECT_THAT(windows.shown, ElementsAre("common chest 1", "currency_stars flies", "sum: item_saw 2",
                                           "cards: item_chisel 3; sum: item_saw 2, item_chisel 3",
                                           "currency_crystals flies", "epic chest 1"));
}

TEST_F(RewardServiceTest, WindowsComeInTheirOrder) {
    Start();
    const std::vector<RewardData> mixed = {{"common_chest", 2}, {"epic_chest", 1}};
    const std::vector<std::string> ofChests = {"epic chest 1", "sum: item_tv 1", "common chest 2", "common chest 1",
                                               "sum: item_saw 2, item_sickle 20"};
    const struct {
        std::vector<RewardData> more;
        bool showsCards;
        std::string last;
    } cases[] = {
        {{}, true, "sum: item_tv 1, item_saw 2, item_sickle 20"},
        {{{"item_sheep", 4}}, true, "cards: item_sheep 4; sum: item_tv 1, item_saw 2, item_sickle 20, item_sheep 4"},
        {{{"item_sheep", 4}}, false, ""},
    };
    std::string opened;
    auto listening =
        Get<RewardService>().ChestOpened.Connect([&](std::span<const RewardData> loot) { opened = Describe(loot); });
    for (auto [rewards, showsCards, last] : cases) {
        Get<GameStateDataLayer>()->indexCommonChest = 0;
        windows.shown.clear();
        rewards.insert(rewards.end(), mixed.begin(), mixed.end());
        Accrue(rewards, {.canShowSingleRewardWindow = showsCards});
        auto expected = ofChests;
        if (!last.empty()) expected.push_back(last);
        EXPECT_EQ(windows.shown, expected);
        EXPECT_EQ(opened, "item_tv 1, item_saw 2, item_sickle 20");
    }
    EXPECT_EQ(Item("item_sheep").cards.Count(), 8);
}

TEST_F(RewardServiceTest, WhatAnOfferListsWaitsForTheWindowsBefore) {
    Start();
    windows.waits = true;
    Accrue({{"epic_chest", 1}}, {});
    Get<RewardService>().ShowSum({{{IdOf("item_saw"), 2}}, "offer"});
    EXPECT_EQ(windows.shown, (std::vector<std::string>{"epic chest 1"}));
    for (int window = 0; window < 3; ++window) windows.Closed.Raise();
    EXPECT_EQ(windows.shown, (std::vector<std::string>{"epic chest 1", "sum: item_tv 1", "sum: item_saw 2"}));
}

TEST_F(RewardServiceTest, EachEntryNamesItsSourceAndSkippedChestsAreReportedToo) {
    Start();
    Get<GameStateDataLayer>()->indexCommonChest = 1;
    windows.ending = ChestEnding::Skipped;
    int seen = 0;
    auto listening = Get<ChestController>().OnChestOpen.Connect([&] { ++seen; });
    const RewardAccrueData batch[] = {
        {{{"common_chest", 2}, {"currency_coins", 500}}, {.placement = "feature_battle_pass", .price = "gold"}},
        {{{"currency_coins", 7}, {"common_chest", 0}}, {.placement = "goal"}}};
    Get<RewardService>().AccrueBatch(batch, {.placement = "both"});

    EXPECT_THAT(ledger, ElementsAre("+18 currency_stars chest_feature_battle_pass",
                                    "+500 currency_coins feature_battle_pass_rewards", "+7 currency_coins goal"));
    EXPECT_THAT(tracked, Contains("item_income 20 0 Sickle_Common chest_feature_battle_pass"));
    EXPECT_THAT(tracked,
                Contains(R"(chest {"type":"Common","price":"gold","source":"chest_feature_battle_pass"})").Times(2));
    EXPECT_THAT(windows.shown, ElementsAre("common chest 2", "sum: item_sickle 20, currency_stars 18",
                                           "currency_coins flies", "currency_coins flies"));
    EXPECT_EQ(seen, 1);
}

TEST_F(RewardServiceTest, RandomCardsAreDrawnAndThoseOfAFinishedItemBecomeCrystals) {
    Start();
    auto& rewards = Get<RewardService>();
    const auto drawn = rewards.Grant({{"item_random_epic", 3}, {"ct_advisor_random_rare", 1}}, {}).cards;
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_EQ(Item(drawn[0].ConfigId()).settings.itemRarity, Rarity::Epic);
    EXPECT_EQ(Item(drawn[0].ConfigId()).cards.Count(), 3);

    const struct {
        std::string item;
        Amount cards, crystals;
    } cases[] = {{"item_saw", 10, 1}, {"item_saw", 11, 2}, {"item_chisel", 4, 4}, {"item_card_bag", 1, 500}};
    for (auto& [item, cards, crystals] : cases) {
        Run("item_level " + item + " 30");
        ledger.clear();
        EXPECT_THAT(rewards.Grant({{item, cards}}, {.placement = "gift"}).cards,
                    ElementsAre(RewardData{IdOf(item), cards}));
        EXPECT_THAT(ledger, ElementsAre(fmt::format("+{} currency_crystals gift", crystals)));
        EXPECT_EQ(Item(item).cards.Count(), 0);
    }
}

TEST_F(RewardServiceTest, PacksRepeatFromTheLoopIndexAndTheBagsBonusNeverCompounds) {
    Start();
    Run("item_level item_card_bag 1");
    std::vector<ChestItem> loot;
    for (auto& chest : Get<RewardService>().Grant({{"common_chest", 6}}, {}).chests)
        loot.push_back(chest.chestItems.loot.at(0));
    const ChestItem sickles{IdOf("item_sickle"), 45, 25}, stars{IdOf("currency_stars"), 18, 0};
    EXPECT_THAT(loot, ElementsAre(ChestItem{IdOf("item_saw"), 5, 3}, sickles, stars, sickles, stars, sickles));

    // The epic loop index lies beyond its only pack.
    EXPECT_EQ(Get<RewardService>().Grant({{"epic_chest", 3}}, {}).chests.at(2).chestItems.loot.size(), 1u);
}

TEST_F(RewardServiceTest, AChestListsOnlyWhatItReallyGave) {
    config.jsonEpicChest =
        R"({"packs": [{"loot": [{"id": "currency_crystals", "amount": 5}, {"id": "resource_logs", "amount": 1},
        {"id": "ct_currency_stars", "amount": 6}, {"id": "item_random_rare", "amount": 2}]}]})";
    Start();
    Log::Capture log;
    Accrue({{"epic_chest", 1}});
    EXPECT_TRUE(log.Contains("Cant accrue"));
    EXPECT_THAT(ledger, ElementsAre("+5 currency_crystals gift", "+6 currency_stars gift"));
    auto& loot = windows.lastChest.chestItems.loot;
    ASSERT_EQ(loot.size(), 3u);
    EXPECT_EQ(Get<InventoryFeature>().TryGetItemByKey(loot[2].id)->cards.Count(), 2);
}

TEST_F(RewardServiceTest, UselessDocumentsGiveWayToTheShippedOnesWhoseChestsAllHoldWhatTheyMay) {
    config.jsonCommonChest = "";
    config.jsonEpicChest = R"({"packs": []})";
    config.inventoryUpgradesInfo = "{\"inventoryItem";
    config.maxItemCardToCrystalExchangeRate = R"({"golden": 1})";
    {
        Log::Capture log;
        Start();
        Get<ChestModel>();
        EXPECT_EQ(Complaints(log), 4u);
    }
    EXPECT_EQ(Get<InventoryFeature>().Items().size(), Get<InventorySettings>().items.All().size());
    auto& rewards = Get<RewardService>();
    rewards.Grant({{"common_chest", 3}}, {});
    for (auto* first : {"item_saw", "item_sickle", "item_iron_hammer"})
        EXPECT_TRUE(Get<InventoryFeature>().Upgrades().IsItemCanBeUpgraded(Item(first))) << first;

    for (auto& chest : rewards.Grant({{"common_chest", 227}, {"epic_chest", 230}}, {}).chests) {
        const auto loot = chest.chestItems.ConvertToRewardData();
        const bool isEpic = chest.kind == ChestKind::Epic;
        EXPECT_THAT(CombineItems(loot).size() - (isEpic ? 4 : 3), testing::AnyOf(0u, 1u)) << Describe(loot);
        EXPECT_EQ(CombineItems(loot), loot);
        EXPECT_EQ(loot.back().ConfigId(), "currency_stars");
    }
    for (auto& item : Get<InventoryFeature>().Items())
        EXPECT_GE(item.cards.Count(), item.CardLevelUpPrice()) << item.settings.title;
}

TEST_F(RewardServiceTest, DocumentsThatAreWrongInOnePlaceCostThePlayerNoCard) {
    config.jsonCommonChest = R"({"packs": [{"lot": [{"id": "item_tv", "amount": 2}]}]})";
    config.inventoryUpgradesInfo =
        R"({"inventoryItemUpgradeInfos": [{"id": "item_saw"}, {"id": "item_flask", "levels": [{"bonus": 2}]}]})";
    config.maxItemCardToCrystalExchangeRate = R"({"common": 1, "rare": 2, "epic": 3, "legendary": 4})";
    Log::Capture log;
    Start();
    Run("item_level item_flask 30");
    Run("grant common_chest 1 item_flask 20");
    EXPECT_EQ(Complaints(log), 5u) << "each document's, the misspelt field and the empty pack";
    EXPECT_GT(Item("item_saw").cards.Count(), 0);
    EXPECT_GT(Purse("currency_crystals").Count(), 0);
}

TEST_F(RewardServiceTest, WhatThePlayerIsToldOfAChestIsWhatTheShippedPacksHold) {
    config = BuiltInConfig();
    Start();
    auto& told = Get<ChestContentInfoProvider>();
    for (auto kind : {ChestKind::Common, ChestKind::Epic}) {
        const auto chests = Get<RewardService>().Grant({{IdOf(kind), 230}}, {}).chests;
        auto range = [&](std::optional<Rarity> counted) {
            std::set<Amount> sums;
            for (auto& chest : chests) {
                Amount sum = 0;
                for (auto& entry : chest.chestItems.loot) {
                    if (Get<RewardService>().GetInfo({entry.id, 1}).rarity == counted) sum += entry.amount;
                }
                sums.insert(sum);
            }
            return sums.size() == 1 ? std::to_string(*sums.begin())
                                    : fmt::format("{}-{}", *sums.begin(), *sums.rbegin());
        };
        for (auto rarity : {Rarity::Common, Rarity::Uncommon, Rarity::Rare, Rarity::Epic, Rarity::Legendary})
            EXPECT_EQ(told.GetChestContentForRarity(kind, rarity), range(rarity));
        EXPECT_EQ(told.GetStarChestContent(kind), range(std::nullopt));
    }
}

TEST_F(RewardServiceTest, EveryKindOfRewardHasItsLookAndName) {
    Start();
    using enum RewardCategory;
    const struct {
        std::string_view id;
        RewardCategory category;
        CardSubtype subtype;
        std::optional<Rarity> rarity;
        std::string_view icon, cardIcon, nameKey;
    } cases[] = {
        {"resource_logs", Resource, {}, {}, "logs.svg", "", IdToGuidConverter::GetGuid("resource_logs")},
        {"epic_chest", Chest, {}, Rarity::Epic, "chest_epic.svg", "", Constants::Chest::EPIC_GUID},
        {"item_random_common", Card, CardSubtype::RandomItem, Rarity::Common, ".svg", "/common.svg",
         "random_card_desctiption_5"},
        {"item_chisel", Card, CardSubtype::Item, Rarity::Rare, "chisel.svg", "rare.svg", "item_chisel_title"},
        {"nonsense", Card, {}, {}, "", "", "nonsense"},
    };
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.id);
        const auto info = Get<RewardService>().GetInfo({expected.id, 5});
        EXPECT_EQ(std::tie(info.category, info.subtype, info.rarity),
                  std::tie(expected.category, expected.subtype, expected.rarity));
        EXPECT_TRUE(info.icon.ends_with(expected.icon) && info.cardIcon.ends_with(expected.cardIcon));
        EXPECT_EQ(Get<RewardService>().GetRewardNameKey(expected.id), expected.nameKey);
    }
    for (auto* named : {"common_chest", "epic_chest", "currency_crystals", "item_random_rare"}) {
        const auto key = Get<RewardService>().GetRewardNameKey(named);
        EXPECT_NE(Localized(key), key);
    }
}

TEST_F(RewardServiceTest, AShopChestIsPaidAsItsButtonOfferedAndNeverGivenUnpaid) {
    Start();
    auto& shop = Get<ShopChestInfoProvider>();
    auto opened = [&] { return Get<ChestModel>().GetIndexChest(ChestKind::Common); };
    Purse("currency_crystals").Set(70);
    int lacks = 0;
    auto listening = Get<Signals>().Get<NotEnoughCurrencyChestBuySignal>().Connect([&] { ++lacks; });
    EXPECT_EQ(shop.OfferedPayment(ChestKind::Epic), ChestPayment::Crystals);
    EXPECT_EQ(shop.TryOpenForCrystals(ChestKind::Epic), Refusal::NotEnoughCurrency);
    EXPECT_EQ(shop.TryOpenForCrystals(ChestKind::Common), Refusal::None);
    EXPECT_EQ(shop.TryOpenForCrystals(ChestKind::Common), Refusal::NotEnoughCurrency);
    EXPECT_THAT(ledger, ElementsAre("-70 currency_crystals common_chest_open"));
    EXPECT_EQ(lacks, 2);
    EXPECT_EQ(windows.lastChest.price, "gems");

    EXPECT_EQ(shop.OfferedPayment(ChestKind::Common), ChestPayment::Free);
    EXPECT_EQ(shop.TryOpenFree(), Refusal::None);
    EXPECT_EQ(shop.TryOpenFree(), Refusal::NotAvailable);
    EXPECT_THAT(Stored("offlineStartClock"), HasSubstr("shop_common_chest_free"));
    EXPECT_EQ(opened(), 2);

    Scope window;
    auto tap = [&] { window.Start([](auto& shop) -> Flow<> { std::ignore = co_await shop.TryOpenForAd(); }(shop)); };
    tap();
    EndAd(false);
    EXPECT_EQ(shop.OfferedPayment(ChestKind::Common), ChestPayment::Ad);
    tap();
    tap();
    EndAd(true);
    tap();
    EXPECT_EQ(opened(), 3);
    EXPECT_EQ(ads.shown.size(), 2u);
    EXPECT_EQ(windows.lastChest.price, "rewarded");
    EXPECT_NEAR(Get<AlarmOfflineClockManager>().TryGetAlarmClock(shop.ADS_CHEST)->SecondsLeft(), 8 * 3600, 2);
    EXPECT_EQ(shop.OfferedPayment(ChestKind::Common), ChestPayment::Crystals);
}

TEST_F(RewardServiceTest, RewardsAreMultipliedOnceAndLargeOnesStayWhole) {
    Start();
    Run("item_level item_tv 30");
    auto offer = Offer(
        {{"item_saw", 1}, {"currency_coins", 4'000'000'000}, {"item_saw", 2}, {"item_tv", 1}, {"currency_stars", 7}});
    EXPECT_EQ(Describe(offer->GetAdditionalRewardData()),
              "currency_stars 3, item_tv 1, item_saw 1, currency_coins 2000000000");
    Purse("currency_crystals").Set(39);
    EXPECT_EQ(offer->TryMultiplyForCrystals("Window"), Refusal::NotEnoughCurrency);
    EXPECT_THAT(ledger, IsEmpty());

    Purse("currency_crystals").Set(80);
    EXPECT_EQ(offer->TryMultiplyForCrystals("Window"), Refusal::None);
    EXPECT_EQ(offer->TryMultiplyForCrystals("Window"), Refusal::NotAvailable);
    EXPECT_THAT(ledger, ElementsAre("-40 currency_crystals Window", "+3 currency_stars gift",
                                    "+25 currency_crystals gift", "+2000000000 currency_coins gift"));
    EXPECT_EQ(Describe(offer->Rewards()), "currency_stars 10, item_tv 2, item_saw 4, currency_coins 6000000000");
    EXPECT_THAT(Stored("inventoryUserData"), HasSubstr(R"("amount":1)"));
    EXPECT_THAT(offer->FlyingResources(), Contains(IdOf("currency_crystals")));

    // An extra of nothing isn't offered.
    Get<KwoWrapperGameConfig>().chestRewardButtonMultiplayer = 1.2f;
    EXPECT_EQ(Describe(Offer({{"item_saw", 1}, {"currency_stars", 10}})->GetAdditionalRewardData()),
              "currency_stars 2");
    EXPECT_FALSE(Offer({{"item_saw", 1}})->IsOffered());
    Get<KwoWrapperGameConfig>().chestRewardButtonMultiplayer = 1.5f;

    // An ad that outlasts its showing doesn't multiply the next one.
    Scope showing;
    auto watch = [&] { showing.Start([](auto& offer) -> Flow<> { co_await offer.TryMultiplyForAd(); }(*offer)); };
    offer = Offer({{"item_sheep", 2}});
    watch();
    showing = Scope();
    offer = Offer({{"item_sheep", 10}});
    EndAd(true);
    EXPECT_EQ(Item("item_sheep").cards.Count(), 0);
    watch();
    EndAd(true);
    EXPECT_EQ(Item("item_sheep").cards.Count(), 5);
    EXPECT_FALSE(offer->IsOffered());
}

}  // namespace
}  // namespace mapwright
