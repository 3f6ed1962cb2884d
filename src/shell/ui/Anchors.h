#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// The places that hands and hints point at, by name, so that a lesson needn't know how a window is built. A node is
// found only while it is shown; if several share a name, the one added last is found.
//
//     {"name": "Upgrade", "use": "Styles/Button", "HintAnchor": "upgrade_building_button"}
//     scope.Add(anchors.Add("first_offer", row));
//
//     auto button = co_await anchors.Await("upgrade_building_button");
//     if (!button) co_return;
class Anchors {
public:
    [[nodiscard]] Connection Add(std::string name, Node& node);

    Handle<Node> Find(std::string_view name);
    // Gives up after a while, and says so in the log: a target that never appears must not hold up a lesson.
    Flow<Handle<Node>> Await(std::string name, float patienceSeconds = 3);

private:
    Event<std::string_view, Handle<Node>&> asked_;
};

// For layout files: makes its node an anchor.
class HintAnchor : public Component {
public:
    HintAnchor(Node& owner, Anchors& anchors) : Component(owner), anchors_(anchors) {}
    void Fields(RecordFields& field);

    std::string name;

    void OnActivated() override { node.ActiveScope().Add(anchors_.Add(name, node)); }

private:
    Anchors& anchors_;
};

// Whether the node is active, on no hidden canvas, and not scrolled out of sight. A node that a window covers counts as
// shown. `co_await Until([&] { return !IsShown(target); })` waits until a target is gone.
bool IsShown(const Handle<Node>& node);

}  // namespace mapwright
