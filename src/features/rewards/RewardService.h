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
    bool canShowSingleRewardWindow = true;  // else cards are granted unseen
    std::string price;                      // how chests were paid, for analytics
    std::optional<Vec2> flyResourceStartPosition;
};

struct RewardAccrueData {
    std::vector<RewardData> rewards;
    RewardAccrueContext context;
};

// What the player really got: random cards are drawn, chests are emptied, and what nobody knows is left out.
struct GrantedRewards {
    std::vector<RewardData> cards, currencies;
    std::vector<ChestViewData> chests;
};

// The one way to give the player currencies, cards and chests. Within the call all is his and committed, together with
// whatever the caller changed before; the windows that follow only show it.
//
//     goal.isClaimed = true;
//     rewards.AccrueReward(goal.rewards, {.placement = "goal"});           // the windows go on by themselves
//     co_await rewards.AccrueReward(goal.rewards, {.placement = "goal"});  // or wait until the last has closed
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
        IRewardWindows* windows;  // a game without a screen has none
        Scope& scene;
    };
    explicit RewardService(const Services& services) : services_(services), windows_(services.windows) {}

    RunningFlow AccrueReward(const std::vector<RewardData>& rewards, const RewardAccrueContext& context);
    // Each under its own placement, and all in one showing.
    RunningFlow AccrueBatch(std::span<const RewardAccrueData> batch, const RewardAccrueContext& showing);

    // The two halves, for callers with something to do between them. Showings with windows wait for one another.
    GrantedRewards Grant(const std::vector<RewardData>& rewards, const RewardAccrueContext& context);
    RunningFlow ShowRewardScreen(GrantedRewards granted, RewardAccrueContext context);
    // Only the window with the sum, in its turn.
    RunningFlow ShowSum(RewardViewData sum);

    // While this lives, what is granted isn't shown. For players that are programs.
    LambdaDisposable HideWindows();

    RewardInfo GetInfo(const RewardData& reward) const;
    std::string GetRewardNameKey(ResourceId id) const;

    Event<std::span<const RewardData>> ChestOpened;  // with the loot, after the last chest of a showing

private:
    void AddRewardToUserData(RewardData reward, const RewardAccrueContext& context, GrantedRewards& granted);
    Flow<> Show(GrantedRewards granted, RewardAccrueContext context, RunningFlow before);
    Flow<> Show(RewardViewData sum, RunningFlow before);

    const Services services_;
    IRewardWindows* windows_;  // nullptr while they are hidden
    RunningFlow lastShowing_;
};

}  // namespace mapwright
