#include "shell/ui/Anchors.h"

#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Canvas.h"

namespace mapwright {

Connection Anchors::Add(std::string name, Node& node) {
    return asked_.Connect([name = std::move(name), node = Handle(node)](std::string_view wanted, Handle<Node>& found) {
        if (wanted == name && IsShown(node)) found = node;
    });
}

Handle<Node> Anchors::Find(std::string_view name) {
    Handle<Node> found;
    asked_.Raise(name, found);
    return found;
}

Flow<Handle<Node>> Anchors::Await(std::string name, float patienceSeconds) {
    co_await Any(Until([&] { return bool(Find(name)); }), Seconds(patienceSeconds));
    auto found = Find(name);
    if (!found) Log::Warning("Anchors", "No HintAnchor and no button of the HUD is shown under the name \"{}\"", name);
    co_return found;
}

void HintAnchor::Fields(RecordFields& field) { field("name", name); }

bool IsShown(const Handle<Node>& node) {
    if (!node || !node->Active()) return false;
    const auto middle = node->StageBounds().Center();
    for (auto* above = node.Get(); above; above = above->Parent()) {
        if (auto* canvas = above->TryGet<Canvas>(); canvas && !canvas->shown) return false;
        for (auto& component : above->Components())
            if (auto clip = component->Clip(); clip && !clip->Contains(above->LocalPoint(middle))) return false;
    }
    return true;
}

}  // namespace mapwright
