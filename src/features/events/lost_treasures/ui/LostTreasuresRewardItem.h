#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class RewardService;

// The event's reward cell, the layout `TreasureReward`: a `RewardCell` that shows a multiplier as "x2" and can be
// ticked off.
class LostTreasuresRewardItem : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void Setup(const RewardData& reward, const RewardService& service);
    void SetClaimed(bool isClaimed) { node.Find("Claimed").SetActive(isClaimed); }

    // Counts up to `multiplier` times the amount.
    Tween ShowMultiplierAnimation(Amount multiplier);

private:
    Node& AmountLabel();
    void ShowAmount(Amount amount);

    RewardData reward_;
};

}  // namespace mapwright
