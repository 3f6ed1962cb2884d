#pragma once
#include "engine/nodes/Node.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class Button;
class ResourceSettingsProvider;
class SoftUpgradesService;
struct MapRules;
struct SoftUpgradeItem;

// The row of one upgrade. Its button shows whether the player can pay. A layout with "Stages" also shows how many
// stages are bought, and what the next one adds.
class UpgradeItem : public Component {
public:
    UpgradeItem(Node& owner, const SoftUpgradesService& upgrades, const ResourceSettingsProvider& resources,
                const MapRules& rules)
        : Component(owner), upgrades_(upgrades), resources_(resources), rules_(rules) {}
    void Fields(RecordFields&) {}

    void Setup(const SoftUpgradeItem& item);
    void UpdateView();
    // The row takes no more taps, and shrinks until the rows around it have closed the gap.
    Flow<> StartHideAnimation(float listSpaceDelta);

    const SoftUpgradeItem& Item() const { return *item_; }
    Button& GetBuyButton() const;

private:
    std::string AddressOf(std::string_view picture) const;
    void ShowStages(Node& stages);

    const SoftUpgradesService& upgrades_;
    const ResourceSettingsProvider& resources_;
    const MapRules& rules_;
    const SoftUpgradeItem* item_ = nullptr;
    std::optional<std::pair<int, Refusal>> shown_;  // its stage, and what its button says
};

}  // namespace mapwright
