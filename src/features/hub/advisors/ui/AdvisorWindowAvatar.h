#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

class InventoryItem;
struct HubMinistrySettingsData;

// The portrait of an advisor, in the colour of the advisor's rarity: for workplaces and for the windows that appoint
// advisors. The layout is `AdvisorAvatar`; the node itself is the button.
//
//     row.Get<AdvisorWindowAvatar>().Show({.advisor = &advisor, .bonus = advisor.CurrentMultiplierBonus()});
class AdvisorWindowAvatar : public Component {
public:
    struct Look {
        const InventoryItem* advisor = nullptr;
        float bonus = 1;
        bool isLocked = false;  // not found yet: grey, and can't be tapped
        bool isSelected = false, isFaded = false;
        bool isUsed = false;     // works somewhere
        bool hasMarker = false;  // would do more than the one who works there, or can get a first level
        const HubMinistrySettingsData* ministry = nullptr;
        std::string_view coin = "<sprite name=coin>";
    };

    using Component::Component;
    void Fields(RecordFields&) {}

    void Show(Look look);

    const InventoryItem& Advisor() const { return *look_.advisor; }
    bool IsAvailable() const { return !look_.isUsed; }

private:
    Look look_;
};

}  // namespace mapwright
