#pragma once
#include <vector>

#include "engine/nodes/Node.h"

namespace mapwright {

class RecordFields;

// Makes its node a layer whose touches can be locked, and which can have a place of its own in the drawing order. All
// canvases share the stage's coordinates, so that a hand on one can follow a button on another.
class Canvas : public Component {
public:
    explicit Canvas(Node& owner);
    ~Canvas() override;
    void Fields(RecordFields& field);

    bool IsLocked() const { return !receivers_.front()->on; }  // touches reach at most some of its nodes
    bool IsDead() const;                                       // touches reach none
    static constexpr float faint = 0.35f;                      // the alpha of locked nodes during a lesson

    // Canvases with a higher order are drawn on top; the stage itself has 0. Without an order, the canvas is drawn at
    // its place in the tree.
    std::optional<int> order;
    bool shown = true;  // if false, it is neither drawn nor touched, but the nodes below it stay active
    bool ignoresLocks = false;
    bool wantsTapsOnly = false;  // a drag on it is meant for what lies below the interface

private:
    friend class CanvasLock;
    friend class Stage;
    // Lets touches through to the canvas or, if `allowed` has nodes, only to these and the nodes below them.
    struct Receiver {
        bool on = true;
        std::vector<Handle<Node>> allowed;
        bool Allows(const Node& hit) const;
    };
    static bool Receives(const Node& hit);
    std::vector<std::shared_ptr<Receiver>> receivers_{std::make_shared<Receiver>()};
};

// While it exists, the canvases that were active when it was made take no touches, except on the allowed nodes and
// those below them. Canvases that appear later do take touches. A newer lock also blocks what an older one allows;
// undoing a lock unblocks everything that it blocked or found blocked.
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
