#pragma once

namespace mapwright {

// The goals of whichever map is played: navigator.Show<IGoalWindowController>().
class IGoalWindowController {
public:
    virtual ~IGoalWindowController() = default;
};

}  // namespace mapwright
