#pragma once
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "shell/ui/Window.h"

namespace mapwright {

// From now on a tap beside the window's panel closes it.
inline void CloseOnBackground(Window& window) {
    auto& background = window.node.AddChild("Background");
    background.place.anchorMin = {0, 0};
    background.place.anchorMax = {1, 1};
    background.SetIndex(0);
    window.node.Find("Panel").Add<TouchArea>();
    window.node.LifeScope().Add(background.Add<Button>().Clicked.Connect([&window] { window.Close(); }));
}

}  // namespace mapwright
