#pragma once
#include "debug/console/Cheats.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Shows a cheat on the console as one of the widgets of the layout "DebugConsoleWidgets", and passes on what is tapped
// and typed. Values that the cheat refuses are silently dropped.
class CheatRow : public Component {
public:
    // Dropdown lists open on `layer`.
    CheatRow(Node& owner, Cheats& cheats, Cheat& cheat, Node& layer);
    // Adds the cheat's widget to the line or the grid of a group.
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
