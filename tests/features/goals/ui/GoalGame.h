#pragma once
#include <fmt/ranges.h>

#include "SmallGame.h"
#include "features/goals/GoalService.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/WalletService.h"

namespace mapwright {

// The real game on a small level, with the goals of the test. They are numbered from 1.
class GoalGame : public SmallGame {
public:
    static constexpr Amount rewardCrystals = 7;

    // Takes the members of each goal's JSON object, besides its id. A goal without a reward pays crystals.
    void StartWith(const std::vector<std::string>& members, const Module& extra = {}) {
        std::vector<std::string> list;
        for (auto& own : members) {
            const auto reward =
                fmt::format(R"("reward": {{"currency": "currency_crystals", "amount": {}}},)", rewardCrystals);
            list.push_back(fmt::format(R"({{"id": {}, {} {}}})", list.size() + 1,
                                       own.find("\"reward\"") == std::string::npos ? reward : "", own));
        }
        goals = fmt::format(R"({{"goalInfos": [{}]}})", fmt::join(list, ","));
        Start(extra);
    }

    GoalChain& Chain() { return Get<GoalService>().Chain(); }
    GoalItem& Goal(int id) { return *Chain().FindRunning(id); }
    ResourceStorage& Crystals() { return *Get<WalletService>().TryGetStorage(Constants::UserResource::CRYSTAL); }

    void Tap(std::string_view name, float thenSeconds = 0.6f) {
        game->tester.Tap(name);
        Play(thenSeconds);
    }
    Node& Find(std::string_view name) { return game->tester.Find(name); }
};

}  // namespace mapwright
