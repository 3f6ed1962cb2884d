#include "CountedAllocations.h"
#include "SmallLevel.h"
#include "features/goals/GoalService.h"

using namespace mapwright;

namespace {

// Goals that are never reached, most of them of kinds that listen to every sale.
std::vector<GoalInfo> Goals(int count) {
    using namespace GoalStrategy;
    constexpr std::array kinds{RECEIVE_CITY_INCOME, SELL_RESOURCE_N_TIMES_TO_CITY, ACCUMULATE_N_COINS, EARN_N_COIN,
                               SEND_TO_WAREHOUSE};
    std::vector<GoalInfo> goals;
    for (int id = 0; id < count; ++id)
        goals.push_back({.id = id,
                         .type = std::string(kinds[static_cast<std::size_t>(id) % kinds.size()]),
                         .targetValueN = std::numeric_limits<Amount>::max(),
                         .resourceType = "wood"});
    return goals;
}

// A sale in every frame, with 3 goals of the level, 26 quests and 15 missions listening. The time includes the sale
// itself.
void FrameOfGoals(benchmark::State& state) {
    SmallLevel small;
    small.Place("City", {});
    small.goals = WriteJson(LevelGoalInfo{Goals(3)});
    auto& level = small.Load();
    GoalChainRecord questRecord, missionRecord;
    GoalChain quests({}, questRecord, level.Get<GoalChain::Services>());
    GoalChain missions({}, missionRecord, level.Get<GoalChain::Services>());
    quests.Restart(Goals(26));
    missions.Restart(Goals(15));
    const std::array chains{&level.Get<GoalService>().Chain(), &quests, &missions};

    Scope listening;
    double changes = 0;
    for (auto* chain : chains) listening.Add(chain->GoalChanged.Connect([&] { ++changes; }));
    auto& market = *level.At({}).FindByResource("wood");
    {
        CountedAllocations counted(state);
        for (auto _ : state) {
            market.Add(1);
            for (auto* chain : chains) chain->Tick();
        }
    }
    state.counters["changes"] = {changes, benchmark::Counter::kAvgIterations};
}
BENCHMARK(FrameOfGoals)->Unit(benchmark::kMicrosecond);

}  // namespace
