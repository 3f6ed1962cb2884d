#include "BuiltInConfig.h"
#include "Replaced.h"
#include "TreasureGame.h"
#include "features/events/battle_pass/BattlePassInfo.h"
#include "features/events/lost_treasures/LostTreasuresAnalytics.h"
#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"
#include "features/events/lost_treasures/LostTreasuresTexts.h"
#include "services/core/session/RuntimeVariables.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// --- The documents

TEST(LostTreasuresConfigTest, TheStagesFillTheBoardAndHideOneTopReward) {
    const Files files;
    std::vector<std::size_t> stages;
    for (auto& config : {BuiltInConfig(files), KwoWrapperGameConfig::Load(files)}) {
        const LostTreasuresConfigProvider tuned(config, files);
        for (auto& pass : tuned.excavation.excavationPasses) {
            stages.push_back(pass.excavationStages.size());
            EXPECT_EQ(pass.topRewards.size(), 4u);
            for (auto& stage : pass.excavationStages) {
                EXPECT_EQ(stage.StoneCount(), ExcavationStage::mostStones);
                EXPECT_GE(stage.TopRewardIndex(), 4);
                EXPECT_EQ(std::ranges::count(stage.rewards, std::optional<RewardData>()), 1);
            }
        }
    }
    EXPECT_THAT(stages, ElementsAre(25, 26, 26, 25, 25, 25)) << "as shipped, none takes longer than the first";
}

TEST(LostTreasuresConfigTest, PassesFollowOneAnotherAndThenGoRound) {
    const Files files;
    auto config = BuiltInConfig(files);
    const LostTreasuresConfigProvider tuned(config, files);
    EXPECT_THAT((std::array{tuned.PassAfter(-1), tuned.PassAfter(0), tuned.PassAfter(1), tuned.PassAfter(2)}),
                ElementsAre(0, 1, 2, 1));
    config.lostTreasuresPassCycleIndex = 0;
    EXPECT_EQ(tuned.PassAfter(2), 0);
    config.lostTreasuresPassCycleIndex = 17;
    EXPECT_EQ(tuned.PassAfter(2), 2);
    EXPECT_EQ(tuned.prices.GetCurrentPrice(12), 25);
    EXPECT_EQ(tuned.prices.GetCurrentResetPrice(12), 0);
}

TEST(LostTreasuresConfigTest, ADocumentOfNoUseGivesWayToTheShippedOne) {
    const std::string tuned = R"({"excavationPasses": [{
        "excavationStages": [{"rewardsInfo": [
            {"type": "SingleReward", "parameter": [{"Guid": "currency_crystals", "Amount": 7}]},
            {"type": "SingleReward", "parameter": [{"Guid": "currency_elixir", "Amount": 8}]},
            {"type": "MultiplierReward", "parameter": [{"Multiplier": "3"}]}, {"type": "TopReward", "parameter": [{}]}]}],
        "excavationPassTopRewardInfo": {"type": "TopReward",
                                        "parameter": [{"ItemsReward": [{"Guid": "currency_stars", "Amount": 9}]}]}}]})";
    const Files files;
    auto config = BuiltInConfig(files);
    auto passes = [&] { return LostTreasuresConfigProvider(config, files).excavation.excavationPasses; };
    config.lostTreasuresExcavationConfigJson = tuned;
    const auto stage = passes().front().excavationStages.front();
    EXPECT_EQ(stage.rewards[2]->Amount, 3);
    EXPECT_EQ(stage.TopRewardIndex(), 3);

    // The player's progress is saved as a place among the stones, so a slip moves none of them.
    for (auto [old, with] : {std::pair{"SingleReward", "DoubleReward"},
                             {"currency_crystals", "currency_moons"},
                             {R"("3")", R"("0")"},
                             {R"({"Multiplier": "3"})", ""},
                             {R"("SingleReward", "parameter": [{"Guid": "currency_crystals", "Amount": 7}])",
                              R"("NewerReward", "parameter": [{}])"},
                             {R"("TopReward", "parameter": [{}])", R"("TopRewrad", "parameter": [{}])"}}) {
        config.lostTreasuresExcavationConfigJson = Replaced(tuned, old, with);
        Log::Capture log;
        EXPECT_EQ(passes().front().excavationStages.front().TopRewardIndex(), 3) << old;
        EXPECT_EQ(log.Take().size(), 1u) << old;
    }
    const Log::Capture log;
    config.lostTreasuresExcavationConfigJson =
        Replaced(tuned, R"("Amount": 9})", R"("Amount": 9}, {"Guid": "currency_moons", "Amount": 9})");
    EXPECT_EQ(passes().front().topRewards.size(), 1u)
        << "whoever has chosen the last one gets it by the shipped document";
    for (auto* needed : {R"({"Guid": "currency_stars", "Amount": 9})", "{"}) {
        config.lostTreasuresExcavationConfigJson = Replaced(tuned, needed, "");
        Log::Capture log;
        EXPECT_EQ(passes().size(), 3u) << needed;
        EXPECT_TRUE(log.Contains("the shipped one serves")) << needed;
    }
}

// The player's pass and stage are saved as places too.
TEST(LostTreasuresConfigTest, APassOrStageWithoutItsListMovesNoOther) {
    const Files files;
    auto config = BuiltInConfig(files);
    const auto shipped = config.lostTreasuresExcavationConfigJson;
    auto passes = [&] { return LostTreasuresConfigProvider(config, files).excavation.excavationPasses; };
    const auto whole = passes();
    for (auto [misspelt, pass] : {std::pair{"rewardsInfo", 0}, {"excavationPassTopRewardInfo", 1}}) {
        config.lostTreasuresExcavationConfigJson = Replaced(shipped, misspelt, "slip");
        const Log::Capture log;
        EXPECT_EQ(passes().at(pass).excavationStages.at(3).rewards, whole.at(pass).excavationStages.at(3).rewards)
            << misspelt;
    }
}

// --- The dig

class LostTreasuresTest : public TreasureGame {
protected:
    // Tunes stages of three stones: crystals, a double and the top reward, or two doubles and crystals.
    void TuneSmallStages(std::string_view first = "SingleReward") {
        const std::string crystals =
                              R"({"type": "SingleReward", "parameter": [{"Guid": "currency_crystals", "Amount": 25}]})",
                          twice = R"({"type": "MultiplierReward", "parameter": [{"Multiplier": "2"}]})",
                          top = R"({"type": "TopReward", "parameter": [{}]})";
        const auto stage = fmt::format(R"({{"rewardsInfo": [{}, {}, {}]}})", first == "SingleReward" ? crystals : twice,
                                       twice, first == "SingleReward" ? top : crystals);
        config.lostTreasuresExcavationConfigJson = fmt::format(
            R"({{"excavationPasses": [{{"excavationStages": [{0}, {0}], "excavationPassTopRewardInfo":
                {{"type": "TopReward", "parameter": [{{"ItemsReward": [{{"Guid": "currency_stars", "Amount": 750}}]}}]}}}}]}})",
            stage);
    }
    Amount Stars() { return Owned("currency_stars"); }
};

TEST_F(LostTreasuresTest, AStoneIsPaidOnceAndAtOnceWhateverIsSeenOfIt) {
    BeginDig(10);
    OpenWindow();
    EXPECT_FALSE(tester->CanSee("TopReward/Close")) << "the first choice can't be put off";
    BeginStage();
    const auto crystals = Crystals();
    tester->Tap("Stone4");
    for (auto* other : {"Stone4", "Stone5", "LostTreasuresWindow/Close", "Tabs/Shop"}) tester->Tap(other);
    EXPECT_EQ(Pickaxes(), 9);
    EXPECT_EQ(Crystals(), crystals + 15);
    EXPECT_EQ(OfDig("openStones"), 1);
    EXPECT_EQ(TopWindow(), "LostTreasuresWindow") << "nobody leaves while a stone is shown";

    Kill();
    Launch();
    EXPECT_EQ(Pickaxes(), 9);
    EXPECT_EQ(Crystals(), crystals + 15);
    OpenWindow();  // at the shop, which is new to the player
    Tap("Tabs/Discovery");
    tester->Run(1);
    EXPECT_TRUE(tester->CanSee("Stone4/Opened"));
    EXPECT_FALSE(tester->CanSee("Stone5/Opened"));
    EXPECT_EQ(OfDig("price"), 2);
    Tap("LostTreasuresWindow/Close");
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(LostTreasuresTest, MultipliersMultiplyAndTheNextRewardUsesThemUp) {
    TuneSmallStages("MultiplierReward");
    BeginDig(100);
    Do("top_reward 0");
    const auto crystals = Crystals();
    Do("open_stone 2");
    EXPECT_EQ(OfDig("multiplier"), 2);
    EXPECT_THROW(Do("open_stone 2"), Commands::Error) << "it is open";
    Do("open_stone 0");
    EXPECT_EQ(OfDig("multiplier"), 4);
    Do("open_stone 1");
    EXPECT_EQ(OfDig("multiplier"), 1);
    EXPECT_EQ(Crystals(), crystals + 100);
    EXPECT_EQ(OfDig("stage"), 1);
    EXPECT_EQ(OfDig("topReward"), -1);
}

TEST_F(LostTreasuresTest, TheTopRewardMustBeChosenBeforeItsStoneOpens) {
    TuneSmallStages();
    BeginDig(100);
    Do("open_stone 0");
    Do("open_stone 1");
    EXPECT_EQ(Dig().CheckNextReward(), Constants::Localization::Hint::CHOOSE_REWARD);
    EXPECT_THROW(Do("open_stone 2"), Commands::Error);
    EXPECT_EQ(Pickaxes(), 97);

    const auto stars = Stars();
    told.Take();
    Do("top_reward 0");
    EXPECT_THAT(TakeAnalytics("event_milestone"),
                ElementsAre(HasSubstr(R"("milestone_name":"complete","stones_broken":2)")));
    EXPECT_EQ(OfDig("stage"), 0) << "the first choice keeps the stage";
    Do("open_stone 2");
    EXPECT_EQ(Stars(), stars + 1500);
    Do("skip_stage");
    EXPECT_EQ(OfDig("stage"), 0) << "after the last stage the first one comes again";
}

TEST_F(LostTreasuresTest, ANewTopRewardCostsTheRestOfTheStage) {
    BeginDig(15);
    Do("top_reward 1");
    for (auto* stone : {"open_stone 0", "open_stone 1", "open_stone 2"}) Do(stone);
    EXPECT_EQ(Pickaxes(), 9);
    EXPECT_THROW(Do("top_reward 2"), Commands::Error);
    EXPECT_EQ(OfDig("topReward"), 1);

    Do("grant currency_pickaxe 1");
    told.Take();
    Do("top_reward 2");
    EXPECT_EQ(Pickaxes(), 0);
    EXPECT_EQ(OfDig("stage"), 1);
    EXPECT_EQ(OfDig("topReward"), 2);
    EXPECT_THAT(TakeAnalytics("event_milestone"),
                ElementsAre(HasSubstr(R"("milestone_name":"reset","stones_broken":3)")));
    EXPECT_THROW(Do("top_reward 7"), Commands::Error);
}

TEST_F(LostTreasuresTest, ADigThatItsPassNoLongerHasBeginsAgain) {
    BeginDig(5);
    Kill({{"lostTreasuresData", R"({"excavationPassProgress": {"stageIndex": 90, "stageProgress": 3}})"}});
    Log::Capture log;
    Launch();
    EXPECT_TRUE(log.Contains("no stones"));
    EXPECT_EQ(OfDig("stage"), 0);
    EXPECT_EQ(OfDig("openStones"), 0);
}

TEST_F(LostTreasuresTest, ADigGoesOnWhileTheTunedDocumentLacksItsStones) {
    BeginDig(15);
    Do("top_reward 1");
    for (auto* stone : {"open_stone 0", "open_stone 1"}) Do(stone);
    const auto whole = std::exchange(config.lostTreasuresExcavationConfigJson, R"({"excavationPasses": [{
        "excavationStages": [{"rewardsInfo": [{"type": "TopReward"}]}],
        "excavationPassTopRewardInfo": {"parameter": [{"ItemsReward": [{"Guid": "currency_stars", "Amount": 5}]}]}}]})");
    const auto shorter = config.lostTreasuresExcavationConfigJson;
    Log::Capture log;
    for (auto& document : {shorter, whole}) {
        config.lostTreasuresExcavationConfigJson = document;
        ComeBackAfter(60);
        EXPECT_EQ(OfDig("openStones"), 2);
        EXPECT_EQ(OfDig("topReward"), 1);
    }
}

TEST_F(LostTreasuresTest, ADigBeyondTheShippedOneWaitsUntilItsDocumentIsRightAgain) {
    auto longer = *Json::Parse(config.lostTreasuresExcavationConfigJson);
    for (auto& pass : longer.Find("excavationPasses")->ChangeItems()) {
        auto* stages = pass.Find("excavationStages");
        for (const auto again = stages->GetItems(); auto& stage : again) stages->Append(stage);
    }
    const auto right = config.lostTreasuresExcavationConfigJson = longer.Write();
    BeginDig(15);
    for (int stage = 0; stage < 30; ++stage) Do("skip_stage");
    Do("top_reward 1");
    Do("open_stone 0");
    Log::Capture log;
    for (auto& [document, stage] : {std::pair{std::string("{"), 0}, {right, 30}}) {
        config.lostTreasuresExcavationConfigJson = document;
        ComeBackAfter(60);
        EXPECT_EQ(OfDig("stage"), stage);
        EXPECT_EQ(OfDig("openStones"), stage == 0 ? 0 : 1);
    }
}

// --- The event

TEST_F(LostTreasuresTest, ItsEndTakesThePickaxesAndTheNextOnePlaysTheNextPass) {
    BeginDig(37);
    Do("top_reward 0");
    Do("open_stone 0");
    told.Take();
    SkipTime(3 * day);
    tester->Run(3);
    EXPECT_EQ(Pickaxes(), 0);
    EXPECT_THAT(TakeAnalytics("event_result"),
                ElementsAre(HasSubstr(R"("stones_opened":1,"pickaxes_obtained":37,"pickaxes_spent":1)")));
    EXPECT_FALSE(tester->CanSee("LostTreasuresHudButton"));

    SkipTime(day);
    tester->Run(3);
    EXPECT_EQ(OfDig("pass"), 1);
    EXPECT_EQ(OfDig("openStones"), 0);
    EXPECT_EQ(TopWindow(), "LostTreasuresWelcomeWindow");
}

TEST_F(LostTreasuresTest, ForgottenChestsOutlastEventsAndArePaidOnce) {
    BeginDig();
    auto& rewards = Get<LostTreasuresInfo>().record->forgottenRewardsData.rewards;
    const auto chest = [](std::string_view id, Amount amount) {
        return ChestItems{{{ResourceId(IdToGuidConverter::GetGuid(id)), amount}}};
    };
    rewards.push_back({20, chest("currency_stars", 100)});
    SkipTime(3 * day);
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "LostTreasuresForgottenRewardsWindow");
    Kill();
    Launch();
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "LostTreasuresForgottenRewardsWindow");
    const auto stars = Stars();
    tester->Tap("Claim");
    EXPECT_EQ(Stars(), stars + 100);
    tester->Run(2);
    EXPECT_EQ(Stars(), stars + 100);
    EXPECT_NE(TopWindow(), "LostTreasuresForgottenRewardsWindow");
}

TEST_F(LostTreasuresTest, ForgottenChestsAlsoComeAfterAnotherEventsGreeting) {
    BeginDig();
    auto& forgotten = Get<LostTreasuresInfo>().record->forgottenRewardsData.rewards;
    forgotten.push_back({20, ChestItems{{{ResourceId(IdToGuidConverter::GetGuid("currency_stars")), 100}}}});
    const std::vector<RewardData> owed{{IdToGuidConverter::GetGuid("currency_crystals"), 5}};
    Get<BattlePassInfo>().record->forgottenRewardsData.rewards.Append(owed);
    ComeBackAfter(4 * day);
    tester->Run(2);
    std::vector<std::string> greeted;
    for (; !TopWindow().empty() && greeted.size() < 4; tester->Run(4)) {
        greeted.push_back(TopWindow());
        Tap("Claim");
    }
    EXPECT_THAT(greeted, testing::UnorderedElementsAre("BattlePassForgottenRewardsWindow",
                                                       "LostTreasuresForgottenRewardsWindow"));
}

TEST_F(LostTreasuresTest, AClaimedChestIsReportedWithItsPickaxes) {
    BeginDig(100);
    Get<WalletService>().Withdraw({Constants::UserResource::LostTreasures::PICKAXE, 80}, "test");
    told.Take();
    auto& milestones = Get<LostTreasuresMilestoneService>();
    const auto chest = std::ranges::find(milestones.Milestones(), 80, &LostTreasuresMilestone::pickaxeCount);
    ASSERT_TRUE(milestones.TryCollectMilestone(static_cast<int>(chest - milestones.Milestones().begin()), {}).IsDone());
    EXPECT_THAT(TakeAnalytics("event_milestone_2"), ElementsAre(HasSubstr(R"("pickaxes_obtained":110)")));
}

TEST_F(LostTreasuresTest, PickaxesAreReportedWithWhatThereWasBefore) {
    BeginDig();
    told.Take();
    Do("grant currency_pickaxe 3");
    Do("grant currency_pickaxe 4");
    const auto lines = TakeAnalytics("pickaxes_income");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_THAT(lines[0], HasSubstr("pickaxes_income 3 0"));
    EXPECT_THAT(lines[1], HasSubstr("pickaxes_income 4 3"));
    EXPECT_THAT(
        lines[1],
        HasSubstr(R"("event_name":"lost_treasures_0","event_type":"lost_treasures","round_number":0,"day_number":1)"));
}

TEST_F(LostTreasuresTest, BetweenTwoDigsNoDayIsReported) {
    BeginDig();
    SkipTime(4 * day);
    tester->Run(1);
    for (int launch = 0; launch < 2; ++launch) {
        told.Take();
        Do("grant currency_pickaxe 3");
        EXPECT_THAT(TakeAnalytics("pickaxes_income"), ElementsAre(testing::Not(HasSubstr("day_number"))));
        Launch();
    }
}

// --- Its windows

TEST_F(LostTreasuresTest, TheWindowOpensWhereSomethingIsToBeDone) {
    BeginDig(1);
    Tap("LostTreasuresHudButton");
    EXPECT_EQ(TopWindow(), "LostTreasuresWelcomeWindow") << "until the player has started";
    told.Take();
    Tap("Start");
    EXPECT_THAT(TakeAnalytics("event_started"), testing::SizeIs(1));
    tester->Run(1);
    EXPECT_TRUE(tester->CanSee("TopReward/Select"));
    BeginStage();
    Tap("Stone1");
    tester->Run(4);

    Tap("Stone2");
    Tap("lost_treasures_offer_daily/Buy");
    EXPECT_EQ(Pickaxes(), 0) << "a tap that was meant for the next stone";
    tester->Run(0.4f);
    EXPECT_THAT(TakeAnalytics("event_screen_open"), testing::Contains(HasSubstr("LostTreasuresShopWindow")))
        << "without pickaxes the shop comes";
    EXPECT_FALSE(tester->CanSee("Board"));
    Tap("Tabs/Discovery");
    tester->Run(1);
    EXPECT_TRUE(tester->CanSee("Board"));
    EXPECT_EQ(OfDig("openStones"), 1);
}

TEST_F(LostTreasuresTest, TheTopRewardLeadsToAQuestionAndTheLastStoneToTheNextChoice) {
    TuneSmallStages();
    BeginDig(100);
    OpenWindow();
    BeginStage();
    for (auto* stone : {"Stone1", "Stone2"}) {
        Tap(stone);
        tester->Run(4);
    }
    Tap("Stone3");
    tester->Run(5);
    EXPECT_TRUE(tester->CanSee("TopReward/Select")) << "it was the last stone";
    EXPECT_EQ(OfDig("stage"), 1);
}

// After nine stones a new choice is free, and the last one hides the top reward.
TEST_F(LostTreasuresTest, WhoTapsOnAtTheResetReadsWhatItCosts) {
    BeginDig(200);
    while (Dig().RewardsData().back()) Do("skip_stage");
    Do("top_reward 0");
    for (int stone = 0; stone < 9; ++stone) Do(fmt::format("open_stone {}", stone));
    const auto stage = OfDig("stage");
    OpenWindow();
    Tap("Tabs/Discovery");
    tester->Run(1);
    const auto place =
        tester->Find("Excavation/Reset").StageBounds().Center() - Vec2{100, 0};  // "Choose" appears there
    for (Vec2 miss : {Vec2(), Vec2(), Vec2{0, 100}, Vec2(), Vec2()}) {           // the third tap lands above "Choose"
        tester->Tap(place + miss);
        tester->Run(0.6f);
    }
    EXPECT_EQ(OfDig("stage"), stage);
    EXPECT_TRUE(tester->CanSee("ResetHint"));
    tester->Run(1);
    tester->Tap(place);
    EXPECT_EQ(OfDig("stage"), stage + 1);
}

TEST_F(LostTreasuresTest, AfterPickingAnotherRewardTheNewChoiceNeedsNoPause) {
    BeginDig(200);
    Do("top_reward 0");
    Do("open_stone 0");
    const auto stage = OfDig("stage");
    OpenWindow();
    Tap("Tabs/Discovery");
    tester->Run(1);
    const auto place = tester->Find("Excavation/Reset").StageBounds().Center() - Vec2{100, 0};
    tester->Tap(place);
    tester->Run(0.4f);
    tester->Tap("TopReward/Reward[2]");
    tester->Run(0.2f);
    tester->Tap(place);
    EXPECT_EQ(OfDig("stage"), stage + 1);
}

TEST_F(LostTreasuresTest, ASlowSecondTapOnARewardOpensNoStone) {
    BeginDig(200);
    OpenWindow();
    BeginStage();
    for (auto* stone : {"Stone1", "Stone2"}) {
        Tap(stone);
        tester->Run(4);
    }
    Tap("SingleRewardWindow/ClickObject");
    tester->Run(2);
    const auto place = tester->Find("MainRewardWindow/Close").StageBounds().Center() + Vec2{0, 40};  // over a stone
    for (int tap = 0; tap < 2; ++tap) {
        tester->Tap(place);
        tester->Run(0.6f);
    }
    EXPECT_EQ(OfDig("openStones"), 2);
    tester->Run(0.5f);
    tester->Tap(place);
    EXPECT_EQ(OfDig("openStones"), 3);
}

TEST_F(LostTreasuresTest, WhoLeavesTheWindowIsOfferedTheNextPackOnceInARun) {
    BeginDig();
    auto leaveWindow = [this] {
        Get<RuntimeVariables>().areOffersMuted = false;
        OpenWindow();
        Tap("LostTreasuresWindow/Close");
        tester->Run(1);
    };
    auto shownPack = [this] { return Get<LostTreasuresInfo>().record->eventData.lastShowedOfferIndex; };
    leaveWindow();
    ASSERT_EQ(TopWindow(), "LostTreasuresOfferWindow");
    EXPECT_EQ(shownPack(), 1);
    Get<Navigator>().CloseAll();
    tester->Run(1);
    leaveWindow();
    EXPECT_EQ(TopWindow(), "");

    Launch();
    leaveWindow();
    EXPECT_EQ(TopWindow(), "LostTreasuresOfferWindow");
    EXPECT_EQ(shownPack(), 2);
}

}  // namespace
}  // namespace mapwright
