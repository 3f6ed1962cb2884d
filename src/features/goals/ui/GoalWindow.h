#pragma once
#include "features/goals/ui/IGoalWindowController.h"
#include "shell/ui/Window.h"

namespace mapwright {

class GoalList;
class GoalService;
class GoalSkip;
class GuideStatus;
class HintPopupService;
class Navigator;

// Shows the running goals of the level, the chest for finishing them all, and a large button that leads to the next
// level. That button, the anchor "next_level_button", first claims what the player would leave behind.
class GoalWindow : public Window, public IGoalWindowController {
public:
    GoalWindow(Node& view, GoalService& goals, const GoalSkip& skip, const GuideStatus& guides, Navigator& navigator,
               HintPopupService& hints);

private:
    void OnCreate() override;
    void OnShow() override;

    void UpdateVisuals();
    void UpdateNextLevelButton();
    void UpdateRewardHolder();
    bool CanClaimBeforeLeaving() const;
    Flow<> OnNextLevelButtonClicked();
    void OpenChest();

    GoalService& goals_;
    const GoalSkip& skip_;
    const GuideStatus& guides_;
    Navigator& navigator_;
    HintPopupService& hints_;
    GoalList& list_;
    Scope jumping_;
};

}  // namespace mapwright
