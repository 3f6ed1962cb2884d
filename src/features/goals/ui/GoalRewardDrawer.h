#pragma once
#include "engine/nodes/Node.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {

class RewardService;

// Shows a goal's currency or chest in the image "RewardIcon", and the amount in the text "RewardAmount".
class GoalRewardDrawer : public Component {
public:
    GoalRewardDrawer(Node& owner, const RewardService& rewards) : Component(owner), rewards_(rewards) {}
    void Fields(RecordFields&) {}

    void DrawReward(const GoalReward& reward);

private:
    const RewardService& rewards_;
};

}  // namespace mapwright
