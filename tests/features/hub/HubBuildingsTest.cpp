#include "HubGame.h"
#include "Replaced.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

class HubBuildingsTest : public HubGame {
protected:
    ~HubBuildingsTest() override { Quit(); }

    ShownAds ads;
};

TEST_F(HubBuildingsTest, TheVillageOpensWithTheSeventhSector) {
    Launch();
    Do("total_sectors 6");
    ComeBackAfter(10);
    EXPECT_FALSE(Sees("HubHudButton"));
    Do("total_sectors 7");
    ComeBackAfter(10);
    CloseWindows();
    EXPECT_TRUE(Sees("HubHudButton"));
    Tap("HubHudButton");
    EXPECT_EQ(TopWindow(), "HubWindow");
    for (auto* closed : {"ElixirMine", "Market", "CrystalMine"}) EXPECT_TRUE(Sees(std::string(closed) + "/Lock"));
    Tap("Market/Go");
    EXPECT_EQ(TopWindow(), "HubWindow") << "it is still closed";
}

TEST_F(HubBuildingsTest, AVillageIsKeptOpenByItsFirstAdvisor) {
    OpenVillage();
    config.hubConfigJson =
        Replaced(config.hubConfigJson, R"("CountSectorToActivate": 7)", R"("CountSectorToActivate": 13)");
    ComeBackAfter(10);
    EXPECT_EQ(Village("open"), Json(false)) << "it was never used";
    Do("item_level advisor_guard 1");
    ComeBackAfter(10);
    EXPECT_EQ(Village("open"), Json(true));
}

TEST_F(HubBuildingsTest, ANewDocumentThatOpensAllLaterTakesNothingFromAVillage) {
    OpenVillage();
    RaiseTownHall(2);
    Do("grant currency_hammer 200");
    Do("hub_upgrade Market");
    Do("item_level advisor_guard 1");
    Do("appoint_ministry advisor_guard knife_ministry");
    SkipTime(day);
    tester->Run(11);
    EXPECT_EQ(Mines().GetPriceAward(Buildings().elixirMine).amount, 40);
    Quit();
    const auto tune = [this](std::string_view from, std::string_view to) {
        config.hubConfigJson = Replaced(config.hubConfigJson, from, to);
    };
    tune(R"("CountSectorToActivate": 7)", R"("CountSectorToActivate": 13)");
    tune(R"("guid": "Market", "startLevel": 1, "requiredTownhallLevelToOpen": 1)",
         R"("guid": "Market", "startLevel": 1, "requiredTownhallLevelToOpen": 4)");
    tune(R"("capacity": [40, 80)", R"("capacity": [10, 80)");
    Launch();
    EXPECT_EQ(Village("open"), Json(true));
    EXPECT_EQ(Village("Market")["locked"], Json(false));
    EXPECT_EQ(Village("Market")["level"], Json(2));
    Enter("Townhall");
    Tap("Ministry[1]");
    EXPECT_EQ(TopWindow(), "HubAdvisorSelectWindow");
    EXPECT_EQ(Mines().GetPriceAward(Buildings().elixirMine).amount, 40);
}

TEST_F(HubBuildingsTest, AnUpgradeIsPaidOnceAndIsOverAfterAnAbsence) {
    OpenVillage();
    Do("grant currency_hammer 50");
    Enter("Townhall");
    told.Take();
    tester->Tap("Upgrade");
    EXPECT_EQ(Owned("currency_hammer"), 30);
    EXPECT_THAT(
        TakeAnalytics("hub_building_upgrade"),
        ElementsAre(StartsWith(R"(hub_building_upgrade 1 0 {"building_id":"Townhall","building_name":"Town hall"})")));
    Kill();
    MoveClocks(61);
    Launch();
    tester->Run(2);
    EXPECT_EQ(Village("Townhall")["level"], Json(1));
    EXPECT_EQ(Village("Market")["locked"], Json(false));
    EXPECT_EQ(Owned("currency_hammer"), 30);
}

TEST_F(HubBuildingsTest, ASecondTapSpendsNoSecondTicket) {
    OpenVillage();
    Do("grant currency_skip_ticket 9");
    Buildings().townHall.StartUpgrade(Now() + 4 * hour);
    Enter("Townhall");
    DoubleTap("Upgrade");
    EXPECT_EQ(Owned("currency_skip_ticket"), 8);
    tester->Run(0.5f);
    tester->Tap("Upgrade");
    EXPECT_EQ(Owned("currency_skip_ticket"), 7) << "half a second later it is meant";
}

// The button that starts an upgrade then makes room for two others: crystals end the upgrade, a ticket shortens it.
TEST_F(HubBuildingsTest, WhoTapsOnStartsAnUpgradeAndPaysNothingToEndIt) {
    OpenVillage();
    RaiseTownHall(5);
    Do("grant currency_hammer 5000 currency_skip_ticket 9 currency_crystals 1000");
    const auto crystals = Owned("currency_crystals");
    Enter("Shrine");
    for (float share : {0.2f, 0.8f}) {
        tester->Run(2);
        const auto button = tester->Find("Upgrade").StageBounds();
        for (int tap = 0; tap < 6; ++tap) {
            tester->Tap(Vec2{button.x + share * button.width, button.Center().y});
            tester->Run(0.45f);
        }
        EXPECT_TRUE(Buildings().shrine.data.isUpgrade);
        EXPECT_EQ(Owned("currency_skip_ticket"), 9);
        EXPECT_EQ(Owned("currency_crystals"), crystals);
        Do("hub_finish Shrine");
    }
}

TEST_F(HubBuildingsTest, OfTwoThumbsAtOnceTheSecondStartsNoOtherUpgrade) {
    OpenVillage();
    RaiseTownHall(5);
    Do("grant currency_hammer 5000");
    Do("grant currency_crystals 100");
    Buildings().shrine.StartUpgrade(Now() + hour);
    Enter("Shrine");
    auto& glass = Get<Input>();
    glass.Press(1, tester->Find("SkipForCrystals").StageBounds().Center());
    glass.Press(2, tester->Find("Upgrade").StageBounds().Center());
    tester->Run(0.1f);
    for (int thumb : {1, 2}) glass.Release(thumb);
    tester->Run(1);
    EXPECT_EQ(Owned("currency_crystals"), 0);
    EXPECT_EQ(Owned("currency_hammer"), 5000);
}

TEST_F(HubBuildingsTest, AnUpgradeFromADayWithAWrongTimeTakesNoLongerThanItsLength) {
    OpenVillage();
    MoveClocks(365 * secondsPerDay);
    Launch();
    Do("grant currency_hammer 50");
    Do("hub_upgrade Townhall");
    Kill();
    MoveClocks(-365 * secondsPerDay);
    Launch();
    SkipTime(61);
    tester->Run(2);
    EXPECT_EQ(Village("Townhall")["level"], Json(1));
}

TEST_F(HubBuildingsTest, WhatBlocksAnUpgradeIsToldAndLeadsThere) {
    OpenVillage();
    RaiseTownHall(1);
    Do("grant currency_hammer 5000");
    auto* needed = Upgrades().TryGetBlockedBuilding(Buildings().townHall);
    ASSERT_TRUE(needed);
    EXPECT_EQ(needed->buildingGuid, "Shrine");
    Enter("Townhall");
    Tap("Upgrade");
    EXPECT_EQ(Owned("currency_hammer"), 5000);
    EXPECT_TRUE(Sees("Item[0]/Go")) << "the foot tells what is missing";
    Tap("Item[0]/Go");
    EXPECT_EQ(TopWindow(), "HubShrineWindow");
    Tap("Upgrade");
    EXPECT_EQ(Owned("currency_hammer"), 4850);
}

TEST_F(HubBuildingsTest, ANewcomerIsToldWhatOpensWhat) {
    OpenVillage();
    Enter("Townhall");
    Tap("Upgrade");
    EXPECT_EQ(TopWindow(), "HubTownHallWindow") << "the market, which sells hammers, is closed";
    EXPECT_EQ(TextOf("Blocked/Description"), "Requests on the islands bring hammers");
    EXPECT_FALSE(Sees("Bars/Hammer/Plus"));
    Do("window HubElixirMineWindow");
    tester->Run(1);
    EXPECT_EQ(TextOf("HubElixirMineWindow/Blocked/Description"), "Opens with town hall level 1");
}

TEST_F(HubBuildingsTest, TheChancesOfTheShrineCanBeSeenAtItsTop) {
    OpenVillage();
    Buildings().shrine.data.level = Buildings().shrine.settings.MaxLevel();
    Enter("Shrine");
    Tap("Expand");
    EXPECT_EQ(TextOf("Legendary/Last"), "4%");
}

TEST_F(HubBuildingsTest, CrystalsEndAnUpgradeAtTheirRate) {
    OpenVillage();
    auto& townHall = Buildings().townHall;
    EXPECT_EQ(Upgrades().GetCrystalSkipCount(townHall), 0);
    for (auto [seconds, crystals] : {std::pair{3600, 100}, {54, 2}, {90, 2}, {18, 1}, {1, 1}}) {
        townHall.StartUpgrade(Now() + seconds);
        EXPECT_EQ(Upgrades().GetCrystalSkipCount(townHall), crystals) << seconds;
    }
    townHall.StartUpgrade(Now() + 3600);
    Get<WalletService>().TryGetStorage(Constants::UserResource::CRYSTAL)->Set(99);
    Enter("Townhall");
    Tap("SkipForCrystals");
    EXPECT_EQ(TopWindow(), "ShopWindow");
    Tap("Close");
    Do("grant currency_crystals 1");
    Tap("SkipForCrystals");
    EXPECT_EQ(Owned("currency_crystals"), 0);
    EXPECT_EQ(Village("Townhall")["level"], Json(1));
}

TEST_F(HubBuildingsTest, WorkThatIsPaidForGoesOnWhenTheDocumentEndsBeforeIt) {
    OpenVillage();
    Do("grant currency_hammer 50");
    Do("hub_upgrade Townhall");
    const auto secondsLeft = Buildings().GetRemainingUpgradeTime(Buildings().townHall);
    config.hubConfigJson = Replaced(config.hubConfigJson, R"([{"nextLevel": 1,)", R"([{"nextLevel": 21,)");
    ComeBackAfter(10);
    ASSERT_TRUE(Buildings().townHall.IsMaxLevel());
    EXPECT_GT(Buildings().GetRemainingUpgradeTime(Buildings().townHall), secondsLeft / 2);
    SkipTime(secondsLeft);
    tester->Run(2);
    EXPECT_EQ(Village("Townhall")["level"], Json(1));
}

TEST_F(HubBuildingsTest, AnAdTakesHalfAnHourOff) {
    extra = [this](Container& scene) { scene.Give<IAdsManager>(ads); };
    OpenVillage();
    auto& townHall = Buildings().townHall;
    auto watch = [&](std::int64_t secondsLeft) {
        townHall.StartUpgrade(Now() + secondsLeft);
        Upgrades().SkipUpgrade(townHall, {});
        ads.OnRewardedStateClose.Raise(true);
        return townHall.data.isUpgrade ? Buildings().GetRemainingUpgradeTime(townHall) : -1;
    };
    EXPECT_EQ(watch(5000), 3200);
    EXPECT_EQ(watch(1800), 0) << "the next tick completes it";
    EXPECT_EQ(watch(1799), -1);
    EXPECT_EQ(townHall.Level(), 1);
    EXPECT_EQ(ads.shown.front(), "ad_rewarded_feature_hub_building_upgrade_skip");
}

TEST_F(HubBuildingsTest, ATableThatIsTooShortLeavesTheShippedDocument) {
    config.hubConfigJson = Replaced(config.hubConfigJson, R"("capacity": [5, )", R"("capacity": [)");
    Log::Capture log;
    OpenVillage();
    EXPECT_TRUE(log.Contains("hubConfigJson"));
    EXPECT_THAT(
        KwoWrapperGameConfig::Load(Files()).hubConfigJson,
        testing::HasSubstr(fmt::format(R"("capacity": [{}, )", Buildings().crystalMine.GetData(1).TotalCapacity)));
}

TEST(HubConfigTest, NobodySellsAPackWithoutContents) {
    const Files files;
    auto config = BuiltInConfig(files);
    auto& document = config.hubConfigJson;
    while (document.find(R"("count")") != document.npos) document = Replaced(document, R"("count")", R"("amount")");
    const Log::Capture log;
    const HubConfigProvider sold(config, files);
    EXPECT_FALSE(sold->HubOfferConfig.TryGetOfferInfo("mapwright_offer_hub_legendary_summoning_crystal"));
    EXPECT_TRUE(sold->HubOfferConfig.TryGetOfferInfo("mapwright_offer_hub_legendary_advisor_king"))
        << "it has what his next level costs";
}

TEST(HubConfigTest, SurplusCardsAreNeverWorthless) {
    const Files files;
    auto config = BuiltInConfig(files);
    const auto shipped = config.hubConfigJson;
    const Log::Capture log;
    for (auto* rates : {R"("rates": {)", R"("cardToCrystal": {"common": 0}, "": {)"}) {
        config.hubConfigJson = Replaced(shipped, R"("cardToCrystal": {)", rates);
        const HubConfigProvider hub(config, files);
        EXPECT_GT(hub->HubAdvisorConfig.advisorsExchangeInfo.ConvertCardToCrystal(1, Rarity::Common), 0) << rates;
    }
}

// A tuned document may let two buildings wait for each other.
TEST(HubConfigTest, EachBuildingCanBeRaisedToItsTop) {
    const Files files;
    for (auto& config : {BuiltInConfig(files), KwoWrapperGameConfig::Load(files)}) {
        const HubConfigProvider village(config, files);
        std::map<std::string, int> levels;
        for (auto* building : village->GetAllBuildings()) levels[building->guid] = building->startLevel;
        const auto isReached = [&](auto& needed) { return levels.at(needed.buildingGuid) >= needed.buildingLevel; };
        const auto raise = [&](auto* building) {
            auto* next = building->TryGetNextUpgrade(levels.at(building->guid));
            const bool isOpen = levels.at("Townhall") >= building->requiredTownhallLevelToOpen;
            if (!next || !isOpen || !std::ranges::all_of(next->blockBuildings, isReached)) return false;
            ++levels[building->guid];
            return true;
        };
        while (std::ranges::any_of(village->GetAllBuildings(), raise)) {}
        for (auto* building : village->GetAllBuildings())
            EXPECT_EQ(levels[building->guid], building->MaxLevel()) << building->guid;
    }
}

TEST_F(HubBuildingsTest, AClockThatIsSetBackTakesNothingFromAMine) {
    OpenVillage();
    RaiseTownHall(1);
    ComeBackAfter(8 * hour);
    const auto held = Mines().GetPriceAward(Buildings().elixirMine).amount;
    EXPECT_GT(held, 30);
    ComeBackAfter(-14 * hour);
    EXPECT_GE(Mines().GetPriceAward(Buildings().elixirMine).amount, held);
}

TEST_F(HubBuildingsTest, AMineFillsWhileTheGameIsClosedAndPaysOnce) {
    OpenVillage();
    RaiseTownHall(2);
    auto elixir = [&] { return Mines().GetPriceAward(Buildings().elixirMine).amount; };
    Mines().Collect(Buildings().elixirMine);
    ComeBackAfter(10 * hour - 300);
    EXPECT_EQ(elixir(), 39);
    ComeBackAfter(2 * hour);
    EXPECT_EQ(elixir(), 40);
    CloseWindows();
    Tap("HubHudButton");
    EXPECT_TRUE(Sees("ElixirMine/Bubble"));
    const auto before = Owned("currency_elixir");
    tester->Tap("ElixirMine/Bubble");
    EXPECT_EQ(Owned("currency_elixir"), before + 40);
    tester->Run(1);
    EXPECT_FALSE(Sees("ElixirMine/Bubble"));
    Kill();
    Launch();
    EXPECT_EQ(elixir(), 0);
    EXPECT_EQ(Owned("currency_elixir"), before + 40);
}

TEST_F(HubBuildingsTest, TheVillageFitsTheScreenAlsoWhenThatChanges) {
    OpenVillage();
    Tap("HubHudButton");
    auto& village = tester->Find("Village");
    const auto small = village.StageBounds();
    village.GetStage().SetScreen({1600, 2560}, {0, 0, 1600, 2560});
    EXPECT_GT(village.StageBounds().height, small.height * 1.2f);
    village.GetStage().SetScreen({1080, 1920}, {0, 0, 1080, 1920});
    EXPECT_EQ(village.StageBounds().height, small.height);
}

TEST_F(HubBuildingsTest, ACrystalMineTellsOfTenthsAndAnElixirMineOfWholeUnits) {
    OpenVillage();
    RaiseTownHall(2);
    Buildings().crystalMine.data.level = Buildings().elixirMine.data.level = 9;
    Enter("CrystalMine");
    EXPECT_EQ(TextOf("Speed/Now"), "2.5/h");
    EXPECT_EQ(TextOf("Speed/Then"), "3.1/h");
    Tap("HubCrystalMineWindow/Close");
    Enter("ElixirMine");
    EXPECT_EQ(TextOf("Speed/Now"), "130/h");
    EXPECT_EQ(TextOf("Capacity/Then"), "1500");
}

TEST_F(HubBuildingsTest, AMineThatGrowsStandsStillAndCatchesUpAtItsNewSpeed) {
    OpenVillage();
    RaiseTownHall(2);
    Do("grant currency_hammer 100");
    auto& mine = Buildings().elixirMine;
    Mines().Collect(mine);
    SkipTime(hour);
    const auto made = Mines().GetPriceAward(mine).amount;
    EXPECT_EQ(made, 3);
    EXPECT_TRUE(Upgrades().TryStartUpgrade(mine).IsDone());
    mine.data.upgradeEndTime = Now() + 2 * hour;
    SkipTime(2 * hour - 5);
    EXPECT_EQ(Mines().Collect(mine).amount, made);
    SkipTime(10);
    tester->Run(2);
    EXPECT_EQ(mine.Level(), 2);
    EXPECT_EQ(Mines().GetPriceAward(mine).amount, 16) << "the whole upgrade counts, although the store was emptied";
}

}  // namespace
}  // namespace mapwright
