#include <benchmark/benchmark.h>

#include "engine/data/AuthoredFile.h"
#include "features/events/leaderboard/LeaderboardSettings.h"
#include "features/events/leaderboard/MainLeaderboardUpdater.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/GpmService.h"

using namespace mapwright;

namespace {

struct FixedIncome final : IGpmService {
    std::uint64_t Gpm() const override { return 1'000'000; }
    std::uint64_t GlobalGpm() const override { return 1'000'000; }
};
struct AwaySinceEver final : IOfflineTimeDataProvider {
    std::int64_t& OfflineStartTime() override { return start; }
    std::int64_t start = 1;
};

// Three days in which the game was closed, for the 99 contestants of the shipped document.
void ThreeDaysOfAbsence(benchmark::State& state) {
    const Files files;
    const auto document = ReadJson<LeaderboardConfigSettings>(KwoWrapperGameConfig::Load(files).leaderboardJson);
    auto looks = ReadAuthoredFile<LeaderboardSettings>(files, "Assets/Settings/Leaderboard.json", "bench");
    LeaderboardData data;
    LeaderBoardMemberData members;
    Leaderboard board(members, looks);
    board.Construct(document.Parse(0));
    board.Reset();

    const FixedIncome income;
    AwaySinceEver away;
    const TimeService time([] { return 0.0; });
    const OfflineInfoService absence(away, time);
    MainLeaderboardUpdater updater(board, data, members, income, absence, nullptr);
    std::int64_t now = 1'767'571'200;
    members.nextPointUpdateTime = now;
    members.nextMilestoneEndTime = now + secondsPerDay;
    for (auto _ : state) updater.UpdateOffline(now += 3 * secondsPerDay);
}
BENCHMARK(ThreeDaysOfAbsence)->Unit(benchmark::kMicrosecond);

}  // namespace
