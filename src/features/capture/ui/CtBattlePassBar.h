#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class CtBattlePassEvent;
class GlobalEventTimer;
class Navigator;
class RewardService;
struct RewardData;

// The strip over the event's map with the time left and the progress to the next stage of the pass. It bounces while a
// reward of the pass can be claimed.
class CtBattlePassBar : public Component {
public:
    CtBattlePassBar(Node& owner, CtBattlePassEvent& battlePass, const GlobalEventTimer& timer,
                    const RewardService& rewards, Navigator& navigator)
        : Component(owner), battlePass_(battlePass), timer_(timer), rewards_(rewards), navigator_(navigator) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;
    void OnDeactivated() override { scaleTween_.Complete(); }

private:
    void UpdateRewardVisuals();
    void ShowAsFinished();
    void ShowAsClaimable(int stage);
    void ShowProgress();
    void ShowReward(const RewardData& reward);

    CtBattlePassEvent& battlePass_;
    const GlobalEventTimer& timer_;
    const RewardService& rewards_;
    Navigator& navigator_;
    Tween scaleTween_;
};

}  // namespace mapwright
