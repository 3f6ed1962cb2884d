#pragma once
#include <optional>

#include "engine/flow/Flow.h"
#include "engine/math/Geometry.h"
#include "features/rewards/chests/ChestItems.h"

namespace mapwright {

// What a window that sums up rewards shows. The player owns them already.
struct RewardViewData {
    std::vector<RewardData> rewardData;  // an id may occur more than once
    std::string placement;
    bool canShowAdditionalReward = false;  // whether the player may multiply them: see RewardMultiplication
};

enum class ChestEnding { Seen, Skipped };

// How the RewardService shows what it has granted. It asks for one thing at a time, and each flow ends when its windows
// have closed. A scene without windows doesn't bind this, and shows nothing.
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
