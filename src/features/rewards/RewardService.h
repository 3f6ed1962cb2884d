#pragma once
#include <optional>
#include <span>

#include "engine/base/LambdaDisposable.h"
#include "engine/flow/Scope.h"
#include "features/rewards/chests/IRewardWindows.h"
#include "services/core/resources/RewardInfo.h"

namespace mapwright {

class ChestController;
class GlobalInventoryStorage;
class InventoryRepository;
class ResourceSettingsProvider;
class SaveService;
class WalletService;
struct GameSettings;

struct RewardAccrueContext {
    std::string placement;  // the source of all that is accrued
    bool canShowAdditionalReward = false;
    bool canShowSingleRewardWindow = true;  // otherwise cards are granted without being shown
    std::string price;                      // how chests were paid for, for analytics
    std::optional<Vec2> flyResourceStartPosition;
};

struct RewardAccrueData {
    std::vector<RewardData> rewards;
    RewardAccrueContext context;
};

// What the player actually received: random cards are drawn, chests are opened, and unknown ids are left out.
struct GrantedRewards {
    std::vector<RewardData> cards, currencies;
    std::vector<ChestViewData> chests;
};

// Gives the player rewards of any kind: currencies, cards and chests. When a call returns, everything is granted and
// committed, along with whatever the caller changed before; the windows that follow only show it.
//
//     goal.isClaimed = true;
//     rewards.AccrueReward(goal.rewards, {.placement = "goal"});           // doesn't wait for the windows
//     co_await rewards.AccrueReward(goal.rewards, {.placement = "goal"});  // waits until the last one has closed
class RewardService {
public:
    struct Services {
        WalletService& wallet;
        GlobalInventoryStorage& cards;
        InventoryRepository& inventory;
        ChestController& chests;
        SaveService& saves;
        const ResourceSettingsProvider& resources;
        const GameSettings& settings;
        IRewardWindows* windows;  // nullptr in a game without a screen
        Scope& scene;
    };
    explicit RewardService(const Services& services) : services_(services), windows_(services.windows) {}

    RunningFlow AccrueReward(const std::vector<RewardData>& rewards, const RewardAccrueContext& context);
    // Grants each entry under its own placement, and shows all of them together.
    RunningFlow AccrueBatch(std::span<const RewardAccrueData> batch, const RewardAccrueContext& showing);

    // The two halves of AccrueReward, for callers that do something in between. `ShowRewardScreen` waits until earlier
    // reward windows have closed before it opens its own.
    GrantedRewards Grant(const std::vector<RewardData>& rewards, const RewardAccrueContext& context);
    RunningFlow ShowRewardScreen(GrantedRewards granted, RewardAccrueContext context);
    // Shows only the window that sums up rewards, after any earlier reward windows have closed.
    RunningFlow ShowSum(RewardViewData sum);

    // While the returned object lives, rewards are granted without being shown. Used by programs that play the game.
    LambdaDisposable HideWindows();

    RewardInfo GetInfo(const RewardData& reward) const;
    std::string GetRewardNameKey(ResourceId id) const;

    Event<std::span<const RewardData>> ChestOpened;  // with all the loot, after the last chest was shown or skipped

private:
    void AddRewardToUserData(RewardData reward, const RewardAccrueContext& context, GrantedRewards& granted);
    Flow<> Show(GrantedRewards granted, RewardAccrueContext context, RunningFlow before);
    Flow<> Show(RewardViewData sum, RunningFlow before);

    const Services services_;
    IRewardWindows* windows_;  // nullptr while they are hidden
    RunningFlow lastShowing_;
};

}  // namespace mapwright
