#include "engine/widgets/NodePool.h"

#include "engine/base/Log.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"

namespace mapwright {

NodePool::NodePool(Node& original, std::size_t kept) : original_(original), kept_(kept) { original.SetActive(false); }

Node& NodePool::Take() {
    std::erase_if(unused_, [](auto& node) { return !node; });
    if (unused_.empty()) unused_.push_back(original_->GetStage().layouts.Copy(*original_, Birth::Inactive));
    auto& node = *unused_.back();
    unused_.pop_back();
    node.MoveToFront();
    node.SetActive(true);
    return node;
}

void NodePool::GiveBack(Node& node) {
    if (std::ranges::count(unused_, Handle<Node>(node)))
        return Log::Error("NodePool", "{} was given back twice", node.Path());
    node.SetActive(false);
    if (unused_.size() < kept_)
        unused_.push_back(node);
    else
        node.Remove();
}

}  // namespace mapwright
