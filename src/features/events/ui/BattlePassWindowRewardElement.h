#pragma once
#include <functional>
#include <span>

#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardData.h"
#include "services/core/resources/RewardInfo.h"

namespace mapwright {

class RewardService;

// A cell of a pass: locked, glowing or ticked off. The layout is `PassCell`. A new cell shows its state at once. When
// the state changes later, the lock bursts and the tick pops up.
class BattlePassWindowRewardElement : public Component {
public:
    struct Data {
        bool isRewardReadyToClaim = false, isRewardClaimed = false;
        RewardInfo rewardInfo;
        std::function<void(Node& cell)> buttonClick = {};
    };

    using Component::Component;
    void Fields(RecordFields&) {}

    void UpdateVisuals(Data data);
    void OnActivated() override;

private:
    void SetLockVisible(bool isVisible);
    void SetCheckmarkVisible(bool isVisible);

    std::function<void(Node&)> clickAction_;
    bool isNew_ = true, isLocked_ = false;
    Tween unlocking_, checking_;
};

// Fills a list with `PassCell`s that only show rewards: a tap on them does nothing.
void ShowRewards(Node& original, std::span<const RewardData> rewards, const RewardService& service);
// Like `ShowRewards`, but with one cell for each kind of reward, the largest sums first.
void ShowRewardSums(Node& original, std::span<const RewardData> rewards, const RewardService& service);

}  // namespace mapwright
