#pragma once
#include "engine/flow/Scope.h"
#include "services/core/ids/ResourceId.h"

namespace mapwright {

class Haptics;
class InventoryItem;
class InventoryNotificationService;
class InventoryRepository;

// Vibrates when an item is upgraded and when a window turns over a reward, more strongly for a new item.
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
