#include "BuiltInConfig.h"
#include "LeaderboardGame.h"
#include "Replaced.h"
#include "engine/base/Random.h"
#include "engine/data/AuthoredFile.h"
#include "engine/data/TemporaryFolder.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/events/leaderboard/UserProfileService.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "shell/ui/FreeScreen.h"
#include "world/economy/GpmService.h"
#include "world/economy/OfferSignals.h"

namespace mapwright {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

LeaderboardConfigSettings Shipped() { return ReadJson<LeaderboardConfigSettings>(BuiltInConfig().leaderboardJson); }

// --- The document

TEST(LeaderboardConfigTest, TheEntriesAreUsedInOrderAndThenTheLastOnesAgain) {
    auto document = Shipped();
    ASSERT_TRUE(document.IsUsable());
    std::vector<int> indices{-1};
    for (int leaderboard = 0; leaderboard < 7; ++leaderboard)
        indices.push_back(document.CycleSettingIndex(indices.back() + 1));
    EXPECT_THAT(indices, ElementsAre(-1, 0, 1, 2, 1, 2, 1, 2));
    document.cycleStartNumber = 1;
    EXPECT_EQ(document.CycleSettingIndex(3), 0);
    EXPECT_EQ(&document.Parse(-1), &document.settings.front());
    EXPECT_EQ(&document.Parse(7), &document.settings.back());

    auto& first = document.Parse(0);
    EXPECT_TRUE(first.areCoefficientsUpdatedOnMilestone);
    EXPECT_EQ(first.GetRewardForRankOrDefault(2).back(),
              (RewardData{IdToGuidConverter::GetGuid("advisor_random_epic"), 3}));
    EXPECT_EQ(first.GetRewardForRankOrDefault(100).size(), 1u);
    EXPECT_THAT(first.GetRewardForRankOrDefault(101), IsEmpty());
}

TEST(LeaderboardConfigTest, WhatCantBePlayedIsOfNoUse) {
    const auto text = BuiltInConfig().leaderboardJson;
    for (auto [old, with] : {std::pair{R"("hard": 33)", R"("harder": 33)"},
                             {R"("hard": 33)", R"("hard": 3300000)"},
                             {R"("easy": 33, "medium": 33, "hard": 33)", ""},
                             {R"("settings")", R"("setings")"}}) {
        EXPECT_FALSE(ReadJson<LeaderboardConfigSettings>(Replaced(text, old, with)).IsUsable()) << with;
    }
}

TEST(LeaderboardSettingsTest, NoFaceOrNameComesAgainBeforeAllHaveBeenOut) {
    auto looks = ReadAuthoredFile<LeaderboardSettings>(Files(), "Assets/Settings/Leaderboard.json", "Test");
    for (int round = 0; round < 2; ++round) {
        std::set<std::string> seen;
        for (std::size_t index = 0; index < looks.AllAvatars().size(); ++index)
            seen.insert(looks.GetAvatar(looks.GetRandomUniqueAvatarId()));
        EXPECT_EQ(seen.size(), looks.AllAvatars().size());
    }
    std::set<std::string> names;
    for (int member = 1; member < 100; ++member) names.insert(looks.GetRandomName());
    EXPECT_EQ(names.size(), 99u);
    EXPECT_EQ(looks.GetAvatar(-5), looks.AllAvatars().front());
    EXPECT_EQ(looks.GetAvatar(500), looks.AllAvatars().back());
}

TEST(UserProfileTest, ItStartsWithANameAndTheDefaultFaceAndKeepsWhatThePlayerChose) {
    TemporaryFolder folder;
    const Files files(folder.Path(), folder.Path());
    Preferences preferences(files);
    const auto settings = ReadJson<LeaderboardSettings>(R"({"defaultPlayerAvatarIndex": 7})");
    const auto profile = [&] { return UserProfileService(preferences, settings); };
    EXPECT_EQ(profile().Name(), "Player");
    EXPECT_EQ(profile().AvatarId(), 7);
    profile().SetProfileName("Ada");
    profile().SetProfileAvatarId(4);
    EXPECT_EQ(profile().Name(), "Ada");
    EXPECT_EQ(profile().AvatarId(), 4);
    preferences.SetText("UserProfile", "{broken");
    EXPECT_EQ(profile().Name(), "Player");
}

// --- Growth

struct FixedIncome final : IGpmService {
    std::uint64_t Gpm() const override { return 1000; }
    std::uint64_t GlobalGpm() const override { return 10; }
};

struct KnownAbsence final : IOfflineTimeDataProvider {
    std::int64_t& OfflineStartTime() override { return start; }
    std::int64_t start = 0;
};

class LeaderboardGrowthTest : public testing::Test {
protected:
    static constexpr std::int64_t begin = 1'767'571'200, day = secondsPerDay;

    LeaderboardGrowthTest() {
        Random::Seed(7);
        config.settings.front().enemyConfig["easy"].minimalCoefficientValue = 0.25f;
        board.Construct(config.settings.front());
        board.Reset();
        members.nextPointUpdateTime = begin;
        members.nextMilestoneEndTime = begin + day;
        time.OverrideApplicationTime(begin);
    }
    // Updates the leaderboard, and expects each contestant to have earned `income` times their coefficient.
    void ExpectEarned(std::int64_t now, Amount income) {
        const auto before = members.members;
        updater.OnActivePhaseIntervalPassed(now);
        for (std::size_t at = 0; at < before.size(); ++at) {
            const auto& member = members.members[at];
            const auto earned = member.TotalCollectedCoins() - before[at].TotalCollectedCoins();
            const float share = member.difficultyType.empty() ? 0 : board.EffectiveCoefficient(before[at]);
            EXPECT_EQ(earned, static_cast<Amount>(share * static_cast<float>(income))) << member.difficultyType;
        }
    }
    auto CoinsShown() {
        Amount sum = 0;
        for (auto& member : members.members) sum += member.collectedCoins;
        return sum;
    }

    LeaderboardConfigSettings config = Shipped();
    LeaderboardSettings looks =
        ReadAuthoredFile<LeaderboardSettings>(Files(), "Assets/Settings/Leaderboard.json", "Test");
    LeaderboardData data;
    LeaderBoardMemberData members;
    Leaderboard board{members, looks};
    FixedIncome income;
    KnownAbsence absence;
    TimeService time{[] { return 0.0; }};
    OfflineInfoService offline{absence, time};
    MainLeaderboardUpdater updater{board, data, members, income, offline, nullptr};
};

TEST_F(LeaderboardGrowthTest, ANewOneHasAHundredMembersWithoutPointsAndThePlayerLast) {
    ASSERT_EQ(board.Count(), 100);
    EXPECT_EQ(board.GetMyRank(), 100);
    std::set<std::string> ids;
    for (auto& enemy : members.GetBotsData()) {
        ids.insert(enemy.id);
        EXPECT_EQ(enemy.id.find_first_not_of("0123456789abcdef"), std::string::npos);
        EXPECT_EQ(enemy.id.size(), 5u);
        EXPECT_FALSE(enemy.name.empty());
        EXPECT_GE(enemy.collectedCoinsCache, 0);
        EXPECT_EQ(enemy.Points(), 0);
    }
    EXPECT_EQ(ids.size(), 99u);
}

TEST_F(LeaderboardGrowthTest, ContestantsEarnTheirPartOfEveryWholeMinute) {
    ExpectEarned(begin + 59, 0);
    EXPECT_EQ(CoinsShown(), 0);
    ExpectEarned(begin + 60, 1000);
    EXPECT_EQ(members.nextPointUpdateTime, begin + 60);
    EXPECT_GT(CoinsShown(), 0);
    ExpectEarned(begin + 60 + 25 * 60 + 10, 25'000);
    EXPECT_EQ(members.nextPointUpdateTime, begin + 26 * 60);
    EXPECT_EQ(data.totalActiveTime, 3);

    ExpectEarned(begin - 600, 0);  // the clock was set back
    EXPECT_EQ(members.nextPointUpdateTime, begin - 600);
}

TEST_F(LeaderboardGrowthTest, HelpNeverBringsThemBelowTheirLeast) {
    board.SetDifficultyDecrease(0.5f);
    auto& strong = members.members[80];
    EXPECT_FLOAT_EQ(board.EffectiveCoefficient(strong), strong.personalCoefficient / 2);
    board.SetDifficultyDecrease(2);
    EXPECT_EQ(board.EffectiveCoefficient(members.members.front()), 0.25f);
    EXPECT_EQ(board.EffectiveCoefficient(strong), 0);
    ExpectEarned(begin + 60, 1000);
}

TEST_F(LeaderboardGrowthTest, AfterALongAbsenceTheySpareThePlayer) {
    for (auto [seconds, gpm] : {std::pair{3599, 10}, {3600, 3000}}) {
        board.Reset();
        const auto before = members.members[90];
        members.nextPointUpdateTime = begin - seconds;
        absence.start = begin - seconds;
        updater.UpdateOffline(begin);
        const auto income = static_cast<float>(seconds / 60 * gpm);
        EXPECT_EQ(members.members[90].TotalCollectedCoins() - before.TotalCollectedCoins(),
                  static_cast<Amount>(before.personalCoefficient * income));
    }
}

TEST_F(LeaderboardGrowthTest, EachDayThatEndsSettlesLevelsAndShowsAllReserves) {
    updater.UpdateEnemyLevels(begin + day / 2);
    auto& enemy = members.members[90];
    EXPECT_EQ(enemy.runtimeCompletedLevels, static_cast<int>(1 + (enemy.nextCompletedLevelTarget - 1) / 2));
    const float target = enemy.nextCompletedLevelTarget;
    data.dailyCoins = 5;
    updater.OnActivePhaseIntervalPassed(begin + day);
    EXPECT_EQ(enemy.completedLevels, target);
    EXPECT_EQ(data.currentDay, 1);
    EXPECT_EQ(data.dailyCoins, 0);
    EXPECT_EQ(data.dailyActiveTime, 0);
    EXPECT_EQ(data.totalActiveTime, 1);

    auto steady = config.settings.front();
    steady.areCoefficientsUpdatedOnMilestone = false;
    board.Construct(steady);
    const float coefficient = enemy.personalCoefficient;
    updater.UpdateOffline(begin + 3 * day);
    EXPECT_EQ(data.currentDay, 3);
    EXPECT_EQ(members.nextMilestoneEndTime, begin + 4 * day);
    EXPECT_EQ(enemy.personalCoefficient, coefficient);
    for (auto& member : members.members) EXPECT_EQ(member.collectedCoinsCache, 0);
    for (int rank = 2; rank <= board.Count(); ++rank)
        EXPECT_GE(board.GetMemberByRank(rank - 1).Points(), board.GetMemberByRank(rank).Points());
}

// --- In the game

auto Says(std::string_view words) { return testing::Field(&LogLine::text, HasSubstr(words)); }

class LeaderboardTest : public LeaderboardGame {};

TEST_F(LeaderboardTest, WhatThePlayerEarnsCountsAlsoAfterAKillAndWhatTheySpendStays) {
    Begin();
    EXPECT_THAT(TakeAnalytics("event_is"),
                ElementsAre(StartsWith(R"(event_is_available 0 0 {"event_name":"leaderboard_1","difficulty":0} {)")));
    Earn(500);
    EXPECT_TRUE(Get<WalletService>().TryWithdraw({Constants::UserResource::COIN, 500}, "test"));
    EXPECT_EQ(Of("points"), Json(500));
    EXPECT_EQ(Board().Data().dailyCoins, 500);
    Get<SaveService>().Commit();
    Kill();
    Launch();
    EXPECT_EQ(Of("points"), Json(500));
    EXPECT_THAT(TakeAnalytics("event_is"), IsEmpty());

    Get<FinishLevelCommand>().LevelFinished.Raise();
    EXPECT_EQ(Board().Board().GetMyMember().completedLevels, 2);
    EXPECT_EQ(Of("points"), Json(500)) << "the level counts once the next one has begun";
    ComeBackAfter(60);
    EXPECT_EQ(Of("points"), Json(1000));
}

TEST_F(LeaderboardTest, AdsAndPurchasesMakeItEasier) {
    Begin();
    const auto strong = [&] {
        return Board().Board().EffectiveCoefficient(Strongest()) / Strongest().personalCoefficient;
    };
    EXPECT_FLOAT_EQ(strong(), 1);
    auto& signals = Get<Signals>();
    signals.Get<RewardedAdShowSignal>().Raise({false});
    signals.Get<RewardedAdShowSignal>().Raise({true});
    EXPECT_FLOAT_EQ(strong(), 0.995f);
    signals.Get<OfferPurchaseSuccessSignal>().Raise({"spring"});
    EXPECT_FLOAT_EQ(strong(), 0.945f);
    ComeBackAfter(60);
    EXPECT_FLOAT_EQ(strong(), 0.945f);
}

TEST_F(LeaderboardTest, TheEndIsToldOnceAndItsRewardPaidOnce) {
    Begin();
    Earn(1'000'000'000'000);
    tester->Run(1.1f);
    EXPECT_EQ(Of("rank"), Json(1));
    told.Take();
    ComeBackAfter(5 * day);
    const auto told = TakeAnalytics("event_");
    ASSERT_GT(told.size(), 4u);
    EXPECT_THAT(told[4], StartsWith("event_screen_open"));
    EXPECT_THAT(
        told[0],
        StartsWith(
            R"(event_milestone 0 0 {"event_name":"leaderboard_1","milestone_name":"day_1","place":1,"lvl_count":0,"score":1000000000000,"active_time":)"));
    EXPECT_THAT(
        told[2],
        HasSubstr(R"("milestone_name":"day_3","place":1,"lvl_count":0,"score":0,"active_time":0,"difficulty":0)"));
    EXPECT_THAT(
        told[3],
        AllOf(StartsWith(
            R"(event_result 0 0 {"event_name":"leaderboard_1","place":1,"lvl_count":1,"score":1000000000000,)")));
    ASSERT_EQ(TopWindow(), "LeaderboardRewardWindow");

    const auto crystals = Owned("currency_crystals");
    tester->Tap("Claim");
    EXPECT_THROW(tester->Tap("LeaderboardRewardWindow/Claim"), Commands::Error);
    EXPECT_EQ(Owned("currency_crystals"), crystals + 250);
    Board().ClaimReward({});
    EXPECT_EQ(Owned("currency_crystals"), crystals + 250);
    Kill();
    Launch();
    EXPECT_EQ(Owned("currency_crystals"), crystals + 250);
    EXPECT_EQ(Of("reward"), Json(0));
}

TEST_F(LeaderboardTest, TheEndIsToldOnceAHintHasLedThePlayerToItsWindow) {
    Begin();
    Tap("Close");
    Earn(1'000'000'000'000);
    bool isLed = true;
    Get<FreeScreen>().isPlayerLed = [&] { return isLed; };
    SkipTime(4 * day);
    tester->Run(2);
    EXPECT_EQ(TopWindow(), "");
    isLed = false;
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "LeaderboardRewardWindow");
}

TEST_F(LeaderboardTest, AResultThatNobodyClaimedIsPaidWhenTheNextOneComes) {
    Begin();
    Earn(1'000'000'000'000);
    ComeBackAfter(4 * day);
    EXPECT_EQ(Of("reward"), Json(1));
    const auto crystals = Owned("currency_crystals");
    for (int days = 0; days < 12 && Of("number") == Json(1); ++days) ComeBackAfter(day);
    ASSERT_EQ(Of("number"), Json(2));
    EXPECT_EQ(Of("reward"), Json(1));
    EXPECT_EQ(Board().Data().rewardData->id, 1);
    EXPECT_EQ(Owned("currency_crystals"), crystals);
    ComeBackAfter(4 * day);
    EXPECT_GT(Board().Data().rewardData->rank, 50);
    EXPECT_EQ(Owned("currency_crystals"), crystals + 250);
}

TEST_F(LeaderboardTest, ADocumentOrARecordOfNoUseCostsTheSceneNothing) {
    config.leaderboardJson = R"({"cycleStartNumber": 2})";
    Log::Capture log;
    Begin();
    EXPECT_THAT(log.Take(), testing::Each(testing::AnyOf(Says("leaderboardJson"), Says("[LevelUpgrades]"))));
    EXPECT_EQ(Of("members"), Json(100));
    auto settings = *Json::Parse(R"({"settings": [{"enemyGroup": {"easy": 1}, "enemyConfig": {"easy": {}}}]})");
    EXPECT_FALSE(FromJson<LeaderboardConfigSettings>(settings)->IsUsable()) << "without rewards";
    const auto withRewards = [&](std::string_view places) {
        settings.Find("settings")->ChangeItems().front().Set("rewards", *Json::Parse(places));
        auto tuned = *FromJson<LeaderboardConfigSettings>(settings);
        tuned.Sift(Sieve(settings, [] { return "leaderboardJson"; }));
        return tuned;
    };
    EXPECT_FALSE(withRewards(R"([[{"id": "currency_kristals", "amount": 9}]])").IsUsable());
    const auto tuned =
        withRewards(R"([[{"id": "currency_kristals", "amount": 9}], [], [{"id": "currency_crystals", "amount": 1}]])");
    EXPECT_TRUE(tuned.IsUsable());
    EXPECT_EQ(tuned.Parse(0).GetRewardForRankOrDefault(1).size(), 1u) << "what the next place pays";
    EXPECT_TRUE(tuned.Parse(0).GetRewardForRankOrDefault(2).empty()) << "it never had any";

    // A period that has lost its members continues with new ones. One whose schedule can't be right keeps its members.
    Kill({{"leaderBoardMembersData", R"({"members":[]})"}});
    Launch();
    EXPECT_EQ(Of("members"), Json(100));
    Kill({{"leaderBoardMembersData", R"({"members":[{"id":"0abcd","collectedCoins":5}],"nextMilestoneEndTime":1})"}});
    Launch();
    EXPECT_EQ(Of("members"), Json(2));
    EXPECT_EQ(Of("rank"), Json(2));
    EXPECT_LE(Board().Data().currentDay, 1);

    std::ofstream(content.Path() / "Settings" / "Leaderboard.json") << R"({"avatars": [], "names": []})";
    Launch();
    EXPECT_THAT(log.Take(), testing::Contains(Says("The event Leaderboard is unavailable")));
    EXPECT_FALSE(tester->CanSee("LeaderboardHudButton"));
}

}  // namespace
}  // namespace mapwright
