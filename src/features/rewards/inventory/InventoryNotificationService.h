#pragma once
#include <set>

#include "features/rewards/inventory/InventoryRepository.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// Decides which items have a marker: "new" when the first cards of an item have arrived, "upgrade" when it can be
// upgraded. Both disappear once the player has looked at the item, and "upgrade" may return after its next level.
class InventoryNotificationService {
public:
    InventoryNotificationService(InventoryRepository& repository, SaveService& saves);

    bool IsNewMarkerVisible(const InventoryItem& item) const;
    bool IsUpgradeItemMarkerVisible(ResourceId key) const;
    // The numbers on the badges of a tab and of the inventory's button. Cheap enough to call in every frame.
    int CountUpgradeMarkers(Inventory& feature) const;
    int CountUpgradeMarkers() const;

    // Every window that upgrades an item calls this when it opens.
    void SetMarkersAsSeen(const InventoryItem& item);

    Event<Inventory&> OnNotificationVisibilityChanged;  // its markers may have changed

private:
    struct NotificationData {
        std::set<ResourceId> activeItemNotifications, seenItemNotifications;
        std::vector<ResourceId> newItemsList;  // items whose "new" was seen

        void Fields(auto& field) {
            field("activeItemNotifications", activeItemNotifications);
            field("seenItemNotifications", seenItemNotifications);
            field("newItemsList", newItemsList);
        }
    };

    void SetUpgradeMarkerAsSeen(ResourceId key);
    bool WasSeenAsNew(ResourceId key) const;
    void UpdateUpgradeMarkers(Inventory& feature);

    InventoryRepository& repository_;
    SaveSlot<NotificationData> data_;
    Scope listeners_;
};

}  // namespace mapwright
