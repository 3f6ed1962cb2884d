#pragma once
#include "features/goals/ui/IGoalWindowController.h"
#include "shell/ui/Window.h"

namespace mapwright {

class Haptics;
class IGoalService;

// Shows the running goals of the event's map.
class CtGoalWindow : public Window, public IGoalWindowController {
public:
    CtGoalWindow(Node& view, IGoalService& goals, Haptics& haptics) : Window(view), goals_(goals), haptics_(haptics) {}

private:
    void OnCreate() override;
    void OnFocus() override;

    IGoalService& goals_;
    Haptics& haptics_;
};

}  // namespace mapwright
