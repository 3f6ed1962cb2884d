#pragma once
#include "features/events/ui/EventWindows.h"

namespace mapwright {

class SceneManagerService;

class CtRuleWindow : public EventRuleWindow {
public:
    using EventRuleWindow::EventRuleWindow;
};

// Opens if the run ends while the player is on the event's map. Its only button leads back to the main map.
class CtFinishWindow : public Window {
public:
    CtFinishWindow(Node& view, SceneManagerService& scenes) : Window(view), scenes_(scenes) {}

private:
    void OnFocus() override;

    SceneManagerService& scenes_;
};

}  // namespace mapwright
