#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Copies of a node that come and go often, and wait for their next use in between. The original is hidden.
class NodePool {
public:
    // More than `kept` unused ones are removed.
    explicit NodePool(Node& original, std::size_t kept = 100);

    Node& Take();
    void GiveBack(Node& node);

private:
    Handle<Node> original_;
    std::size_t kept_;
    std::vector<Handle<Node>> unused_;
};

}  // namespace mapwright
