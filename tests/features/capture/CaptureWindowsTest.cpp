#include "CaptureGame.h"
#include "features/capture/advisors/AdvisorAppointmentsService.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/map/CtMapBuildingInfo.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/guides/GuideManager.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/connections/DragCamera.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::SizeIs;
using testing::StartsWith;

constexpr float secondsToMap = 16;  // with the tour that a newcomer gets

class CaptureWindowsTest : public CaptureGame {
protected:
    CaptureWindowsTest() {
        config.gameEventJson = R"({"settings": {"CT": {"delay": 86400, "duration": 259200, "startSector": 2}}})";
    }

    // Unlocks the event, which greets the player.
    void Begin() {
        Launch();
        OpenSectors(2);
        ASSERT_EQ(TopWindow(), "CtInfoWindow");
    }
    void EnterEvent() {
        Tap("Go");
        tester->Run(secondsToMap);
        ASSERT_EQ(State("scene"), Json(Constants::Scene::CAPTURE_TERRITORIES));
    }
    Json Capture(std::string_view key) { return State("capture")[key]; }
};

}  // namespace

TEST_F(CaptureWindowsTest, TheButtonTellsHowTheRunStandsAndLeadsToItsWindow) {
    Launch();
    EXPECT_FALSE(Sees("CtHudButton"));
    OpenSectors(2);
    ASSERT_EQ(TopWindow(), "CtInfoWindow");
    EXPECT_EQ(TextOf("CtInfoWindow/Timer/Time"), "2d 13h");
    EXPECT_THAT(TakeAnalytics("event_screen"), ElementsAre(HasSubstr("battle_pass")));
    EXPECT_TRUE(Sees("LeaderboardTab/Badge"));
    Tap("LeaderboardTab");
    EXPECT_FALSE(Sees("LeaderboardTab/Badge"));
    EXPECT_EQ(TextOf("Player/Rank"), "100");
    EXPECT_EQ(TextOf("Contestant[0]/Rank"), "1");
    tester->ScrollTo("Contestant[98]");
    EXPECT_EQ(TextOf("Contestant[98]/Rank"), "99") << "the player's row is below the list";
    Tap("Edit");
    EXPECT_EQ(TopWindow(), "UserProfileWindow");
    Tap("UserProfileWindow/Close");
    Tap("CtInfoWindow/Close");
    EXPECT_TRUE(Sees("CtHudButton/GoLabel"));
    EXPECT_FALSE(Sees("CtHudButton/Timer"));

    // Between two runs.
    SkipTime(3 * day);
    tester->Run(1);
    ASSERT_EQ(TopWindow(), "CtForgottenRewardsWindow");
    Tap("CtForgottenRewardsWindow/Claim");
    Tap("CtPremiumWindow/Close");
    Tap("Leave");
    Get<Navigator>().CloseAll();
    tester->Run(1);
    EXPECT_TRUE(Sees("CtHudButton/Soon"));
    EXPECT_EQ(TextOf("CtHudButton/Timer"), "13h 59m");
    Tap("CtHudButton");
    EXPECT_EQ(TextOf("Go"), "Soon");
    EXPECT_FALSE(Sees("Premium"));
    Tap("LeaderboardTab");
    EXPECT_EQ(TextOf("Contestant[2]/Points"), "???");
    EXPECT_FALSE(Sees("Player"));
    tester->Tap("Go");
    SkipTime(day);
    EXPECT_EQ(TextOf("Go"), "Go");
    EXPECT_TRUE(Sees("Player"));
    EXPECT_EQ(State("scene"), Json(Constants::Scene::GAMEPLAY));
}

TEST_F(CaptureWindowsTest, ARunThatIsStillToComeTakesRoomOnTheMapOnlyWhenItIsAnnounced) {
    for (bool isAnnounced : {false, true}) {
        config.gameEventJson = fmt::format(
            R"({{"settings": {{"Leaderboard": {{"delay": 86400, "duration": 259200, "startSector": 1}}, "CT": {{
                "delay": 86400, "duration": 259200, "startSector": 2, "beforeEventId": "Leaderboard", "isAnnounced": {}}}}}}})",
            isAnnounced);
        Launch();
        OpenSectors(2);
        Get<Navigator>().CloseAll();
        tester->Run(1);
        EXPECT_EQ(Sees("CtHudButton/Soon"), isAnnounced);
        EXPECT_EQ(Sees("CtHudButton"), isAnnounced);
    }
}

TEST_F(CaptureWindowsTest, EachRewardOfThePassIsPaidOnceAndPremiumOpensItsLane) {
    PlayedSounds sounds;
    extra = [&](Container& scene) { scene.Give<IAudioService>(sounds); };
    Begin();
    Give("ct_currency_coins", 1000);
    sounds.played.clear();
    EXPECT_EQ(TextOf("Progress/Bar"), "0/10K");
    EXPECT_EQ(TextOf("NextStage"), "3");
    const Amount tokens = Owned("ct_currency_roulette_token");
    tester->Tap("Stage[1]/Free");
    Tap("Stage[1]/Free");
    Tap("Stage[2]/Free");
    EXPECT_EQ(Owned("ct_currency_roulette_token"), tokens + 10);
    EXPECT_EQ(std::ranges::count(sounds.played, "click_action"), 3);

    told.Take();
    Tap("Stage[1]/PremiumCell");
    ASSERT_EQ(TopWindow(), "CtPremiumWindow");
    EXPECT_THAT(
        TakeAnalytics("iap_offer"),
        ElementsAre(HasSubstr("mapwright_offer_ct_battle_pass 1 0 feature_capture_territories_battle_pass_popup"),
                    HasSubstr("mapwright_offer_ct_battle_pass_plus 1 0")));
    EXPECT_THAT(TextOf("PremiumPlus/Rule"), HasSubstr("+5"));
    Tap("PremiumPlus/Buy");
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "CtInfoWindow");
    EXPECT_EQ(Capture("stage"), Json(7));
    EXPECT_TRUE(Sees("BoughtPremium"));
    const auto claimable = Capture("claimable");
    Tap("Stage[1]/PremiumCell");
    Get<Navigator>().CloseAll();
    EXPECT_NE(Capture("claimable"), claimable);
    Kill();
    Launch();
    EXPECT_NE(Capture("claimable"), claimable);
}

TEST_F(CaptureWindowsTest, WhoBuysPremiumAtTheLastChanceGetsItsRewardsToo) {
    Begin();
    Give("ct_currency_coins", 1000);
    Tap("CtInfoWindow/Close");
    SkipTime(3 * day);
    tester->Run(1);
    ASSERT_EQ(TopWindow(), "CtForgottenRewardsWindow");
    EXPECT_EQ(TextOf("Score"), "1000");
    const Amount stars = Owned("currency_stars"), crystals = Owned("currency_crystals");
    Give("ct_currency_roulette_token", 1);

    // A kill before the claim loses nothing.
    Kill();
    Launch();
    ASSERT_EQ(TopWindow(), "CtForgottenRewardsWindow");
    tester->Tap("CtForgottenRewardsWindow/Claim");
    tester->Run(0.1f);
    Tap("CtPremiumWindow/Premium/Buy");
    ASSERT_EQ(TopWindow(), "CtPremiumWindow") << "it has only just opened";
    EXPECT_FALSE(Sees("CtPremiumWindow/Timer"));
    EXPECT_TRUE(Sees("Missed/Cell[0]")) << "he sees what he would lose";
    Tap("TapToMiss");
    ASSERT_EQ(TopWindow(), "CtPremiumLastChanceConfirmWindow");
    Tap("Stay");
    ASSERT_EQ(TopWindow(), "CtPremiumWindow");
    Tap("TapToMiss");
    for (int i = 0; i < 2; ++i) tester->Press("back");
    ASSERT_EQ(TopWindow(), "CtPremiumWindow") << "who goes back stays too";
    Tap("Premium/Buy");
    tester->Run(2);
    // Between two runs, no day number is reported.
    EXPECT_THAT(TakeAnalytics("event_ct_tokens_income"), testing::AllOf(SizeIs(3), Each(Not(HasSubstr("day_number")))));
    EXPECT_GE(Owned("currency_stars"), stars + 50);
    EXPECT_GE(Owned("currency_crystals"), crystals + 100);
    EXPECT_FALSE(Get<CaptureTerritoriesEvent>().HasUnclaimedRewards());
    const Amount paid = Owned("currency_crystals");
    Kill();
    Launch();
    EXPECT_EQ(Owned("currency_crystals"), paid);
    EXPECT_NE(TopWindow(), "CtForgottenRewardsWindow");
}

TEST_F(CaptureWindowsTest, TheNextRunEndsTheLastChance) {
    Begin();
    Tap("CtInfoWindow/Close");
    SkipTime(3 * day);
    tester->Run(1);
    Tap("CtForgottenRewardsWindow/Claim");
    Tap("TapToMiss");
    ASSERT_EQ(TopWindow(), "CtPremiumLastChanceConfirmWindow");
    SkipTime(day);
    tester->Run(2);
    ASSERT_TRUE(Get<RuntimeFeaturesComposer>().IsFeatureActive(Get<CaptureTerritoriesEvent>()));
    EXPECT_THAT(State("windows").Write(), Not(HasSubstr("CtPremium")));
    EXPECT_FALSE(Get<CaptureTerritoriesEvent>().HasUnclaimedRewards());
}

// The place that the window showed is paid when the next run ends.
TEST_F(CaptureWindowsTest, ALeftOpenWindowOfRewardsShowsWhatIsStillOwed) {
    Begin();
    Give("ct_currency_coins", 1'000'000'000'000);
    Tap("CtInfoWindow/Close");
    SkipTime(3 * day);
    tester->Run(1);
    ASSERT_EQ(TopWindow(), "CtForgottenRewardsWindow");
    EXPECT_EQ(TextOf("CtForgottenRewardsWindow/Rank"), "1");
    SkipTime(day);
    tester->Run(1);
    const Amount crystals = Owned("currency_crystals");
    SkipTime(3 * day);
    tester->Run(1);
    EXPECT_EQ(Owned("currency_crystals"), crystals + 250);
    ASSERT_NE(TopWindow(), "CtForgottenRewardsWindow");
    while (TopWindow() != "CtForgottenRewardsWindow") {
        Get<Navigator>().Back();
        tester->Run(1);
    }
    const int rank = Get<CaptureTerritoriesEvent>().DataLayer()->run.leaderboardData.rewardData->rank;
    EXPECT_GT(rank, 50);
    EXPECT_EQ(TextOf("CtForgottenRewardsWindow/Rank"), std::to_string(rank));
}

TEST_F(CaptureWindowsTest, TheBarOfTheEventsMapLeadsToThePass) {
    Begin();
    EnterEvent();
    EXPECT_EQ(TextOf("CtBattlePassBar/Bar"), "Claim");
    EXPECT_TRUE(Sees("CtBattlePassBar/Badge"));
    Tap("CtBattlePassBar/Reward");
    ASSERT_EQ(TopWindow(), "CtInsideInfoWindow");
    tester->Run(1);
    Tap("Stage[0]/Free");
    Get<Navigator>().CloseAll();
    tester->Run(1);
    EXPECT_THAT(TextOf("CtBattlePassBar/Bar"), testing::EndsWith("/1000"));
    EXPECT_FALSE(Sees("CtBattlePassBar/Badge"));
    Tap("CtBattlePassBar/Rules");
    EXPECT_EQ(TopWindow(), "CtRuleWindow");
}

TEST_F(CaptureWindowsTest, ACardOfThePassIsPaidOrWaits) {
    Begin();
    Tap("CtInfoWindow/Premium");
    Tap("CtPremiumWindow/Premium/Buy");
    tester->Run(2);
    EnterEvent();
    Give("ct_currency_coins", 1'000'000'000'000);
    auto& pass = Get<CtBattlePassEvent>();
    const PassCell cell{7, CtBattlePassData::Premium};
    ASSERT_TRUE(pass.IsRewardReadyToClaim(cell));
    const bool isKnown = Get<InventoryRepository>().TryGetFeatureOfRandomCard(pass.Rewards().RewardOf(cell).Guid);
    std::ignore = pass.TryClaimReward(cell, {});
    EXPECT_EQ(pass.IsRewardReadyToClaim(cell), !isKnown);
}

TEST_F(CaptureWindowsTest, TheLessonGoesOnFromTheWindowThatThePlayerHasOpened) {
    guides = OnlyGuides({CT_GUIDE});
    Launch();
    OpenSectors(2);
    auto& lessons = Get<GuideManager>();
    ASSERT_TRUE(lessons.TryCancelGuide(CT_GUIDE));
    Tap("CtHudButton");
    ASSERT_TRUE(lessons.TryStartGuide(CT_GUIDE));
    Tap("Rules");
    tester->Run(3);
    Tap("Continue");
    EnterEvent();
    EXPECT_THAT(TakeAnalytics("CtGuide"), ElementsAre("CtGuide 2", "CtGuide 3"));
}

// Plays a whole run with a finger: the lesson leads into the event, the player wins land there, a reward of the pass
// brings the first roll of the machine, and at the end they go home with their rewards.
TEST_F(CaptureWindowsTest, ARunIsPlayedFromTheButtonOnTheMainMapToItsRewards) {
    guides = OnlyGuides({CT_GUIDE, "RoyalMachineGuide"});
    Launch();
    OpenSectors(2);
    for (auto* button : {"CtHudButton", "Rules"}) {
        ASSERT_EQ(Get<GuideStatus>().Guide(), CT_GUIDE);
        EXPECT_THROW(tester->Tap("Close"), Commands::Error);
        Tap(button);
    }
    ASSERT_EQ(TopWindow(), "CtRuleWindow");
    tester->Run(3);
    Tap("Continue");
    EnterEvent();
    EXPECT_THAT(TakeAnalytics("CtGuide"), ElementsAre("CtGuide 1", "CtGuide 2", "CtGuide 3"));

    Give("ct_currency_coins", 1000);
    const auto tiles = Get<Map>().Tiles();
    const Hex hex = std::ranges::find(tiles, true, &HexTile::allowOpen)->hex;
    tester->Tap(Get<DragCamera>().MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point);
    tester->Run(0.5f);
    EXPECT_EQ(Get<Map>().At(hex).owner, "Player");

    Do("item_level advisor_finn 1");
    const auto& city = *From(Get<CtMapBuildingInfo>().BuildingsOf("Player")).FirstOrDefault([](auto* building) {
        return building->Type() == BuildingTypes::City;
    });
    tester->Tap(Get<DragCamera>().MainCamera().WorldToScreen(hexLayout.HexToPixel3(city.hex)).point);
    tester->Run(1);
    Tap("PopupAdvisorButton");
    Tap("Advisor[1]");
    Tap("CtAdvisorSelectWindow/Close");
    EXPECT_EQ(Get<AdvisorAppointmentsService>().AdvisorAt(city.id), IdToGuidConverter::GetGuid("advisor_finn"));

    Tap("CtBattlePassBar/Reward");
    tester->Run(1);
    Tap("Stage[1]/Free");
    Tap("CtInsideInfoWindow/Close");
    tester->Run(2);
    Tap("RoyalMachineButton");
    tester->Run(1);
    tester->Tap("CtRoyalMachineWindow/Roll");
    tester->Run(8);
    EXPECT_EQ(Record().run.royalMachineData.rewardIndex, 1);

    SkipTime(3 * day);
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "CtFinishWindow");
    tester->Tap("LeaveRun");
    tester->Tap("LeaveRun");
    tester->Run(10);
    ASSERT_EQ(State("scene"), Json(Constants::Scene::GAMEPLAY));
    Tap("OfflineEarningWindow/Claim");
    Tap("ItemOfferWindow/Close");
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "CtForgottenRewardsWindow");
    const Amount stars = Owned("currency_stars");
    Tap("CtForgottenRewardsWindow/Claim");
    Tap("CtPremiumWindow/Close");
    Tap("Leave");
    EXPECT_GT(Owned("currency_stars"), stars);
    EXPECT_EQ(Capture("forgotten"), Json(0));
}

}  // namespace mapwright
