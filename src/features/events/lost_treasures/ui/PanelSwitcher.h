#pragma once
#include "engine/flow/Flow.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Of the panels that lie over one another in a node, one is in view. The next one fades in while the others fade out,
// and takes touches once it is there. A newer switch goes on from where the older one stands.
class PanelSwitcher {
public:
    explicit PanelSwitcher(Node& panels) : panels_(panels) {}

    void Show(Node& panel, float seconds);
    Node* Shown() const { return shown_; }

private:
    Flow<> Switch(float seconds);

    Node& panels_;
    Node* shown_ = nullptr;
    Scope switching_;
};

}  // namespace mapwright
