#pragma once
#include <optional>

#include "engine/flow/Flow.h"
#include "engine/math/Geometry.h"
#include "features/rewards/chests/ChestItems.h"

namespace mapwright {

// The contents of a window that sums up rewards. The player already owns them.
struct RewardViewData {
    std::vector<RewardData> rewardData;  // an id may occur more than once
    std::string placement;
    bool canShowAdditionalReward = false;  // whether the player may multiply them: see RewardMultiplication
};

enum class ChestEnding { Seen, Skipped };

// Shows what the RewardService has granted. Only one flow runs at a time, and each ends when its windows have closed. A
// scene without windows doesn't bind this interface, and shows nothing.
class IRewardWindows {
public:
    virtual ~IRewardWindows() = default;

    virtual Flow<ChestEnding> ShowChest(ChestViewData chest) = 0;
    virtual Flow<> ShowRewards(RewardViewData rewards) = 0;
    // Turns the cards over one by one, then replaces them with the window that sums up the rewards.
    virtual Flow<> RevealCards(std::vector<RewardData> cards, RewardViewData sum) = 0;
    // Lets a currency fly to its counter from a point on the screen, by default from the middle.
    virtual void FlyFrom(std::optional<Vec2> start, ResourceId currency) = 0;
};

}  // namespace mapwright
