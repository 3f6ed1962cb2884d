#pragma once
#include <vector>

#include "engine/nodes/Node.h"

namespace mapwright {

class RecordFields;

// Makes its node a layer whose touches can be locked, and which can have a place of its own in the drawing order. All
// canvases share the stage's points, so that a hand on one can follow a button on another.
class Canvas : public Component {
public:
    explicit Canvas(Node& owner);
    ~Canvas() override;
    void Fields(RecordFields& field);

    bool IsLocked() const { return !receivers_.front()->on; }  // touches reach at most some of its nodes
    bool IsDead() const;                                       // touches reach none
    static constexpr float faint = 0.35f;                      // the alpha of nodes they don't reach during a lesson

    // Higher ones lie on top; the stage itself has 0. Without an order the canvas is drawn where it stands in the tree.
    std::optional<int> order;
    bool shown = true;  // when off, neither drawn nor touched, but all below stays active
    bool ignoresLocks = false;
    bool wantsTapsOnly = false;  // a drag on it is meant for what lies below the interface

private:
    friend class CanvasLock;
    friend class Stage;
    // Lets touches through to the canvas; with allowed nodes, only to these and to what lies below them.
    struct Receiver {
        bool on = true;
        std::vector<Handle<Node>> allowed;
        bool Allows(const Node& hit) const;
    };
    static bool Receives(const Node& hit);
    std::vector<std::shared_ptr<Receiver>> receivers_{std::make_shared<Receiver>()};
};

// While it lives, the canvases that were active at its start take no touches, except on the allowed nodes and below
// them. Canvases that appear later take them. A newer lock mutes what an older one allows; undoing a lock switches on
// all that it switched off or found off.
class CanvasLock {
public:
    explicit CanvasLock(Stage& stage, const std::vector<Node*>& allowed = {});
    CanvasLock(CanvasLock&&) = default;
    CanvasLock& operator=(CanvasLock&& other) noexcept;
    ~CanvasLock() { Undo(); }
    void Undo();

private:
    std::vector<std::shared_ptr<Canvas::Receiver>> found_;
    std::vector<std::pair<Handle<Canvas>, std::shared_ptr<Canvas::Receiver>>> added_;
};

}  // namespace mapwright
