#pragma once

namespace mapwright {

// The window that shows the player the chain of levels: navigator.Show<ILevelMapWindow>().
class ILevelMapWindow {
public:
    virtual ~ILevelMapWindow() = default;
};

}  // namespace mapwright
