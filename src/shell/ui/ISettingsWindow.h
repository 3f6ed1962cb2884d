#pragma once

namespace mapwright {

// The settings window, for features that lead to it: navigator.Show<ISettingsWindow>().
class ISettingsWindow {
public:
    virtual ~ISettingsWindow() = default;
};

}  // namespace mapwright
