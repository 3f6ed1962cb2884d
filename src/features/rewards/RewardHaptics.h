#pragma once
#include "engine/flow/Scope.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class Haptics;
class InventoryItem;
class InventoryNotificationService;
class InventoryRepository;

// Vibrates when an item's upgrade succeeds or fails, and just before a window reveals a reward. A new item is felt more
// strongly than other rewards.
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
