#pragma once
#include <optional>

#include "engine/nodes/Node.h"
#include "shell/overlays/IEdgeSignSource.h"

namespace mapwright {

class Image;

// One sign at the edge of the screen. When its target no longer needs it, it is reused for the next target of the same
// kind.
class BasePointer {
public:
    static constexpr float radius = 58, reach = 78;  // from its middle to its rim and to its tip

    BasePointer(const PointerKind& kind, Node& parent);

    // Pops up at the place, or slides there if it is already shown nearby, and turns its tip to the point.
    void UpdatePosition(Vec2 place, Vec2 point);
    void Hide() { view.SetActive(false); }

    const PointerKind& kind;
    Node& view;
    std::optional<EdgeSign> target;

private:
    Node& pointerBg_;
    Image& icon_;
};

}  // namespace mapwright
