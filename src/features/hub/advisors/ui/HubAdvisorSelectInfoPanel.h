#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

class HubAdvisorFeature;
class InventoryItem;
struct HubMinistrySettings;

// Shows what the chosen advisor would do for a ministry.
class HubAdvisorSelectInfoPanel : public Component {
public:
    HubAdvisorSelectInfoPanel(Node& owner, const HubAdvisorFeature& advisors, const HubMinistrySettings& ministries)
        : Component(owner), advisors_(advisors), ministries_(ministries) {}
    void Fields(RecordFields&) {}

    void UpdateView(const InventoryItem* advisor, std::string_view ministryId);  // nullptr if none is chosen

private:
    const HubAdvisorFeature& advisors_;
    const HubMinistrySettings& ministries_;
};

}  // namespace mapwright
