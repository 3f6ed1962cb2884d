#include "shell/ui/StateView.h"

#include "engine/data/Record.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {

void StateView::StateImage::Fields(RecordFields& field) {
    field("image", image);
    field("sprite", sprite);
}

void StateView::State::Fields(RecordFields& field) {
    field("state", state);
    field("nodes", nodes);
    field("images", images);
}

void StateView::Fields(RecordFields& field) { field("states", states); }

void StateView::SetCurrent(std::string_view state) {
    if (current_ == state) return;
    current_ = state;
    const auto listed = std::ranges::find(states, state, &State::state);
    const auto shown = listed == states.end() ? State() : *listed;
    for (auto& other : states)
        for (auto& name : other.nodes)
            if (other.state != state && std::ranges::count(shown.nodes, name) == 0) node.Find(name).SetActive(false);
    for (auto& name : shown.nodes) node.Find(name).SetActive(true);
    for (auto& [image, sprite] : shown.images) node.Find<Image>(image).Set(sprite);
}

}  // namespace mapwright
