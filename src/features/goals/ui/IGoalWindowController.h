#pragma once

namespace mapwright {

// The window with the goals of the current map, whichever that is: navigator.Show<IGoalWindowController>().
class IGoalWindowController {
public:
    virtual ~IGoalWindowController() = default;
};

}  // namespace mapwright
