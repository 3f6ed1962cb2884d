#pragma once
#include "engine/widgets/Visuals.h"

namespace mapwright {

// Lights or dims the button of a tab: it is lit while its page is shown. The layout is `Styles/TabButton`.
inline void SetTabActive(Node& button, bool isActive) {
    button.Find("Active").SetActive(isActive);
    button.Find<Text>("Label").style.color = Color::FromText(isActive ? "white" : "muted").value();
}

}  // namespace mapwright
