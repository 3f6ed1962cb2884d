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

TEST_F(ShippedEventsTest, AnOfferOpensByItselfOnlyIfThePlayerCanPay) {
    config.gameEventJson = R"({"settings": {"BP": {"delay": 86400, "duration": 604800, "startSector": 2},
        "LostTreasures": {"delay": 86400, "duration": 259200, "startSector": 2}}})";
    config.secondsBetweenInterruptions = config.touchesBetweenInterruptions = config.hexesBeforeInterruptions = 0;
    config.hoursBetweenOffers = 1;
    Launch();
    OpenSectors(12);
    Do("open_hub");
    for (int greetings = 0; greetings < 3; ++greetings) {
        Get<Navigator>().CloseAll();
        tester->Run(2);
    }
    const auto leave = [this](const std::string& window) {
        SkipTime(hour);
        for (auto command : {"mute_offers 0", "grant summoning_crystal 1", "summon 1"}) Do(command);
        Get<Navigator>().CloseAll();
        tester->Run(1);
        Do("window " + window);
        tester->Run(1);
        Tap(window == "OfflineEarningWindow" ? "Claim" : "Close");
        tester->Run(2);
        return TopWindow();
    };
    const std::pair<std::string, std::string> offers[] = {{"HubWindow", "HubOfferPackWindow"},
                                                          {"BattlePassWindow", "BattlePassBoostBuyWindow"},
                                                          {"LostTreasuresWindow", "LostTreasuresOfferWindow"},
                                                          {"OfflineEarningWindow", "ItemOfferWindow"}};
    for (auto& [window, offer] : offers) EXPECT_EQ(leave(window), "") << window;
    Do("grant currency_crystals 2000");
    tester->Run(2);
    EXPECT_EQ(TopWindow(), "HubOfferPackWindow") << "it has waited";
    for (auto& [window, offer] : std::span(offers).subspan(1)) EXPECT_EQ(leave(window), offer);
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
