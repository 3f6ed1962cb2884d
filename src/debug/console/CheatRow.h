#pragma once
#include "debug/console/Cheats.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Shows a cheat on the console as one of the widgets of the layout "DebugConsoleWidgets", and hands it what is tapped
// and typed. What can't be done is dropped in silence.
class CheatRow : public Component {
public:
    // Lists of choices open on the layer.
    CheatRow(Node& owner, Cheats& cheats, Cheat& cheat, Node& layer);
    // The new widget, in the line or the grid of a group.
    static void Add(Node& group, const Node& widgets, Cheats& cheats, Cheat& cheat, Node& layer);

    void Use(const std::string& value);
    void Show();
    Cheat& Shown() const { return cheat_; }
    void OpenChoices();

    void OnActivated() override;

private:
    Flow<> Follow();

    Cheats& cheats_;
    Cheat& cheat_;
    Node& layer_;
};

}  // namespace mapwright
