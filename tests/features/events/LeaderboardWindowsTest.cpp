#include "LeaderboardGame.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"
#include "features/events/leaderboard/UserProfileService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class LeaderboardWindowsTest : public LeaderboardGame {
protected:
    void OpenTable() {
        Begin();
        Tap("Go");
        ASSERT_EQ(TopWindow(), "ActiveLeaderboardWindow");
    }
    void OpenProfile() {
        OpenTable();
        Tap("Edit");
        ASSERT_EQ(TopWindow(), "UserProfileWindow");
    }
    void WriteName(std::string_view name) {
        Tap("EditName");
        auto& field = tester->Find("UserName").Get<InputField>();
        while (!field.Written().empty()) tester->Press("Backspace");
        tester->Type(name);
        tester->Run(0.1f);
    }
};

TEST_F(LeaderboardWindowsTest, TheButtonLeadsToTheWelcomeUntilThePlayerHasJoined) {
    Begin();
    EXPECT_EQ(TextOf("Cup"), "Place\n100");
    EXPECT_TRUE(Sees("TopReward[3]"));
    EXPECT_TRUE(Sees("RegularReward[2]"));
    Tap("IdleLeaderboardWindow/Close");
    tester->Run(1);
    EXPECT_EQ(TextOf("LeaderboardHudButton/Rank"), "Place\n100");
    told.Take();
    Tap("LeaderboardHudButton");
    Tap("Go");
    EXPECT_EQ(State("windows"), Json::Array({"ActiveLeaderboardWindow"}));
    EXPECT_THAT(
        TakeAnalytics("event_"),
        ElementsAre(R"(event_screen_open 0 0 {"event_name":"leaderboard_1","difficulty":0} IdleLeaderboardWindow)",
                    StartsWith(R"(event_started 0 0 {"event_name":"leaderboard_1","difficulty":0} {)"),
                    R"(event_screen_open 0 0 {"event_name":"leaderboard_1","difficulty":0} ActiveLeaderboardWindow)"));
    Kill();
    Launch();
    Get<Navigator>().CloseAll();
    tester->Run(1);
    Tap("LeaderboardHudButton");
    EXPECT_EQ(TopWindow(), "ActiveLeaderboardWindow");
    EXPECT_EQ(TakeAnalytics("event_started").size(), 0u);
}

TEST_F(LeaderboardWindowsTest, TheTableShowsWhoIsWhereAndKeepsThePlayerInSight) {
    OpenTable();
    EXPECT_EQ(TextOf("Player/Rank"), "100");
    EXPECT_EQ(TextOf("Contestant[0]/Rank"), "1");
    EXPECT_FALSE(Sees("Contestant[40]/Name"));
    EXPECT_EQ(TextOf("ActiveLeaderboardWindow/Timer/Time"), "2d 13h 59m");
    Earn(1'000'000'000'000);
    tester->Run(0.1f);
    EXPECT_EQ(TextOf("Player/Rank"), "1");
    EXPECT_EQ(TextOf("Contestant[0]/Name"), "Player");
    EXPECT_EQ(TextOf("Contestant[0]/Points"), "1T");
    for (auto* medal : {"Contestant[0]/Gold", "Contestant[1]/Silver", "Contestant[2]/Bronze"})
        EXPECT_TRUE(Sees(medal)) << medal;

    EXPECT_FALSE(Sees("Player/InfoBubble"));
    Tap("Player/Points");
    EXPECT_TRUE(Sees("Player/InfoBubble"));
    EXPECT_EQ(TextOf("Player/InfoBubble/Levels"), "Islands: 1\n<size=60%>multiplier");
    Tap("Contestant[1]/Points");
    EXPECT_FALSE(Sees("Player/InfoBubble"));
    EXPECT_TRUE(Sees("Contestant[1]/InfoBubble"));
    tester->ScrollTo("Contestant[99]");
    EXPECT_EQ(TextOf("Contestant[99]/Rank"), "100");

    Tap("ActiveLeaderboardWindow/Info");
    EXPECT_EQ(TopWindow(), "LeaderboardInfoWindow");
    Tap("Backdrop");
    EXPECT_EQ(TopWindow(), "LeaderboardInfoWindow") << "the first tap only ends the show";
    EXPECT_EQ(TextOf("LevelSix"), "Islands: 6");
    Tap("Continue");
    EXPECT_EQ(TopWindow(), "ActiveLeaderboardWindow");
}

TEST_F(LeaderboardWindowsTest, TheEndClosesTheTableAndShowsTheResultWithItsStandings) {
    OpenTable();
    Earn(12'345);
    SkipTime(3 * day);
    tester->Run(2);
    ASSERT_EQ(State("windows"), Json::Array({"LeaderboardRewardWindow"}));
    const auto rank = TextOf("Showcase/Rank");
    EXPECT_EQ(TextOf("Score"), "12.3K");
    EXPECT_THAT(TextOf("Next"), StartsWith("Next one in "));
    Tap("CupRank");
    ASSERT_EQ(TopWindow(), "ActiveLeaderboardWindow");
    EXPECT_EQ(TextOf("Player/Rank"), rank);
    EXPECT_FALSE(Sees("ActiveLeaderboardWindow/Timer"));
    Tap("ActiveLeaderboardWindow/Close");
    Tap("Claim");
    EXPECT_EQ(TopWindow(), "");
    EXPECT_FALSE(Sees("LeaderboardHudButton"));
}

TEST_F(LeaderboardWindowsTest, TheNextRunClosesTheLastStandings) {
    OpenTable();
    SkipTime(3 * day);
    tester->Run(2);
    Tap("CupRank");
    Tap("ActiveLeaderboardWindow/Info");
    for (int days = 0; days < 15 && Of("number") == Json(1); ++days) {
        SkipTime(day);
        tester->Run(1);
    }
    ASSERT_EQ(Of("number"), Json(2));
    EXPECT_EQ(State("windows"), Json::Array({"LeaderboardInfoWindow", "LeaderboardRewardWindow"}));
}

// The place that the window showed is paid when the next leaderboard ends.
TEST_F(LeaderboardWindowsTest, ALeftOpenResultGivesWayToTheNextOne) {
    OpenTable();
    Earn(1'000'000'000'000);
    SkipTime(3 * day);
    tester->Run(2);
    ASSERT_EQ(TopWindow(), "LeaderboardRewardWindow");
    EXPECT_EQ(TextOf("Showcase/Rank"), "1");
    for (int days = 0; days < 15 && Of("reward") == Json(1); ++days) {
        SkipTime(day);
        tester->Run(1);
    }
    for (int closed = 0; closed < 5 && TopWindow() != "LeaderboardRewardWindow"; ++closed) {
        Get<Navigator>().Back();
        tester->Run(1);
    }
    ASSERT_EQ(TopWindow(), "LeaderboardRewardWindow");
    EXPECT_NE(Of("reward"), Json(1));
    EXPECT_EQ(Json(std::stoi(TextOf("Showcase/Rank"))), Of("reward"));
}

TEST_F(LeaderboardWindowsTest, ANameCountsOnceItWillDo) {
    OpenProfile();
    WriteName("Al");
    Tap("UserProfileWindow/Close");
    EXPECT_EQ(TopWindow(), "UserProfileWindow");
    EXPECT_TRUE(Sees("InvalidName"));
    Tap("UserProfileWindow/Close");
    EXPECT_EQ(TopWindow(), "ActiveLeaderboardWindow");
    EXPECT_EQ(TextOf("Player/Name"), "Player");

    Tap("Edit");
    WriteName("Ada <size=900>");
    EXPECT_FALSE(Sees("InvalidName"));
    tester->Type("x");
    EXPECT_TRUE(Sees("InvalidName"));
    Tap("UserProfileWindow/Close");
    EXPECT_EQ(TopWindow(), "ActiveLeaderboardWindow");
    EXPECT_EQ(Get<UserProfileService>().Name(), "Ada <size=900>");
    auto& name = *tester->Find("Player/Name").FindBelow<Text>();
    EXPECT_FALSE(name.style.hasTags);

    for (auto [written, isValid] : {std::pair{"Єва", true}, {"\U0001F600a", false}, {"a\u0378b", false}}) {
        Tap("Edit");
        WriteName(written);
        tester->Press("Return");
        EXPECT_EQ(Get<UserProfileService>().Name() == written, isValid) << written;
        Tap("UserProfileWindow/Close");
        EXPECT_EQ(TopWindow(), "ActiveLeaderboardWindow") << "an unfit name was told of already";
    }
}

TEST_F(LeaderboardWindowsTest, AnAvatarCountsAtOnce) {
    OpenProfile();
    EXPECT_TRUE(Sees("Variant[0]/Used"));
    Tap("Variant[3]");
    EXPECT_FALSE(Sees("Variant[0]/Used"));
    EXPECT_TRUE(Sees("Variant[3]/Used"));
    Kill();
    Launch();
    EXPECT_EQ(Get<UserProfileService>().AvatarId(), 3);
}

}  // namespace
}  // namespace mapwright
