#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

struct HubMinistrySettingsData;

// The banner of a ministry with its sign, or its pennant where there is little room. The layout is `MinistryFlag`.
class HubMinistryFlag : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    bool isSmall = false;

    // Hides the flag if there is no ministry, or if one of its two pictures is missing.
    void UpdateVisuals(const HubMinistrySettingsData* ministry);
    void SetMuted(bool isMuted);  // in greys, while it can't be used
};

}  // namespace mapwright
