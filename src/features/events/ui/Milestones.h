#pragma once
#include <span>

#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class RewardService;

// The bubble that tells what a milestone's chest holds; one serves all chests of a bar. Its layout is
// `MilestoneRewards`.
class MilestoneRewardsPanel : public Component {
public:
    MilestoneRewardsPanel(Node& owner, const RewardService& rewards) : Component(owner), rewards_(rewards) {}
    void Fields(RecordFields& field);

    Vec2 startPosition, reversePosition;  // of its body, from the chest; the latter towards the inside of the bar
    bool showsNames = false;

    // Until the next tap anywhere.
    void Show(std::span<const RewardData> rewards, const Node& chest, bool isLastMilestone);

private:
    Flow<> HideAfterTap();

    const RewardService& rewards_;
    Scope showing_;
};

// What says "take me": light turns behind a chest, and now and then it pulses. Both are nodes below this one.
class MilestoneChestAnimation : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    std::string rotationTarget = "Light", scaleTarget = "Chest";

    void ShowAnimation(int scalePulses);  // so many in each turn of the light
    void Stop();                          // both come to rest

private:
    Tween turning_;
    Scope playing_;
};

}  // namespace mapwright
