#pragma once
#include "engine/widgets/Visuals.h"

namespace mapwright {

// A button that turns to a page: lit while that page is shown. The layout is `Styles/TabButton`.
inline void SetTabActive(Node& button, bool isActive) {
    button.Find("Active").SetActive(isActive);
    button.Find<Text>("Label").style.color = Color::FromText(isActive ? "white" : "muted").value();
}

}  // namespace mapwright
