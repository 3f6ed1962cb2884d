#pragma once
#include <set>

#include "features/rewards/inventory/InventoryRepository.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {

// Which items have a marker: "new" if the player has got their first cards, "upgrade" if they can be upgraded now. Both
// disappear once the player has looked at the item, and "upgrade" may come back after its next level.
class InventoryNotificationService {
public:
    InventoryNotificationService(InventoryRepository& repository, SaveService& saves);

    bool IsNewMarkerVisible(const InventoryItem& item) const;
    bool IsUpgradeItemMarkerVisible(ResourceId key) const;
    // For the badges of a tab, and of the inventory's button. Cheap enough for every frame.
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
