#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Reuses copies of a node that come and go often. The original is hidden.
class NodePool {
public:
    // Keeps at most `kept` unused copies.
    explicit NodePool(Node& original, std::size_t kept = 100);

    Node& Take();
    void GiveBack(Node& node);

private:
    Handle<Node> original_;
    std::size_t kept_;
    std::vector<Handle<Node>> unused_;
};

}  // namespace mapwright
