#pragma once
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/SecondTaps.h"
#include "shell/ui/Window.h"

namespace mapwright {

// Calls `answer` when the player taps outside the window's panel, except in the first moment after it opens.
inline void OnBackgroundTap(Window& window, std::function<void()> answer) {
    auto& background = window.node.AddChild("Background");
    background.place.anchorMin = {0, 0};
    background.place.anchorMax = {1, 1};
    background.SetIndex(0);
    window.node.Find("Panel").Add<TouchArea>();
    window.node.LifeScope().Add(background.Add<Button>().Clicked.Connect(std::move(answer)));
    window.node.LifeScope().Add(window.StateChanged.Connect([&background](ScreenState state) {
        if (state == ScreenState::Show) background.ActiveScope().Start(IgnoreHastyTaps(background));
    }));
}
inline void CloseOnBackground(Window& window) {
    OnBackgroundTap(window, [&window] { window.Close(); });
}

}  // namespace mapwright
