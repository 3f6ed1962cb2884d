#pragma once
#include "engine/nodes/Node.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class Button;
class ResourceSettingsProvider;
class SoftUpgradesService;
struct SoftUpgradeItem;

// The row of one upgrade. Its button follows the wallet.
class UpgradeItem : public Component {
public:
    UpgradeItem(Node& owner, const SoftUpgradesService& upgrades, const ResourceSettingsProvider& resources)
        : Component(owner), upgrades_(upgrades), resources_(resources) {}
    void Fields(RecordFields&) {}

    void Setup(const SoftUpgradeItem& item);
    void UpdateView();
    // It takes no taps any more, and shrinks until the rows around it have closed the gap.
    Flow<> StartHideAnimation(float listSpaceDelta);

    const SoftUpgradeItem& Item() const { return *item_; }
    Button& GetBuyButton() const;

private:
    const SoftUpgradesService& upgrades_;
    const ResourceSettingsProvider& resources_;
    const SoftUpgradeItem* item_ = nullptr;
    std::optional<Refusal> shown_;
};

}  // namespace mapwright
