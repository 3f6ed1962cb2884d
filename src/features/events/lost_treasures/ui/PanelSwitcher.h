#pragma once
#include "engine/flow/Flow.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Shows one of several panels that lie on top of each other in a node. The next panel fades in while the others fade
// out, and takes touches once it is fully visible. A new switch continues from where the previous one stopped.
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
