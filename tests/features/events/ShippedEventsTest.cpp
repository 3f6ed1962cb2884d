#include <set>

#include "EventGame.h"
#include "features/capture/record/CtConfig.h"
#include "features/events/daily_rewards/DailyRewardsConfig.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaConfig.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/GpmService.h"

namespace mapwright {
namespace {

bool IsPlay(const GoalInfo& goal) {
    return goal.type != GoalStrategy::MAKE_N_PURCHASE && goal.type != GoalStrategy::WATCH_REWARD_N_TIMES;
}

// The events as they ship, with their tuned documents instead of the built-in ones.
class ShippedEventsTest : public EventGame {
protected:
    ShippedEventsTest() { config = KwoWrapperGameConfig::Load(files); }

    template <class T>
    T Read(std::string_view text) {
        auto document = TryReadJson<T>(text);
        EXPECT_TRUE(document && document->IsUsable());
        return document.value_or(T());
    }

    const Files files;
};

TEST_F(ShippedEventsTest, AllThatTheyAskForCanBeDoneByPlaying) {
    const auto daily = Read<DailyRewardsConfigProvider>(config.dailyRewardsConfigJson);
    for (const QuestsConfig* quests :
         std::initializer_list<const QuestsConfig*>{&daily.dailyQuestsConfig, &daily.weeklyQuestsConfig})
        for (auto& pack : quests->questInfos) {
            EXPECT_TRUE(std::ranges::all_of(pack, IsPlay));
            Amount points = 0;
            for (auto& quest : pack) points += quest.reward.amount;
            EXPECT_GE(points, quests->LastMilestone() * 3 / 2);
        }
    for (auto& chart : Read<SecretsOfTheSeaConfigSettings>(config.secretsOfTheSeaConfigJson).settings)
        for (auto& mission : chart.missions) EXPECT_TRUE(IsPlay(mission.goalInfo)) << mission.goalInfo.id;
    for (auto& goal : Read<LostTreasuresGoalsInfo>(config.lostTreasuresGoalsInfo).goalInfos)
        EXPECT_TRUE(IsPlay(goal)) << goal.id;
}

// Each run keeps its chart after a restart, and the next run has another one.
TEST_F(ShippedEventsTest, RunsOfTheSecretsDiffer) {
    PlayOnly("SecretsOfTheSea");
    Launch();
    OpenSectors(100);
    std::set<std::optional<std::int64_t>> charts;
    for (int run = 0; run < 3; ++run) {
        const auto chart = State("secrets")["configIndex"].AsInteger();
        ComeBackAfter(day);
        EXPECT_EQ(State("secrets")["configIndex"].AsInteger(), chart);
        charts.insert(chart);
        ComeBackAfter(3 * day);  // the run ends
        ComeBackAfter(day);      // and so does the pause after it
    }
    EXPECT_EQ(charts.size(), 3u);
}

// Free packs are purchases too, and each one makes the rivals weaker.
TEST_F(ShippedEventsTest, RivalsOfBothRankingsEarnOnWhenAllPacksAreOpened) {
    constexpr int packsOfARun = 30;
    for (auto& ranking : {Read<LeaderboardConfigSettings>(config.leaderboardJson),
                          ReadJson<CtConfig>(config.captureTerritoriesConfigJson).leaderboardConfig})
        for (auto& run : ranking.settings) EXPECT_LT(packsOfARun * run.iapCoefficientDecreasePercent, 0.25f);
}

// Rivals don't get the income of the hours before their run either, however late in the day it begins.
TEST_F(ShippedEventsTest, RivalsOnTheLeaderboardSleepWhileThePlayerDoes) {
    PlayOnly(LeaderboardEvent::ID);
    Launch();
    Kill({{"gameStateData", R"({"gpm": 50000, "globalGpm": "{\"globalGpm\": 50000, \"entryCount\": 1000}"})"}});
    Launch();
    ASSERT_GT(Get<IGpmService>().GlobalGpm(), 40'000u);
    const auto mostOfRivals = [this] {
        auto& board = Get<LeaderboardEvent>().Board();
        Amount most = 0;
        for (int rank = 1; rank <= board.Count(); ++rank)
            if (auto& member = board.GetMemberByRank(rank); !member.name.empty())
                most = std::max(most, member.TotalCollectedCoins());
        return most;
    };
    OpenSectors(100);
    const auto before = mostOfRivals();
    EXPECT_LT(before, 10 * 50'000) << "they begin with some minutes of his income";
    ComeBackAfter(13 * hour);
    EXPECT_EQ(mostOfRivals(), before);
}

}  // namespace
}  // namespace mapwright
