#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// The red mark on a button behind which something waits. `Styles/Badge` hangs on the upper right corner of its parent
// and is hidden until it is told otherwise; it pops up when it is lit before the player's eyes.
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
