#include "features/goals/ui/GoalWindow.h"

#include "engine/base/Log.h"
#include "features/goals/ui/GoalFormatting.h"
#include "features/goals/ui/GoalGame.h"
#include "features/goals/ui/GoalList.h"
#include "features/guides/GuideManager.h"
#include "services/core/ids/GuideNames.h"
#include "shell/overlays/GoalWorldSpaceUI.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

const std::string openHexes = R"("type": "OpenNHexes", "targetValueN": 4)";
const std::string loadRocket = R"("type": "SendNResourcesToRocket", "targetValueN": 5, "resourceType": "wood")";

struct GoalWindowTest : GoalGame, testing::Test {
    void Open(int goalCount) {
        StartWith(std::vector(static_cast<std::size_t>(goalCount), openHexes));
        Tap("GoalsButton");
    }

    // The ids of the rows that show, each with its slot from the top.
    std::vector<std::string> Rows() {
        std::vector<std::string> rows;
        for (auto& row : Find("Goals/Content").Children()) {
            if (!row->Active()) continue;
            const float height = row->Size().y;
            rows.push_back(fmt::format("{} at {:.2g}", row->Get<GoalItemViewProvider>().Goal().Id(),
                                       (-row->place.position.y - height / 2) / (height + 20) + 1));
        }
        return rows;
    }

    void CountFinishedLevels() {
        finishing = Get<FinishLevelCommand>().LevelFinished.Connect([this] { ++finishedLevels; });
    }

    int finishedLevels = 0;
    Connection finishing;
};

TEST_F(GoalWindowTest, ClaimedRowLeavesTheOthersCloseUpAndTheSuccessorComesLast) {
    Open(5);
    const auto before = Crystals().Count();
    EXPECT_FALSE(Get<Anchors>().Find("goal_finish_button"));
    Goal(2).ForceComplete();
    Play(0.1f);
    const auto button = Get<Anchors>().Find("goal_finish_button");
    ASSERT_EQ(button.Get(), &Find("2 Goal Item/FinishButton"));

    const auto point = button->StageBounds().Center();
    game->tester.Tap(point);
    EXPECT_TRUE(Sees("2 Goal Item/CheckMark"));
    EXPECT_THAT(Rows(), ElementsAre("1 at 1", "2 at 2", "3 at 3"));
    EXPECT_FALSE(Get<Anchors>().Find("goal_finish_button"));
    game->tester.Tap(point);
    Play(1.5f);
    EXPECT_EQ(TopWindow(), "GoalWindow");
    EXPECT_THAT(Rows(), ElementsAre("1 at 1", "3 at 2", "4 at 3"));
    EXPECT_EQ(Crystals().Count(), before + rewardCrystals);
    EXPECT_EQ(TextOf("LevelProgress"), "1/5");
}

TEST_F(GoalWindowTest, RowsFindTheirPlacesWhateverInterruptsThem) {
    Open(9);
    Chain().FinishGoal(Goal(1));
    Play(0.45f);  // the others are sliding
    Chain().FinishGoal(Goal(3));
    Chain().FinishGoal(Goal(4));  // which has never shown
    Play(2);
    EXPECT_THAT(Rows(), ElementsAre("2 at 1", "5 at 2", "6 at 3"));

    Chain().FinishGoal(Goal(2));
    Play(0.1f);
    Tap("Close");
    Tap("GoalsButton");
    EXPECT_THAT(Rows(), ElementsAre("5 at 1", "6 at 2", "7 at 3"));

    Chain().DebugStartAllGoals();
    Play(1);
    EXPECT_THAT(Rows(), ElementsAre("5 at 1", "6 at 2", "7 at 3", "8 at 4", "9 at 5"));
}

TEST_F(GoalWindowTest, AListMayShowSuccessorsBeforeTheGapHasClosed) {
    Open(4);
    Scope scope;
    Find("Goals/Content").Get<GoalList>().Follow(Chain(), scope, {.newRows = GoalList::NewRows::ShowAtOnce});
    Chain().FinishGoal(Goal(1));
    EXPECT_THAT(Rows(), ElementsAre("1 at 1", "2 at 2", "3 at 3", "4 at 4"));
    Play(1.5f);
    EXPECT_THAT(Rows(), ElementsAre("2 at 1", "3 at 2", "4 at 3"));
}

TEST_F(GoalWindowTest, OneTapClaimsOneStage) {
    StartWith({openHexes});
    StageInfo stages{.targetValueN = {10, 20, 30}};
    for (Amount amount : {1, 2, 4}) stages.rewards.push_back({.amount = amount, .currency = "currency_crystals"});
    Chain().Restart({{.id = 1, .type = "EarnNCoins", .targetValueN = 30, .goalCustomInfo = stages}});
    Tap("GoalsButton");
    const auto before = Crystals().Count();
    for (int sale = 0; sale < 5; ++sale) {
        Get<WalletService>().Coin().Add(5);
        Play(0.1f);
    }
    Tap("FinishButton");
    EXPECT_EQ(Crystals().Count(), before + 1);
    EXPECT_EQ(TextOf("1 Goal Item/Description"), "Earn 20 coins");
    Tap("FinishButton");
    EXPECT_EQ(TextOf("1 Goal Item/Progress"), "25/30");
    EXPECT_EQ(TextOf("1 Goal Item/RewardAmount"), "4");
    EXPECT_FALSE(Sees("FinishButton"));
}

TEST_F(GoalWindowTest, TicketsFlyFromARowOnlyAfterTheirLesson) {
    const auto forTicket = openHexes + R"(, "reward": {"currency": "currency_skip_ticket", "amount": 1})";
    settings.globalResources = ResourcesSettings{
        {{.guid = Constants::UserResource::SKIP_TICKET, .icon = "Assets/Pictures/Resources/skipTicket.svg"}}};
    guides = OnlyGuides({SKIP_TICKET_GUIDE});
    StartWith({forTicket, forTicket});
    const auto fliesOnClaim = [&](int id) {
        Goal(id).ForceComplete();
        Tap("FinishButton", 0.3f);
        EXPECT_TRUE(Chain().IsFinished(id));
        return Sees("IconFlyResource");
    };
    Tap("GoalsButton");
    EXPECT_FALSE(fliesOnClaim(1));

    Get<GuideManager>().TrySkipGuide(SKIP_TICKET_GUIDE);
    Get<Navigator>().CloseAll();
    Play(1);
    Tap("GoalsButton");
    EXPECT_TRUE(fliesOnClaim(2));
}

TEST_F(GoalWindowTest, TheRocketLeadsToGoalsAndChestBeforeItLeaves) {
    const Log::Capture nextLevelHasNoMap;
    Place("Rocket", {1, 0});
    StartWith({openHexes, loadRocket});
    CountFinishedLevels();
    const auto goToRocket = [&] {
        Get<Navigator>().CloseAll();
        Play(0.6f);
        game->tester.Tap(game->PointOf(Hex{1, 0}));
        Play(0.6f);
    };
    goToRocket();
    EXPECT_EQ(TextOf("GoalProgressText"), "Goals done: 0 of 2");
    Tap("GoButton");
    ASSERT_EQ(TopWindow(), "GoalWindow");
    EXPECT_TRUE(Sees("NextLevelButtonLock"));
    EXPECT_FALSE(Find("Level/NextLevelButton").interactable);
    game->tester.Tap(Find("Level/NextLevelButton").StageBounds().Center());
    EXPECT_EQ(TextOf("HintPopup/Text"), "The rocket isn't ready yet");

    Chain().FinishGoal(Goal(1));
    Chain().FinishGoal(Goal(2));
    goToRocket();
    EXPECT_TRUE(Sees("NextLevelLabel"));
    Tap("GoButton");
    ASSERT_EQ(TopWindow(), "GoalWindow");
    EXPECT_EQ(TextOf("NextLevelText"), "Claim");
    EXPECT_TRUE(Sees("Shine"));

    const auto point = Find("Level/NextLevelButton").StageBounds().Center();
    game->tester.Tap(point);
    game->tester.Tap(point);
    EXPECT_TRUE(Get<GoalService>().IsChestOpened());
    EXPECT_EQ(TopWindow(), "ChestWindow");
    EXPECT_EQ(finishedLevels, 0);

    while (Get<Navigator>().IsAnyWindowOpened()) {
        Get<Navigator>().CloseAll();
        Play(0.6f);
    }
    goToRocket();
    Tap("GoButton");
    EXPECT_EQ(TextOf("Body"), "Coins stay here. Cards, stars and crystals come along.");
    Tap("Cancel");
    ASSERT_EQ(TopWindow(), "RocketWindow");
    Tap("GoButton");
    EXPECT_EQ(finishedLevels, 0);
    Tap("Ok");
    EXPECT_EQ(finishedLevels, 1);
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(GoalWindowTest, FinishedRocketGoalsOpenTheNextLevelWhileOthersRun) {
    Place("Rocket", {1, 0});
    StartWith({openHexes, loadRocket});
    CountFinishedLevels();
    EXPECT_FALSE(Sees("GoalsButton/Badge"));
    Chain().FinishGoal(Goal(2));
    Play(0.1f);
    EXPECT_TRUE(Sees("GoalsButton/Badge"));
    EXPECT_FALSE(Get<GoalBuilding>().IsWaitingForLine());
    EXPECT_TRUE(Get<GoalWorldSpaceUI>().IsGoalNotificatorVisible());
    Tap("GoalsBar");
    game->tester.Tap(Find("GoalChestButton").StageBounds().Center());
    EXPECT_FALSE(Get<GoalService>().IsChestOpened());
    EXPECT_FALSE(Sees("Level/Checkmark")) << "the chest isn't taken";
    Tap("Level/NextLevelButton");
    EXPECT_THAT(TextOf("Body"), testing::HasSubstr("the chest for all goals"));
    EXPECT_EQ(finishedLevels, 0);
    Tap("Ok");
    EXPECT_EQ(finishedLevels, 1);
}

TEST_F(GoalWindowTest, TheWayToTheNextLevelFirstClaimsWhatIsDone) {
    Place("Rocket", {1, 0});
    StartWith({openHexes, loadRocket, openHexes});
    Tap("GoalsBar");
    Chain().FinishGoal(Goal(2));
    EXPECT_EQ(TextOf("NextLevelText"), "Next island");
    Goal(1).ForceComplete();
    EXPECT_EQ(TextOf("NextLevelText"), "Claim");
    Tap("Level/NextLevelButton", 2);
    EXPECT_TRUE(Chain().IsFinished(1));
    EXPECT_EQ(TextOf("NextLevelText"), "Next island");
}

TEST_F(GoalWindowTest, TheBarFollowsTheFirstGoalAndTheMarkerAll) {
    StartWith({R"("type": "EarnNCoins", "targetValueN": 20000)", openHexes});
    const auto isBouncing = [&] {
        Play(0.65f);
        return Find("Strip").place.scale.x > 1.001f;
    };
    Get<WalletService>().Coin().Add(1500);
    EXPECT_FALSE(isBouncing());
    EXPECT_EQ(TextOf("GoalsBar/Progress"), "1500/" + ToKFormat(Amount{20000}));
    EXPECT_FALSE(Sees("GoalsButton/Badge"));
    Goal(2).ForceComplete();
    EXPECT_FALSE(isBouncing());
    EXPECT_TRUE(Sees("GoalsButton/Badge"));

    Chain().FinishGoal(Goal(1));
    EXPECT_TRUE(isBouncing());
    EXPECT_EQ(TextOf("GoalDescription"), "Open 4 hexes");
    EXPECT_EQ(TextOf("GoalsBar/Progress"), "Claim");

    Chain().FinishGoal(Goal(2));
    Play(0.1f);
    EXPECT_EQ(TextOf("GoalsBar/Progress"), "Next island");
    EXPECT_FALSE(Sees("GoalsBar/Reward"));
    EXPECT_FALSE(Sees("GoalsButton/Badge"));
}

TEST_F(GoalWindowTest, SkippingForCrystalsPaysOnceAndLeadsBackToTheMap) {
    Open(4);
    Crystals().Remove(Crystals().Count());
    Crystals().Add(49);
    Tap("2 Goal Item/SkipButton");
    Tap("GemSkipButton", 0.2f);
    EXPECT_TRUE(Sees("HintPopup"));
    EXPECT_EQ(Crystals().Count(), 49);

    Crystals().Add(51);
    Play(1);
    const auto point = Find("GemSkipButton").StageBounds().Center();
    game->tester.Tap(point);
    game->tester.Tap(point);
    EXPECT_EQ(Crystals().Count(), 50 + rewardCrystals);
    EXPECT_TRUE(Chain().IsFinished(2));
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(GoalWindowTest, ASkippedGoalsChestStaysOnTheScreen) {
    StartWith({openHexes + R"(, "reward": {"isChest": true})"});
    Tap("GoalsButton");
    Tap("1 Goal Item/BackgroundButton");
    Tap("AdsSkipButton");
    ads.OnRewardedStateClose.Raise(false);
    Play(0.5f);  // a tap right after an ad counts for nothing
    EXPECT_EQ(TopWindow(), "GoalSkipWindow");
    Tap("AdsSkipButton");
    ads.OnRewardedStateClose.Raise(true);
    Play(1);
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_goal_skip", "ad_rewarded_goal_skip"));
    EXPECT_EQ(TopWindow(), "ChestWindow");
    EXPECT_FALSE(Get<Navigator>().IsControllerActiveInHistory<GoalWindow>());
}

TEST_F(GoalWindowTest, AGoalThatCompletesDuringTheAdIsPaidOnceAndLeavesTheListOpen) {
    StartWith({R"("type": "EarnNCoins", "targetValueN": 100)", openHexes});
    const auto before = Crystals().Count();
    Tap("GoalsButton");
    Tap("1 Goal Item/SkipButton");
    Tap("AdsSkipButton");
    Get<WalletService>().Coin().Add(100);
    Play(0.5f);
    ads.OnRewardedStateClose.Raise(true);
    Play(1.5f);
    EXPECT_EQ(TopWindow(), "GoalWindow");
    EXPECT_THAT(Rows(), ElementsAre("2 at 1"));
    EXPECT_EQ(Crystals().Count(), before + rewardCrystals);

    Tap("SkipButton");
    Tap("AdsSkipButton");
    EXPECT_EQ(ads.shown.size(), 2);
}

TEST_F(GoalWindowTest, WithoutSkippingTheRowsOfferNone) {
    config.isGoalSkipEnabled = 0;
    Open(1);
    EXPECT_FALSE(Sees("SkipButton"));
    game->tester.Tap(Find("1 Goal Item/Description").StageBounds().Center());
    EXPECT_EQ(TopWindow(), "GoalWindow");
}

TEST(GoalFormattingTest, EveryKindHasWordsAndPictures) {
    RealGame game;
    auto& formatting = game.Get<GoalFormatting>();
    GoalInfo info{.targetValueN = 3, .targetValueM = 5};
    const auto goalOf = [&](std::string_view type) {
        auto own = info;
        own.type = type;
        auto& kind = *game.Get<GoalKinds>().Find(type);
        using enum GoalWords;
        const auto words = kind.look.words;
        if (words == Building || words == BuildingAndN || words == TwoBuildings) own.buildingNType = "sawmill";
        if (words == TwoBuildings) own.buildingMType = "mill";
        if (words == NAndResource) own.resourceType = "resource_bread";
        if (words == NAndItem) own.inventoryItemType = "item_saw";
        return std::make_shared<GoalItem>(kind, own);
    };
    for (auto& kind : game.Get<GoalKinds>().rows) {
        SCOPED_TRACE(kind.id);
        const auto goal = goalOf(kind.id);
        EXPECT_THAT(formatting.FormatDescription(*goal), testing::MatchesRegex("[A-Z][^{}_]+[^ :]"));
        EXPECT_TRUE(game.Get<Files>().TryRead(formatting.GetIconForGoal(*goal)));
    }

    const auto connect = goalOf("ConnectBuildings"), rocket = goalOf("SendNResourcesToRocket");
    EXPECT_EQ(formatting.FormatDescription(*connect), "Connect Sawmill to Mill");
    EXPECT_THAT(formatting.GetAdditiveIconForGoal(*connect), testing::EndsWith("/mill.svg"));
    EXPECT_EQ(formatting.FormatDescription(*rocket), "Load the rocket: Bread x3");
    EXPECT_THAT(formatting.GetAdditiveIconForGoal(*rocket), testing::EndsWith("/rocket.svg"));
    EXPECT_EQ(formatting.FormatDescription(*goalOf("LevelUpBuilding")), "Upgrade Sawmill to level 3");
    EXPECT_EQ(formatting.FormatDescription(*goalOf("UpgradeAllBuildingsInNSectorToMLevel")),
              "Upgrade all of Region 3 to level 5");
}

}  // namespace
}  // namespace mapwright
