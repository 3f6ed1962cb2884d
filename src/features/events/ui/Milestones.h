#pragma once
#include <span>

#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class RewardService;

// The bubble that shows what a milestone's chest holds. All chests of a bar share one bubble. Its layout is
// `MilestoneRewards`.
class MilestoneRewardsPanel : public Component {
public:
    MilestoneRewardsPanel(Node& owner, const RewardService& rewards) : Component(owner), rewards_(rewards) {}
    void Fields(RecordFields& field);

    // Where the bubble's body is, relative to the chest. `reversePosition` is for the bar's last chest, further inside.
    Vec2 startPosition, reversePosition;
    bool showsNames = false;

    // Shows the bubble until the next tap anywhere.
    void Show(std::span<const RewardData> rewards, const Node& chest, bool isLastMilestone);

private:
    Flow<> HideAfterTap();

    const RewardService& rewards_;
    Scope showing_;
};

// Draws attention to a chest that can be claimed: a light turns behind it, and now and then the chest pulses. Both are
// nodes below this one.
class MilestoneChestAnimation : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::string rotationTarget = "Light", scaleTarget = "Chest";

    void ShowAnimation(int scalePulses);  // pulses per turn of the light
    void Stop();                          // both come to rest

private:
    Tween turning_;
    Scope playing_;
};

}  // namespace mapwright
