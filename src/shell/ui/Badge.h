#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// The red mark on a button that leads to something waiting for the player. `Styles/Badge` hangs on the upper right
// corner of its parent and is hidden until it is lit. If its parent is visible at that moment, it pops up.
//
//     {"name": "Badge", "use": "Styles/Badge"}
//     button.Find<Badge>("Badge").SetCount(quests.Claimable());
class Badge : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void SetCount(int count);    // 0 hides it
    void SetActive(bool isLit);  // without a number

private:
    void Show(bool isLit, std::string_view text);
};

}  // namespace mapwright
