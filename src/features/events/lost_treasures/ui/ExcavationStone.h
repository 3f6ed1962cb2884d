#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class RewardService;
struct OpenedStone;

// A stone on the board. Its layout is `ExcavationStone`.
class ExcavationStone : public Component {
public:
    ExcavationStone(Node& owner, const RewardService& rewards) : Component(owner), rewards_(rewards) {}
    void Fields(RecordFields&) {}

    void ShowClosed();
    void ShowOpened(const RewardData& reward);
    // Shows the stone closed, with one of the stage's rewards on top.
    void ShowPromise(const RewardData& reward);
    Tween HidePromise();

    // Breaks the stone with a pickaxe and shows its reward, which then counts up if it is multiplied.
    Flow<> OpenStone(OpenedStone opened);

private:
    void ShowAs(bool isOpened, float rewardAlpha);
    void Strike();

    const RewardService& rewards_;
};

}  // namespace mapwright
