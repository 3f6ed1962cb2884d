#include "features/rewards/RewardHaptics.h"

#include "engine/device/Haptics.h"
#include "features/rewards/inventory/InventoryNotificationService.h"

namespace mapwright {

RewardHaptics::RewardHaptics(Haptics& haptics, InventoryRepository& inventory,
                             const InventoryNotificationService& markers)
    : haptics_(haptics), inventory_(inventory), markers_(markers) {
    listeners_.Add(inventory.OnItemUpgraded.Connect([&] { haptics.Play(HapticPreset::LightImpact); }));
    listeners_.Add(inventory.OnItemUpgradeFailed.Connect([&] { haptics.Play(HapticPreset::SoftImpact); }));
}

void RewardHaptics::PlayFeedbackForResource(ResourceId resource) {
    if (Constants::UserResource::IsGlobalResource(resource))
        haptics_.Play(HapticPreset::LightImpact);
    else if (auto* item = inventory_.TryGetItemByKey(resource))
        PlayFeedbackForItem(*item);
}

void RewardHaptics::PlayFeedbackForItem(const InventoryItem& item) {
    haptics_.Play(markers_.IsNewMarkerVisible(item) ? HapticPreset::Success : HapticPreset::LightImpact);
}

}  // namespace mapwright
