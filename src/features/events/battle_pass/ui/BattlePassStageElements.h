#pragma once
#include <functional>

#include "features/events/battle_pass/ActiveBattlePassState.h"

namespace mapwright {

class Node;

// Draws the rows of the pass's list according to the player's progress. A row may be drawn again at any time.
class BattlePassStageElements {
public:
    BattlePassStageElements(const ActiveBattlePassState& state, const BattlePassInfo& info,
                            const RewardService& rewards)
        : state_(state), info_(info), rewards_(rewards) {}

    // Draws the stage's place on the track, and its four cells.
    void UpdateStageElementVisuals(Node& row, int stage, const std::function<void(PassCell, Node&)>& click) const;
    // Draws the chest below the last stage.
    void UpdateCycledRewardVisuals(Node& row) const;

private:
    void UpdateTrack(Node& row, std::string_view stageNumber, bool isCompleted, bool isNextCompleted) const;

    const ActiveBattlePassState& state_;
    const BattlePassInfo& info_;
    const RewardService& rewards_;
};

}  // namespace mapwright
