#pragma once
#include "engine/nodes/Node.h"
#include "features/events/lost_treasures/LostTreasuresExcavationService.h"

namespace mapwright {

// Lists everything that the stage holds, and marks what the player already has.
class LostTreasuresRoundRewardPanel : public Component {
public:
    LostTreasuresRoundRewardPanel(Node& owner, const LostTreasuresExcavationService& excavation,
                                  const RewardService& rewards)
        : Component(owner), excavation_(excavation), rewards_(rewards) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    const LostTreasuresExcavationService& excavation_;
    const RewardService& rewards_;
};

// The choice of the stage's top reward. If one is already chosen, a new choice gives up the rest of the stage.
class LostTreasuresTopRewardPanel : public Component {
public:
    LostTreasuresTopRewardPanel(Node& owner, LostTreasuresExcavationService& excavation, const RewardService& rewards)
        : Component(owner), excavation_(excavation), rewards_(rewards) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

    std::vector<Handle<Node>> Items() const;
    Event<> Chosen;

private:
    void Mark(int itemIndex);
    void Choose();

    LostTreasuresExcavationService& excavation_;
    const RewardService& rewards_;
    int selectedTopRewardIndex_ = 0;  // marked, not yet chosen
    Scope ignoring_;                  // taps on "Choose"
};

}  // namespace mapwright
