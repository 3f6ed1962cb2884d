#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class GoalChain;
class GoalHintRunner;
class GoalItem;
class GoalService;
class GoalSkip;
class HintPopupService;
class Navigator;
class RewardedAds;
class RewardService;

// Offers to complete a goal for crystals or an ad; a skip leads back to the map. A goal that reaches its target in the
// meantime is claimed free of charge.
class GoalSkipWindow : public Window {
public:
    struct Services {
        GoalService& goals;
        GoalSkip& skip;
        const RewardService& rewards;
        RewardedAds& ads;
        HintPopupService& popups;
        GoalHintRunner& hints;
        Navigator& navigator;
    };
    struct Data {
        std::shared_ptr<GoalItem> goal;  // by default, the first running goal
    };

    GoalSkipWindow(Node& view, const Services& services);

    void SetData(Data data) { goal_ = std::move(data.goal); }
    static Data Sample() { return {}; }

private:
    void OnCreate() override;
    void OnShow() override;

    void ShowGoal();
    void ShowButtons();
    Flow<> SkipForAd(const Node& button);
    void OnGoalChanged();
    void OnGoalFinished(const GoalItem& goal);

    const Services services_;
    GoalChain& chain_;
    std::shared_ptr<GoalItem> goal_;
    bool isSkipped_ = false;
};

}  // namespace mapwright
