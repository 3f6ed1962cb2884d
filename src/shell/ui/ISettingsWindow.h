#pragma once

namespace mapwright {

// The player's switches, for rooms that lead to them: navigator.Show<ISettingsWindow>().
class ISettingsWindow {
public:
    virtual ~ISettingsWindow() = default;
};

}  // namespace mapwright
