#pragma once
#include "engine/flow/Scope.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class Haptics;
class InventoryItem;
class InventoryNotificationService;
class InventoryRepository;

// Lets the player feel upgrades, and the rewards that a window turns over: a new item stronger than the rest.
class RewardHaptics {
public:
    RewardHaptics(Haptics& haptics, InventoryRepository& inventory, const InventoryNotificationService& markers);

    void PlayFeedbackForResource(ResourceId resource);
    void PlayFeedbackForItem(const InventoryItem& item);

private:
    Haptics& haptics_;
    InventoryRepository& inventory_;
    const InventoryNotificationService& markers_;
    Scope listeners_;
};

}  // namespace mapwright
