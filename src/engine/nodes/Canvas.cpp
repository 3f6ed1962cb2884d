#include "engine/nodes/Canvas.h"

#include "engine/data/Record.h"
#include "engine/nodes/Stage.h"

namespace mapwright {

Canvas::Canvas(Node& owner) : Component(owner) {
    owner.canvas_ = this;
    owner.GetStage().canvases_.push_back(this);
}

Canvas::~Canvas() {
    node.canvas_ = nullptr;
    std::erase(node.GetStage().canvases_, this);
}

void Canvas::Fields(RecordFields& field) {
    field("order", order);
    field("shown", shown);
    field("ignoresLocks", ignoresLocks);
    field("wantsTapsOnly", wantsTapsOnly);
}

bool Canvas::Receiver::Allows(const Node& hit) const {
    return std::ranges::any_of(allowed, [&](auto& node) { return node && hit.IsBelow(*node); });
}

bool Canvas::IsDead() const {
    return std::ranges::none_of(receivers_, [](auto& receiver) { return receiver->on; });
}

// The nearest canvas decides, unless a lock on a canvas further up allows the node.
bool Canvas::Receives(const Node& hit) {
    bool isNearest = true;
    for (auto* node = &hit; node; node = node->Parent()) {
        if (!node->canvas_) continue;
        for (auto& receiver : node->canvas_->receivers_)
            if (receiver->on && (receiver->allowed.empty() ? isNearest : receiver->Allows(hit))) return true;
        isNearest = false;
    }
    return isNearest;
}

CanvasLock::CanvasLock(Stage& stage, const std::vector<Node*>& allowed) {
    stage.Root().ForEach<Canvas>([&](Canvas& canvas) {
        if (!canvas.node.Active() || canvas.ignoresLocks) return;
        for (auto& receiver : canvas.receivers_) {
            receiver->on = false;
            found_.push_back(receiver);
        }
    });
    for (auto* node : allowed) {
        auto* canvas = node ? node->FindAbove<Canvas>() : nullptr;
        if (!canvas) continue;
        auto receiver = std::make_shared<Canvas::Receiver>();
        receiver->allowed = {*node};
        canvas->receivers_.push_back(receiver);
        added_.push_back({*canvas, std::move(receiver)});
    }
}

CanvasLock& CanvasLock::operator=(CanvasLock&& other) noexcept {
    Undo();
    found_ = std::exchange(other.found_, {});
    added_ = std::exchange(other.added_, {});
    return *this;
}

void CanvasLock::Undo() {
    for (auto& receiver : std::exchange(found_, {})) receiver->on = true;
    for (auto& [canvas, receiver] : std::exchange(added_, {}))
        if (canvas) std::erase(canvas->receivers_, receiver);
}

}  // namespace mapwright
