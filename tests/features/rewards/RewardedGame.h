#pragma once
#include <fmt/ranges.h>
#include <gmock/gmock.h>

#include "BuiltInConfig.h"
#include "PlayersEyes.h"
#include "RealGame.h"
#include "Witnesses.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/resources/KnownResources.h"
#include "services/persistence/DatabaseService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/WalletService.h"

namespace mapwright {

inline ResourceId IdOf(std::string_view name) { return IdToGuidConverter::GetGuid(name); }

inline std::string Describe(std::span<const RewardData> rewards) {
    std::vector<std::string> words;
    for (auto& reward : rewards) words.push_back(fmt::format("{} {}", reward.ConfigId(), reward.Amount));
    return fmt::format("{}", fmt::join(words, ", "));
}

// Notes what would be shown. Its windows close at once, or if `waits` is set, when the test raises `Closed`.
struct ShownRewards final : IRewardWindows {
    Flow<ChestEnding> ShowChest(ChestViewData chest) override {
        lastChest = chest;
        co_await Show(fmt::format("{} chest {}", chest.kind == ChestKind::Epic ? "epic" : "common", chest.chestNumber));
        co_return ending;
    }
    Flow<> ShowRewards(RewardViewData rewards) override { co_await Show("sum: " + Describe(rewards.rewardData)); }
    Flow<> RevealCards(std::vector<RewardData> cards, RewardViewData sum) override {
        co_await Show(fmt::format("cards: {}; sum: {}", Describe(cards), Describe(sum.rewardData)));
    }
    void FlyFrom(std::optional<Vec2>, ResourceId currency) override {
        shown.push_back(fmt::format("{} flies", IdToGuidConverter::GetId(currency)));
    }
    Flow<> Show(std::string what) {
        shown.push_back(std::move(what));
        if (waits) co_await Closed.Next();
    }

    std::vector<std::string> shown;
    ChestViewData lastChest;
    ChestEnding ending = ChestEnding::Seen;
    bool waits = false;
    Event<> Closed;
};

// The real game with a configuration that the test may change before the start, and a witness in place of ads.
class TunedGame : public testing::Test, protected PlayersEyes {
protected:
    void Start(const Module& more) {
        game.emplace(
            [this, more](Container& scene) {
                scene.Keep(config);
                scene.Give(ads).As<IAdsManager>();
                if (more) more(scene);
            },
            ScreenSettings(), guides);
    }

    template <class Service>
    Service& Get() {
        return game->Get<Service>();
    }
    InventoryItem& Item(std::string_view name) { return *Get<InventoryFeature>().TryGetItemByKey(IdOf(name)); }
    // The record as a kill would leave it.
    std::string Stored(std::string_view id) { return Get<DatabaseService>().TryReadRaw(id).value_or(""); }

    KwoWrapperGameConfig config = BuiltInConfig();
    ShownAds ads;
    Module guides = OnlyGuides({});
    std::optional<RealGame> game;

private:
    Application& Played() override { return game->application; }
    Tester& Finger() override { return game->tester; }
};

// The real game's rules for rewards, with small chests, and a witness in place of windows too.
class RewardedGame : public TunedGame {
protected:
    RewardedGame() {
        config.jsonCommonChest = R"({"packs": [{"loot": [{"id": "item_saw", "amount": 2}]},
                                               {"loot": [{"id": "item_sickle", "amount": 20}]},
                                               {"loot": [{"id": "currency_stars", "amount": 18}]}]})";
        config.jsonEpicChest = R"({"packs": [{"loot": [{"id": "item_tv", "amount": 1}]}]})";
        config.commonChestLoopIndex = 1;
    }
    ~RewardedGame() override { game.reset(); }  // the game ends before its witnesses

    void Start(const Module& more = {}) {
        TunedGame::Start([this, more](Container& scene) {
            scene.Give(windows).As<IRewardWindows>();
            if (more) more(scene);
        });
        auto& signals = Get<Signals>();
        auto book = [this](std::string_view why, Amount amount, const ResourceStorage& storage) {
            ledger.push_back(fmt::format("{:+} {} {}", amount, IdToGuidConverter::GetId(storage.Resource()), why));
        };
        listening_.Add(signals.Get<AccrueCurrencySignal>().Connect(
            [=](const AccrueCurrencySignal& gain) { book(gain.source, gain.amount, gain.storage); }));
        listening_.Add(signals.Get<WithdrawCurrencySignal>().Connect(
            [=](const WithdrawCurrencySignal& loss) { book(loss.nameWithdraw, -loss.amount, loss.storage); }));
        listening_.Add(Get<AnalyticsManager>().Sent.Connect([this](const AnalyticsCall& call) {
            std::vector<std::string> words;
            for (auto& [name, value] : call.arguments) words.push_back(value.AsText().value_or(""));
            tracked.push_back(fmt::format("{}", fmt::join(words, " ")));
        }));
    }

    ResourceStorage& Purse(std::string_view name) { return *Get<WalletService>().TryGetStorage(IdOf(name)); }
    void Run(std::string_view command) { game->application.commands.Run(command); }

    ShownRewards windows;
    std::vector<std::string> ledger, tracked;

private:
    Scope listening_;
};

}  // namespace mapwright
