#include "GameOnDisk.h"
#include "features/offers/OfferedGame.h"
#include "features/offers/controller/OfferItemSorter.h"
#include "services/core/ids/GuideNames.h"
#include "services/wrapper/PurchasingManager.h"
#include "world/economy/GpmService.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

// A feature with one offer, for which an ad must be watched.
struct AdSeller : IOfferProvider {
    const std::vector<OfferInfo>& Offers() const override { return offers; }
    Flow<Refusal> Pay(const OfferInfo&, std::string) override {
        if (co_await AdClosed.Next()) co_return Refusal::None;
        throw std::runtime_error("The ad broke down");
    }
    TakenOffer Take(const OfferInfo&, std::string_view) override { return ++taken, TakenOffer(); }

    std::vector<OfferInfo> offers{ReadJson<OfferInfo>(R"({"offerId": "for_an_ad", "offerBuyType": "InGame"})")};
    Event<bool> AdClosed;
    int taken = 0;
};

class OfferRules : public OfferedGame {
protected:
    static Flow<> Buying(OfferPurchaseService& purchases, std::string offerId, std::string& answer) {
        const auto purchase = co_await purchases.TryBuyOffer(offerId, "test");
        answer = !purchase ? "nothing" : purchase->isBought ? "bought" : std::string(purchase->hintKey);
    }
    // Buys the offer. Returns "bought", the hint of a refusal, "nothing", or "" while the purchase is under way.
    std::string Buy(const std::string& offerId) {
        auto& answer = answers.emplace_back();
        buyer.Start(Buying(Get<OfferPurchaseService>(), offerId, answer));
        return answer;
    }
    std::string Contents(std::string_view name) { return Describe(OfferOf(name)->ShownRewards()); }
    void SetIncome(Amount gpm) {
        Get<GameStateDataLayer>()->gpm = gpm;
        Get<GpmService>().GpmChange.Raise(gpm);
    }

    std::deque<std::string> answers;
    Scope buyer;
};

TEST(OfferAmounts, FollowTheirFormulas) {
    auto resource = [](int minCount, float multiplier) { return DynamicResourceOffer{{}, {}, minCount, multiplier}; };
    EXPECT_EQ(OfferReward::CalculateDynamicStar(resource(3, 1.5f), 5), 8);
    EXPECT_EQ(OfferReward::CalculateDynamicStar(resource(0, 2.5f), 1), 2);
    EXPECT_EQ(OfferReward::CalculateDynamicStar(resource(3, 2.5f), 1), 3);
    EXPECT_EQ(OfferReward::CalculateDynamicMoney(resource(500, 2), 100, 1.25f), 625);
    EXPECT_EQ(OfferReward::CalculateDynamicMoney(resource(500, 2), 400, 1.25f), 800);
    EXPECT_EQ(OfferReward::CalculateDynamicMoney(resource(500, 15), 1ULL << 40, 1), 15LL << 40);
    EXPECT_EQ(OfferReward::CalculateDynamicCard({{}, 5, 2}, 10, 7), 13);
    EXPECT_EQ(OfferReward::CalculateDynamicCard({{}, 5, 2}, 10, 18), 5);
    const UpgradableCardOffer steps{{}, {{1, 4}, {5, 10}, {3, 6}}};
    EXPECT_EQ(OfferReward::CalculateUpdateCard(steps, 6), 6);
    EXPECT_EQ(OfferReward::CalculateUpdateCard(steps, 0), 4);
    EXPECT_EQ(OfferReward::CalculateUpdateCard({}, 3), 0);
}

TEST_F(OfferRules, TheShippedCatalogueIsWholeAndWhatCanStartHasItsLooks) {
    for (const auto& shipped : {KwoWrapperGameConfig::Load(Files()), BuiltInConfig()}) {
        config = shipped;
        game.reset();
        Start();
        EXPECT_EQ(Offers().Offers().size(), 45);
        for (auto& info : Offers().Offers()) {
            SCOPED_TRACE(info.offerId);
            const auto offer = Offers().GetOrCreateOffer(info.offerId);
            for (auto card : info.AllCardIds())
                EXPECT_THAT(Describe(offer->ShownRewards()), HasSubstr(IdToGuidConverter::GetId(card)));
            if (RulesOf(info.offerType).priority == 0 || info.offerType == OfferType::NoAds) continue;
            ASSERT_TRUE(offer->PopupLook());
            EXPECT_TRUE(offer->visual->mainScreenOfferSettings);
        }
    }
    EXPECT_EQ(Contents("start_skip_ticket"), "currency_coins 5000, currency_crystals 150, currency_skip_ticket 5");
    EXPECT_EQ(Contents("_saw"), "item_saw 75, item_chisel 35, currency_stars 300");
    EXPECT_EQ(Get<OfferSettingsProvider>().GetOfferByItemID(IdOf("item_shaker"))->offerId,
              "mapwright_offer_rare_universal_\u00a0milk_can");
    EXPECT_EQ(OfferOf("coin_pack2")->PriceData().localizedPrice, "150");
    EXPECT_EQ(OfferOf("_cap")->PriceData().localizedPrice, "Free") << "nobody is asked for money";
}

TEST(OfferCatalogue, NobodySellsWhatCantBeGranted) {
    const Files files;
    auto config = BuiltInConfig(files);
    config.offersData = R"({"offer": [
        {"offerId": "tickets", "resources": [{"resourcesId": "currency_skip_tiket", "count": 5}]},
        {"offerId": "pack", "cardList": [{"cardId": "item_swa", "count": 5}],
         "resources": [{"resourcesId": "currency_crystals", "count": 5}]},
        {"offerId": "uncounted", "resources": [{"resourcesId": "currency_crystals"}]},
        {"offerId": "uncounted cards", "resources": [{"resourcesId": "currency_stars", "count": 5}],
         "upgradableCardOffer": [{"cardId": "item_saw", "cardsData": [{"inventoryLevel": 1}]}]},
        {"offerId": "empty", "offerType": "TravelPack"}, {"offerId": "pass"}]})";
    Log::Capture log;
    const OfferSettingsProvider catalogue(config, files);
    for (auto* offer : {"tickets", "pack", "uncounted", "uncounted cards", "empty"})
        EXPECT_FALSE(catalogue.GetOffer(offer)) << offer;
    EXPECT_TRUE(catalogue.GetOffer("pass")) << "its feature knows what it sells";
    for (auto* told : {"offersData, as the publisher tunes it: passes over what can't be used in tickets", "skip_tiket",
                       "(line 2)", "item_swa", "(line 3)"})
        EXPECT_TRUE(log.Contains(told)) << told;
    EXPECT_EQ(log.Take().size(), 5);
}

TEST_F(OfferRules, WhatNobodyCanBuyIsToldAtTheStart) {
    config.offersData = R"({"offer": [
        {"offerId": "mapwright_coin_pack1", "offerBuyType": "InGame"}, {"offerId": "unpriced", "offerBuyType": "InGame"},
        {"offerId": "sold_as_pack2", "productOfferId": "mapwright_coin_pack2", "offerBuyType": "InGame"},
        {"offerId": "for_money", "offerBuyType": "InStore"}, {"offerId": "for_money", "offerBuyType": "InStore"},
        {"offerId": "sold_out", "isEnabled": false, "offerBuyType": "InGame"}]})";
    Log::Capture log;
    Start();
    std::vector<std::string> told;
    for (auto& line : log.Take())
        if (line.level != LogLevel::Info) told.push_back(line.text);
    EXPECT_THAT(told, ElementsAre("[InstallOffers] inGameInAppInfoJson has no price for unpriced",
                                  "[InstallOffers] for_money stands twice in offersData, and the first one holds"));
}

TEST_F(OfferRules, ABadTriggerCostsOnlyItselfAndAnUnreadableCatalogueGivesWayToTheShippedOne) {
    Log::Capture log;
    config.offersData = R"({"offer": [{"offerId": "a", "offerBuyType": 2, "offerTriggersInfo": [
        {"type": "MoonTrigger"}, {"type": "EveryNChestsTrigger", "parameter": ["7"]}, {"type": "RewardTrigger"},
        {"type": "GameStartTrigger", "parameter": null}]}, {"offerId": "b", "offerTriggersInfo": null}]})";
    const OfferSettingsProvider catalogue(config, Files());
    EXPECT_EQ(log.Take().size(), 2);
    auto& a = *catalogue.GetOffer("a");
    EXPECT_EQ(a.productOfferId, "a");
    ASSERT_EQ(a.offerTriggers.size(), 2);
    EXPECT_EQ(a.offerTriggers[0].count, 7);
    EXPECT_THAT(catalogue.GetOffersWithTrigger(OfferTriggersId::GameStartTrigger), ElementsAre(&a));
    EXPECT_EQ(catalogue.GetOffer("b")->offerDurationSeconds, 40);

    for (auto* text : {"", R"({"offer": [{"offerId": "a"}, 7]})"}) {
        config.offersData = text;
        EXPECT_EQ(OfferSettingsProvider(config, Files()).Offers().size(), 45);
        EXPECT_EQ(log.Take().size(), 1);
    }
}

TEST_F(OfferRules, AmountsFollowIncomeAndItemsAndStaySums) {
    config.offersData = R"({"offer": [{"offerId": "sums", "offerBuyType": 2,
        "randomCardOffers": [{"cardId": "item_random_epic", "count": 3}],
        "upgradableCardOffer": [{"cardId": "item_saw", "cardsData": [{"inventoryLevel": 1, "cardCount": 4},
                                                                     {"inventoryLevel": 9, "cardCount": 40}]}],
        "dynamicResourceOffers": [{"resourcesId": "currency_coins", "minCount": 300, "multiplier": 1},
                                  {"resourcesId": "currency_stars", "cardId": "item_tv", "minCount": 100000},
                                  {"resourcesId": "currency_coins", "minCount": 200, "multiplier": 2},
                                  {"resourcesId": "currency_stars", "cardId": "item_saw", "multiplier": 1}],
        "resources": [{"resourcesId": "currency_crystals", "count": 1}]}]})";
    Start();
    Log::Capture log;
    const auto offer = OfferOf("sums");
    const auto drawn = offer->Rewards()[1].reward.rewardGuid;
    auto stars = [&] { return 100'000 + Item("item_saw").LevelUpPrice(); };
    EXPECT_EQ(Contents("sums"),
              fmt::format("item_saw 4, item_random_epic 3, currency_coins 500, currency_stars {}", stars()));
    SetIncome(1000);
    Do("item_level item_saw 9");
    EXPECT_EQ(Contents("sums"),
              fmt::format("item_saw 40, item_random_epic 3, currency_coins 3000, currency_stars {}", stars()));
    EXPECT_EQ(log.Take().size(), 1) << "the fifth element is told of once";

    EXPECT_EQ(Buy("sums"), "bought");
    EXPECT_EQ(Get<InventoryFeature>().TryGetItemByKey(drawn)->cards.Count(), 3);
    EXPECT_EQ(Held("currency_stars"), stars());
    EXPECT_EQ(Held("currency_crystals"), 0);
}

TEST_F(OfferRules, TheHighestProposalStartsWithinTheLimits) {
    config.offerDelaySeconds = 3;
    Start();
    EXPECT_EQ(Offers().SetNextOffer({Info("coin_pack1"), Info("starclock")}), nullptr);
    EXPECT_EQ(Offers().SetNextOffer({Info("_saw"), Info("_fish")}), Info("_saw"));
    EXPECT_EQ(Offers().SetNextOffer({Info("_cap"), Info("traveller")}), Info("_cap"));
    EXPECT_TRUE(Offers().TryCreateSavedOffer());
    EXPECT_FALSE(TryStart("_cap")) << "it is live";

    Run(2);
    Offers().ForceStartDelay();
    Run(2);
    EXPECT_FALSE(TryStart("_saw", OfferDelay::Respect));
    Run(1.1f);
    EXPECT_FALSE(Offers().TryCreateSavedOffer()) << "a refusal forgets the proposal";
    EXPECT_TRUE(TryStart("_saw", OfferDelay::Respect));

    Do("item_level item_backpack 1000");
    EXPECT_FALSE(TryStart("traveller")) << "its item can't rise any more";
    EXPECT_TRUE(TryStart("_fish"));
    EXPECT_FALSE(TryStart("_iron"));
    EXPECT_EQ(Live().size(), 3);
}

TEST_F(OfferRules, NothingStartsBeforeThePlayerHasAnInventory) {
    guides = OnlyGuides({INVENTORY_GUIDE});
    Start();
    EXPECT_FALSE(TryStart("_cap"));
    Do("skip_guides");
    EXPECT_TRUE(TryStart("_cap"));
}

TEST_F(OfferRules, ClocksEndOffersButNotTheStarterPackWhichIsSoldOnce) {
    Start();
    TryStart("start_skip_ticket");
    TryStart("_cap");
    TryStart("_saw");
    Run(1);
    PassHours(4);
    EXPECT_THAT(Live(), ElementsAre("ticket", "cap"));
    RestartScene();
    EXPECT_THAT(Live(), ElementsAre("ticket", "cap"));
    EXPECT_THAT(InHud(), ElementsAre("ticket", "cap"));
    EXPECT_EQ(TopWindow(), "");

    const auto starter = Info("start_skip_ticket")->offerId;
    EXPECT_EQ(Buy(starter), "bought");
    EXPECT_EQ(Buy(starter), Refusal::NotAvailable);
    EXPECT_FALSE(TryStart("start_skip_ticket"));
    EXPECT_EQ(Held("currency_crystals"), 150);
    PassHours(8);
    EXPECT_THAT(Live(), IsEmpty());
    EXPECT_THAT(InHud(), IsEmpty());
}

TEST_F(OfferRules, ACoinPackCostsAFreeUnitBeforeCrystals) {
    Start();
    const auto coins = Held("currency_coins");
    Do("grant currency_crystals 40");
    Get<WalletService>().TryGetStorage(IdOf("mapwright_ct_roulette_token_pack1"))->Set(1);
    EXPECT_FALSE(Offers().TryGetFreeResource());
    EXPECT_FALSE(Offers().CanBuyOffer("mapwright_coin_pack1"));
    EXPECT_EQ(Buy("mapwright_coin_pack1"), "not_enough_currency");

    Do("grant currency_crystals 20 mapwright_coin_pack1 1");
    EXPECT_TRUE(Offers().TryGetFreeResource());
    EXPECT_EQ(Buy("mapwright_coin_pack1"), "bought");
    EXPECT_EQ(Held("currency_crystals"), 60);
    EXPECT_FALSE(Offers().TryGetFreeResource());
    EXPECT_EQ(Buy("mapwright_coin_pack1"), "bought");
    EXPECT_EQ(Held("currency_crystals"), 10);
    EXPECT_EQ(Held("currency_coins"), coins + 400);
    EXPECT_THAT(told.Take(), Contains(HasSubstr("trackHardOutcome 50 60 Store")));
    EXPECT_EQ(Get<GameStateDataLayer>()->totalPurchaseMade, 0);
    Run(0.1f);
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(OfferRules, AnOfferCostsWhatItsButtonSays) {
    config.offersData = R"({"offer": [
        {"offerId": "of_a_product", "productOfferId": "mapwright_coin_pack2", "offerBuyType": "InGame"},
        {"offerId": "mapwright_coin_pack1", "productOfferId": "mapwright_coin_pack2", "offerBuyType": "InGame"}]})";
    Start();
    Do("grant currency_crystals 400");
    for (auto* id : {"of_a_product", "mapwright_coin_pack1"}) {
        const auto before = Held("currency_crystals"), price = Offers().GetOrCreateOffer(id)->PriceData().price.amount;
        EXPECT_GT(price, 0) << id;
        EXPECT_EQ(Buy(id), "bought") << id;
        EXPECT_EQ(Held("currency_crystals"), before - price) << id;
    }
}

TEST_F(OfferRules, APurchaseIsStoredWholeWithWhatFeaturesMakeOfIt) {
    Start();
    TryStart("_cap");
    const auto listening = Get<Signals>().Get<OfferPurchaseSuccessSignal>().Connect([this] {
        EXPECT_EQ(Get<GameStateDataLayer>()->totalPurchaseMade, 1);
        EXPECT_THAT(Live(), IsEmpty());
        Get<GameStateDataLayer>()->previousClockOffer = "told";
    });
    EXPECT_EQ(Buy(Info("_cap")->offerId), "bought");
    EXPECT_THAT(Stored("gameStateData"), HasSubstr("told"));
    EXPECT_THAT(Stored("walletUserData"), HasSubstr("value\":500"));
    EXPECT_THAT(Stored("inventoryUserData"), HasSubstr(IdOf("item_academic_cap").Text()));
    EXPECT_THAT(Stored("offlineStartClock"), Not(HasSubstr("legendary_cap")));
}

TEST_F(OfferRules, OnePurchaseAtATimeWhichOutlivesItsCallerAndAlwaysEndsTheSpinner) {
    Start();
    AdSeller seller;
    Scope selling;
    Get<OfferRepository>().Register(seller, selling);
    auto& spinner = Get<UiHierarchyProvider>().loadingSpinner;

    EXPECT_EQ(Buy("for_an_ad"), "");
    EXPECT_EQ(Buy("for_an_ad"), "nothing");
    EXPECT_EQ(Buy("mapwright_crystals_pack1"), "nothing");
    EXPECT_TRUE(spinner.SwitchedOn());
    buyer = Scope();
    seller.AdClosed.Raise(true);
    EXPECT_EQ(seller.taken, 1);
    EXPECT_FALSE(spinner.SwitchedOn());

    Log::Capture log;
    Buy("for_an_ad");
    seller.AdClosed.Raise(false);
    EXPECT_TRUE(log.Contains("The ad broke down"));
    EXPECT_EQ(seller.taken, 1);
    EXPECT_FALSE(spinner.SwitchedOn());

    selling.End();
    EXPECT_EQ(Buy("for_an_ad"), "nothing");
    EXPECT_TRUE(log.Contains("Offer not found: for_an_ad"));
    EXPECT_EQ(Buy("mapwright_crystals_pack1"), "bought");
}

TEST_F(OfferRules, PacksAreSortedForTheShop) {
    Start();
    std::vector<SharedOffer> packs;
    for (auto* name : {"coin_pack2", "_saw", "starclock", "traveller", "card_bag", "_cap", "epic_skip_ticket", "_iron",
                       "start_skip_ticket", "no_ads_skip_ticket"})
        packs.push_back(OfferOf(name));
    std::vector<std::ptrdiff_t> order;
    for (auto& pack : Sorters::OfferItemSorter::Sort(packs, Get<InventoryRepository>()))
        order.push_back(std::ranges::find(packs, pack) - packs.begin());
    EXPECT_THAT(order, ElementsAre(9, 8, 6, 5, 4, 3, 1, 7, 0, 2));
}

TEST(OffersOnDisk, TheirClocksAndTheEndOfAdsOutliveALaunch) {
    GameOnDisk game;
    auto launch = [&] {
        game.Start();
        EXPECT_TRUE(ReachMap(*game.application));
        return Json::Parse(game.application->commands.State()).value()["offers"].GetMembers();
    };
    EXPECT_EQ(launch().size(), 1);
    for (auto* line : {"offer traveller", "stop_offer traveller", "offer legendary_cap", "grant currency_crystals 9999",
                       "buy_offer no_ads_skip_ticket"})
        game.application->commands.Run(line);

    const auto live = launch();
    ASSERT_EQ(live.size(), 1);
    EXPECT_EQ(live[0].first, "mapwright_offer_legendary_cap");
    EXPECT_GT(live[0].second.AsInteger(), 43'000);
    EXPECT_TRUE(game.Get<PurchasingManager>().IsPremium());
}

}  // namespace
}  // namespace mapwright
