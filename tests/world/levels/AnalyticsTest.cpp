#include <gmock/gmock.h>

#include "RealGame.h"
#include "Witnesses.h"
#include "services/core/ids/ResourceIds.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/IAnalyticsService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"
#include "world/levels/analytics/AnalyticsDataAggregator.h"

namespace mapwright {
namespace {

using testing::_;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
namespace Main = Constants::UserResource;

struct Features final : IProgressSource, IHubAnalytics, ILostTreasuresAnalytics {
    void Describe(ProgressFigures& figures) const override {
        figures.completedGoals = 3;
        figures.totalGoals = 9;
        figures.isActiveMultiplier = true;
        figures.productionType = [](ResourceId) { return std::nullopt; };
    }
    void TrackHubCurrencyIncome(ResourceId, Amount amount, Amount balance, std::string_view) override {
        Hear("hub in", amount, balance);
    }
    void TrackCurrencyOutcome(ResourceId, Amount amount, Amount balance, std::string_view) override {
        Hear("hub out", amount, balance);
    }
    void TrackCurrencyIncome(std::string_view name, Amount amount, Amount balance, std::string_view) override {
        Hear(name, amount, balance);
    }
    void TrackCurrencyOutcome(std::string_view name, Amount amount, Amount balance, std::string_view) override {
        Hear(name, amount, balance);
    }
    void Hear(std::string_view what, Amount amount, Amount balance) {
        heard.push_back(fmt::format("{} {} {}", what, amount, balance));
    }
    std::vector<std::string> heard;
};

struct Analytics : testing::Test {
    WalletService& Wallet() { return game.Get<WalletService>(); }
    const HexTile& NextHex() { return *std::ranges::find_if(game.Get<Map>().Tiles(), &HexTile::allowOpen); }

    ToldAnalytics told;
    Features features;
    RealGame game{[this](Container& scene) {
        told.Listen(scene.Get<AnalyticsManager>());
        scene.Give(features).As<IProgressSource, IHubAnalytics, ILostTreasuresAnalytics>();
    }};
    // Takes what was reported, except the daily quests and gifts, which have tests of their own.
    std::vector<std::string> Take() {
        auto lines = told.Take();
        std::erase_if(lines, [](const std::string& line) {
            return line.starts_with("trackEvent quest_") || line.starts_with("trackEvent daily_reward_");
        });
        return lines;
    }
    std::vector<std::string> start = Take();
};

TEST_F(Analytics, ALevelStartsOnceAndItsMinutesAreCountedOverRestarts) {
    const auto booster = StartsWith("trackRewardedOffer ad_rewarded_x2_booster");
    EXPECT_THAT(start, ElementsAre("trackLevelStarted Level 1_1 1", StartsWith("trackEvent continent_started 1 0 {"),
                                   StartsWith("trackChunkStarted"), "trackSoftIncome 60 0 continent_start gold",
                                   StartsWith("trackEvent minute_state 0 0 {"), "trackApplicationLoaded",
                                   StartsWith("trackEvent offers mapwright_crystals_pack1, mapwright_crystals_pack2, "),
                                   booster));
    game.Get<SceneManagerService>().RestartCurrentScene();
    game.tester.Run(55);
    EXPECT_THAT(Take(), ElementsAre(StartsWith("trackEvent minute_state 1 0 {"), booster,
                                    StartsWith("trackRewardedOffer ad_rewarded_investor")));
    Wallet().Accrue(PriceAward{Main::COIN, 7}, "city");
    game.tester.Run(10);
    EXPECT_THAT(Take(), testing::UnorderedElementsAre("trackSoftIncome 7 60 city gold",
                                                      StartsWith("trackEvent minute_state 2 0 {")));
}

TEST_F(Analytics, EveryCoinIsAccountedFor) {
    Wallet().Accrue(PriceAward{Main::COIN, 500}, "city");
    EXPECT_THAT(told.Take(), IsEmpty());
    Wallet().Accrue(PriceAward{Main::COIN, 100}, "quest");
    Wallet().Withdraw({Main::COIN, 200}, "buy_tile");
    Wallet().Accrue(PriceAward{Main::COIN, (Amount{1} << 32) + 5}, "city");
    Wallet().Withdraw({Main::COIN, 1}, "buy_tile");
    EXPECT_THAT(told.Take(), ElementsAre("trackSoftIncome 500 60 city gold", "trackSoftIncome 100 560 quest gold",
                                         "trackSoftOutcome 200 660 buy_tile gold", "trackSoftIncome 5 460 city gold",
                                         "trackSoftOutcome 1 465 buy_tile gold"));

    // What cities earn is reported a minute after the last report of any coins.
    game.tester.Run(40);
    Wallet().Withdraw({Main::COIN, 1}, "buy_tile");
    Wallet().Accrue(PriceAward{Main::COIN, 7}, "city");
    game.tester.Run(40);
    EXPECT_THAT(told.Take(), Not(Contains(HasSubstr("7 463 city"))));
    game.tester.Run(21);
    EXPECT_THAT(told.Take(), Contains(HasSubstr("7 463 city")));
}

TEST_F(Analytics, EachCurrencyGoesToItsOwner) {
    for (ResourceId currency : {Main::CRYSTAL, Main::SKIP_TICKET, Main::STAR, Main::COIN_PACK_1, Main::Hub::HAMMER,
                                Main::LostTreasures::PICKAXE, CtConstants::Resource::BOOK}) {
        Wallet().TryGetStorage(currency)->Set(20);
        Wallet().Accrue(PriceAward{currency, 50}, "in");
        Wallet().Withdraw({currency, 30}, "out");
    }
    EXPECT_THAT(told.Take(),
                ElementsAre("trackHardIncome 50 20 in gem", "trackHardOutcome 30 70 out gems",
                            "trackEvent tickets_income 50 20 in", "trackEvent tickets_outcome 30 70 out skip_ticket",
                            "trackEvent stars_income 50 20 in", "trackEvent stars_outcome 30 70 out",
                            StartsWith("trackEvent event_ct_books_income 50 20 feature_capture_territories_in"),
                            StartsWith("trackEvent event_ct_books_outcome 30 70 feature_capture_territories_out")));
    EXPECT_THAT(features.heard,
                ElementsAre("hub in 50 20", "hub out 30 70", "pickaxes_income 50 70", "pickaxes_outcome 30 40"));
}

TEST_F(Analytics, HexesSectorsAndTheLevelEndInOrder) {
    const int open = game.Get<Map>().OpenCount(1);
    auto& openHex = game.Get<OpenHexCommand>();
    const auto bought = openHex.TryOpenHex(NextHex().hex);
    EXPECT_THAT(
        told.Take(),
        ElementsAre(StartsWith("trackSoftOutcome"), "trackChunkCompleted",
                    StartsWith(fmt::format("trackChunkStarted {} {{\"price\":{},", open + 2, bought.price.amount))));
    auto& mine = *std::ranges::find_if(game.Get<Buildings>().All(), [&](const Building& building) {
        return building.Type() == BuildingTypes::Mine && !building.open && building.visible;
    });
    openHex.OpenHexForFree(mine.hex);
    EXPECT_THAT(
        told.Take(),
        ElementsAre(StartsWith(fmt::format(R"(trackChunkStarted {} {{"price":0,"buildingType":"Mine")", open + 2)),
                    "trackChunkCompleted"));
    openHex.OpenHexForFree(NextHex().hex, HexGiver::Tester);
    EXPECT_THAT(told.Take(), IsEmpty());

    ASSERT_TRUE(game.Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force).IsDone());
    EXPECT_THAT(told.Take(), ElementsAre(HasSubstr("buy_new_region"), "trackChunkCompleted",
                                         StartsWith("trackLevelCompleted Level 1_1 1 0 {"),
                                         "trackLevelStarted Level 1_2 2", StartsWith("trackChunkStarted 1 {")));
    game.Get<GameStateDataLayer>()->rewardedOnLevelCount = 4;
    game.Get<FinishLevelCommand>().Execute();
    EXPECT_THAT(told.Take(),
                ElementsAre("trackChunkCompleted", StartsWith("trackLevelCompleted Level 1_2 2 0 {"),
                            AllOf(StartsWith(R"(trackEvent continent_completed 1 0 {"continent_name":"Level 1")"),
                                  HasSubstr(R"("rewarded_count":4)"))));
}

TEST_F(Analytics, ASectorStartsBeforeAFeatureGivesAHexOfIt) {
    auto& unlock = game.Get<TryUnlockSectorCommand>();
    const auto giving = unlock.OnSectorUnlocked.Connect([this](int sector) {
        game.Get<OpenHexCommand>().OpenHexForFree(game.Get<Map>().GetHexesForSector(sector).front());
    });
    ASSERT_TRUE(unlock.TryUnlockSector(2, UnlockMode::Force).IsDone());
    EXPECT_THAT(told.Take(), ElementsAre(_, _, _, "trackLevelStarted Level 1_2 2", StartsWith("trackChunkStarted 1 {"),
                                         StartsWith(R"(trackChunkStarted 1 {"price":0,)"), "trackChunkCompleted"));
}

TEST_F(Analytics, ASectorCountsAlsoWhereTheLevelEndsDuringTheAdAfterIt) {
    auto& unlock = game.Get<TryUnlockSectorCommand>();
    Event<> adEnds;
    unlock.showInterstitial = [&](KeptText) { return [](auto& end) -> Flow<> { co_await end.Next(); }(adEnds); };
    std::vector<int> sectors;
    const auto feature = unlock.OnSectorUnlocked.Connect([&](int sector) { sectors.push_back(sector); });
    ASSERT_TRUE(unlock.TryUnlockSector(2, UnlockMode::Force).IsDone());
    EXPECT_THAT(sectors, IsEmpty());
    game.Get<FinishLevelCommand>().Execute();
    EXPECT_THAT(sectors, ElementsAre(2));
    adEnds.Raise();
    EXPECT_THAT(sectors, ElementsAre(2));
}

TEST_F(Analytics, TheSnapshotGroupsOpenProducersAndHasTheFiguresOfFeatures) {
    auto& buildings = game.Get<Buildings>();
    int mines = 0;
    for (auto& building : buildings.All()) {
        building.open = false;
        if (building.Type() != BuildingTypes::Mine || ++mines > 3) continue;
        buildings.LevelUpCustom(building, 3);
        building.open = mines < 3;
    }
    EXPECT_EQ(game.Get<AnalyticsDataAggregator>().GetLevelDataJson(),
              R"({"continent_name":"Level 1","building_upgrades_count":6,"common_upgrades_count":0,)"
              R"("max_building_upgrade":2,"items_count":0,"advisors_count":0,"gold_per_minute":0,"goals_completed":3,)"
              R"("goals_total_count":9,"x2_booster_active":0,"x2_income_active":1,"interstitials_count":0,)"
              R"("rewarded_count":0,"enemy_hex_captured":0,"total_hex_captured":0,)"
              R"("building_data":[{"Level":3,"Production_type":"-","Count":2}],)"
              R"("currencies":{"soft":60,"hard":0,"stars":0,"tickets":0}})");
}

}  // namespace
}  // namespace mapwright
