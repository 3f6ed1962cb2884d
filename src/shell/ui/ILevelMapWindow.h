#pragma once

namespace mapwright {

// The chain of levels, for the player to look at: navigator.Show<ILevelMapWindow>().
class ILevelMapWindow {
public:
    virtual ~ILevelMapWindow() = default;
};

}  // namespace mapwright
