#pragma once
#include "features/events/battle_pass/BattlePassEvent.h"
#include "features/events/battle_pass/ui/BattlePassStageElements.h"
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

class HandHintService;
class Haptics;
class IAudioService;
class Navigator;

// Shows the running pass: the progress towards the next stage, and all stages with their three lanes.
class BattlePassWindow : public Window, public IDisableBuildingSound {
public:
    struct Services {
        const BattlePassEvent& event;
        ActiveBattlePassState& state;
        const BattlePassInfo& info;
        const RewardService& rewards;
        Navigator& navigator;
        HandHintService& hands;
        IAudioService& audio;
        Haptics& haptics;
    };
    BattlePassWindow(Node& view, const Services& services);

private:
    void OnShow() override;
    void ShowHeader();
    void ShowProgress();
    void ListenToButtons();
    void SetupRewardContainer();
    void ShowStage(Node& row, int stage);
    void RedrawRewardsContainer();
    void ScrollToLastCompleted();
    Flow<> PlayLaneIconShakeAnimation();

    void OnRewardClicked(PassCell cell, Node& view);
    void OnCollectAllClicked();
    Flow<> OnChestClicked();
    Flow<> OnLaneButtonClicked(Lane lane);
    Flow<> ShowRules();
    Node& LaneButton(Lane lane);

    const Services services_;
    BattlePassStageElements elements_;
    Node& stageTemplate_;
};

}  // namespace mapwright
