#include "EventGame.h"
#include "features/capture/event/CaptureTerritoriesEvent.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/pass/CtForgottenRewards.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/events/battle_pass/BattlePassEvent.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/lost_treasures/LostTreasuresEvent.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"

namespace mapwright {
namespace {

// All timed events at once, in the middle of their runs.
class WrongClockTest : public EventGame {
protected:
    WrongClockTest() {
        config.gameEventJson = R"({"settings": {
            "BP": {"delay": 86400, "duration": 604800, "startSector": 1},
            "CT": {"delay": 86400, "duration": 259200, "startSector": 1},
            "Leaderboard": {"delay": 86400, "duration": 259200, "startSector": 1},
            "LostTreasures": {"delay": 86400, "duration": 259200, "startSector": 1},
            "SecretsOfTheSea": {"delay": 86400, "duration": 259200, "startSector": 1}}})";
    }

    void PlayAll() {
        Launch();
        Do("grant currency_crystals 5000 currency_pickaxe 60 ct_currency_stars 9 ct_currency_coins 1500");
        Do("pass_progress 60");
        Buy(BattlePassConstants::OfferIds::SILVER_LANE);
        Do("pass_claim 0 0");
        Do("top_reward 0");
        Do("open_stone 3");
        Do("complete_missions 1 4");
        Do("claim_missions 1 2");
        Do("complete_weekly_quest 1");
        Do("grant currency_coins 50000");
        tester->Run(1);
    }
    // Claims all forgotten rewards, as a player does when their windows open.
    void TakeAllThatWasForgotten() {
        const auto hidden = Get<RewardService>().HideWindows();
        Get<ActiveBattlePassState>().ClaimForgottenRewards({});
        Get<LeaderboardEvent>().ClaimReward({});
        Get<SecretsOfTheSeaEvent>().ClaimForgottenRewards({100});
        Get<LostTreasuresInfo>().record->forgottenRewardsData = {};
        auto& territories = Get<CaptureTerritoriesEvent>();
        CtForgottenRewards(territories.DataLayer(), territories.Leaderboard(), Get<RewardService>()).Claim();
        tester->Run(1);
    }
    std::map<std::string, std::string> Standing() {
        std::map<std::string, std::string> all;
        const auto events = State("events");
        for (auto& [id, event] : events.GetMembers()) all[id] = event.Write();
        const auto note = [&](std::string_view part, std::initializer_list<std::string_view> keys) {
            const auto state = State(part);
            for (auto key : keys) all[fmt::format("{}.{}", part, key)] = state[key].Write();
        };
        note("pass", {"number", "progress", "silver", "gold"});
        note("leaderboard", {"number", "rank", "points", "day"});
        note("treasures", {"pass", "stage", "openStones", "topReward"});
        note("secrets", {"number"});
        note("capture", {"level", "progress", "stage"});
        for (auto& quest : Get<DailyRewardsFeature>().weeklyQuestsManager.Quests().CurrentGoals())
            if (quest->Info().type != GoalStrategy::EARN_N_COIN)  // an absence pays coins
                all[quest->Info().type] = fmt::to_string(quest->Progress());
        for (auto currency : {"currency_pickaxe", "ct_currency_stars"}) all[currency] = fmt::to_string(Owned(currency));
        return all;
    }
};

TEST_F(WrongClockTest, DaysAheadForOneStartEndNothingForGood) {
    PlayAll();
    const auto before = Standing();
    for (auto days : {3, 10, 60, 400}) {
        ComeBackAfter(days * day);
        EXPECT_EQ(State("events")["Leaderboard"]["state"], Json("waiting"));
        TakeAllThatWasForgotten();
        const auto crystals = Crystals();
        if (days == 10) Kill();
        ComeBackAfter(60 - days * day);
        EXPECT_EQ(Standing(), before) << days;
        TakeAllThatWasForgotten();
        EXPECT_EQ(Crystals(), crystals) << "nothing is paid twice";
    }
    const auto crystals = Crystals();
    ComeBackAfter(8 * day);
    TakeAllThatWasForgotten();
    EXPECT_EQ(Crystals(), crystals) << "nor by the true end";
}

TEST_F(WrongClockTest, TheQuestsOfTheWeekStayInTheDaysAfterOneStartAhead) {
    PlayAll();
    ComeBackAfter(4 * day);
    const auto quests = [this] {
        std::vector<std::string> all;
        for (auto& quest : Get<DailyRewardsFeature>().weeklyQuestsManager.Quests().CurrentGoals())
            all.push_back(quest->Info().type + (quest->IsCompleted() ? " done" : ""));
        return all;
    };
    const auto before = quests();
    ASSERT_TRUE(std::ranges::any_of(before, [](auto& quest) { return quest.ends_with(" done"); }));
    ComeBackAfter(3 * day);
    ASSERT_NE(quests(), before);
    ComeBackAfter(-3 * day);
    for (int later = 0; later < 3; ++later) {
        EXPECT_EQ(quests(), before) << later;
        ComeBackAfter(day);
    }
    EXPECT_NE(quests(), before);
}

TEST_F(WrongClockTest, APassThatBeginsMeanwhileGoesOnInItsTimeAndLeavesWhatWasBoughtForBoth) {
    PlayAll();
    ComeBackAfter(10 * day);
    SkipTime(day);
    tester->Run(1);
    ASSERT_EQ(State("pass")["number"], Json(2));
    Buy(BattlePassConstants::OfferIds::GOLD_LANE);
    Do("pass_progress 7");
    ComeBackAfter(-10 * day);
    const auto pass = State("pass");
    EXPECT_EQ(pass["number"], Json(1));
    EXPECT_EQ(pass["progress"], Json(60));
    EXPECT_EQ(pass["silver"], Json(true));
    EXPECT_EQ(pass["gold"], Json(true));

    ComeBackAfter(7 * day);
    SkipTime(day);
    tester->Run(1);
    const auto next = State("pass");
    EXPECT_EQ(next["number"], Json(2));
    EXPECT_EQ(next["progress"], Json(7));
    EXPECT_EQ(next["silver"], Json(false));
    EXPECT_EQ(next["gold"], Json(true));
}

TEST_F(WrongClockTest, ALeaderboardThatBeganTooEarlyCountsTheDaysOfItsTurn) {
    config.gameEventJson = R"({"settings": {
        "CT": {"delay": 86400, "duration": 259200, "startSector": 1, "beforeEventId": "Leaderboard"},
        "Leaderboard": {"delay": 86400, "duration": 259200, "startSector": 2, "beforeEventId": "CT"}}})";
    Launch();
    OpenSectors(2);
    ComeBackAfter(10 * day);
    ASSERT_EQ(State("events")["Leaderboard"]["state"], Json("running"));
    ComeBackAfter(-10 * day);
    EXPECT_EQ(State("events")["Leaderboard"]["state"], Json("unscheduled"));
    for (int passed = 0; passed < 3; ++passed) {
        ComeBackAfter(passed == 0 ? 3 * day : day);
        EXPECT_EQ(State("leaderboard")["day"], Json(passed));
    }
}

}  // namespace
}  // namespace mapwright
