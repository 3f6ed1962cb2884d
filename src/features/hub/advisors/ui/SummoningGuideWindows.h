#pragma once
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

// Shows the summoning crystal that a lesson gives, and closes by itself.
class HubSummoningCrystalEarnGuideWindow : public Window, public IDisableBuildingSound {
public:
    using Window::Window;

private:
    void OnShow() override { shown.Start(ShowAnimationAndCollectCrystal()); }
    Flow<> ShowAnimationAndCollectCrystal();
};

// Explains what summoning is for. Its buttons appear with a delay, so that the player reads the text first.
class HubSummoningCrystalGuideWindow : public Window, public IDisableBuildingSound {
public:
    using Window::Window;
    static constexpr const char* closeButtons[] = {"Close", "Continue"};

private:
    void OnFocus() override;
};

}  // namespace mapwright
