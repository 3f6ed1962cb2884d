#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// The interface of a scene: its layers and the places in them that services use, as the layout "Interface" names them.
struct UiHierarchyProvider {
    explicit UiHierarchyProvider(Node& interface);

    Node& root;
    Node &worldCanvas, &sectorLocks, &popups;  // over the map
    Node &backHud, &hud, &topHud, &pointerCanvas;
    Node& windowCanvas;
    Node& currencyContainer;
    Node &iconFlyResourceContainer, &iconWithBackgroundFlyResourceContainer;
    Node &guideCanvas, &loadingSpinner, &fade, &debugObject;

    // An invisible interface takes no touches.
    void SetVisible(bool isVisible);
};

}  // namespace mapwright
