#pragma once
#include <fmt/ranges.h>

#include "features/rewards/RewardedGame.h"
#include "features/rewards/ui/ItemUpgradeWindow.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

// The real game with its windows, and one common chest of three cards.
class RewardWindowsGame : public TunedGame {
protected:
    void Start(const Module& more = {}) {
        config.jsonCommonChest = R"({"packs": [{"loot": [{"id": "currency_stars", "amount": 18},
            {"id": "item_saw", "amount": 2}, {"id": "item_tv", "amount": 3}]}]})";
        config.commonChestLoopIndex = 0;
        TunedGame::Start(more);
        Run(1);
    }

    void Do(std::string_view command) { game->application.commands.Run(command); }
    void Run(float seconds) { game->tester.Run(seconds); }
    void Tap(std::string_view name, float thenWait = 0.1f) {
        game->tester.Tap(name);
        Run(thenWait);
    }
    template <class T, class Data>
    void Open(Data data) {
        flows.Start(Opened<T>(data));
        Run(0.5f);
    }
    template <class T, class Data>
    Flow<> Opened(Data data) {
        co_await Get<Navigator>().Show<T>(data);
    }
    void CoverFor(float seconds) {
        Do("window GenericMessageWindow");
        Run(seconds);
        Get<Navigator>().Back();
        Run(0.3f);
    }
    RunningFlow Reward(std::string_view name, Amount amount) {
        auto showing = Get<RewardService>().AccrueReward({{IdOf(name), amount}},
                                                         {.placement = "test", .canShowAdditionalReward = true});
        Run(0.7f);
        return showing;
    }
    void OpenItem(std::string_view name) { Open<ItemUpgradeWindow>(ItemUpgradeWindowParams{IdOf(name)}); }
    Amount Held(std::string_view name) { return Get<WalletService>().GetAmount(IdOf(name)); }
    std::string Heard() { return fmt::format("{}", fmt::join(game->application.sound.TakePlayed(), " ")); }

    Scope flows;
};

}  // namespace mapwright
