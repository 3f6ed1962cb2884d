#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class GoalFormatting;
class GoalItem;
class GoalService;
class LocalizationManager;

// The strip of the HUD that shows the first running goal. It bounces while that goal waits to be claimed, and
// permanently once all goals of the level are finished.
class GoalsBar : public Component {
public:
    GoalsBar(Node& owner, GoalService& goals, const GoalFormatting& formatting, LocalizationManager& localization)
        : Component(owner), goals_(goals), formatting_(formatting), localization_(localization) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;
    void OnDeactivated() override { StopBounceAnimation(); }

private:
    void Redraw();
    void RedrawProgress(const GoalItem& goal);
    void RedrawAsReadyForNextLevel();
    void ShowAsWaiting(std::string_view key);
    void StopBounceAnimation();

    GoalService& goals_;
    const GoalFormatting& formatting_;
    LocalizationManager& localization_;
    std::optional<Tween> scaleTween_;  // while it bounces
};

}  // namespace mapwright
