#include "features/rewards/inventory/InventoryNotificationService.h"

#include <algorithm>

#include "services/core/ids/SaveIds.h"

namespace mapwright {

InventoryNotificationService::InventoryNotificationService(InventoryRepository& repository, SaveService& saves)
    : repository_(repository), data_(saves, Constants::Database::INVENTORY_NOTIFICATIONS_DATA) {
    auto update = [this](Inventory& feature) { UpdateUpgradeMarkers(feature); };
    listeners_.Add(repository.FeatureRegistered.Connect(update));
    listeners_.Add(repository.OnItemUpgradeCapabilityChange.Connect(update));
    listeners_.Add(repository.OnItemUpgraded.Connect([this](InventoryItem& item) {
        data_->seenItemNotifications.erase(item.Key());
        UpdateUpgradeMarkers(*repository_.TryGetFeature(item.Key()));
    }));
    for (auto* feature : repository.ActiveFeatures()) update(*feature);
}

void InventoryNotificationService::UpdateUpgradeMarkers(Inventory& feature) {
    for (auto& item : feature.Items()) {
        if (feature.Upgrades().IsItemCanBeUpgraded(item) && !data_->seenItemNotifications.contains(item.Key()))
            data_->activeItemNotifications.insert(item.Key());
        else
            data_->activeItemNotifications.erase(item.Key());
    }
    OnNotificationVisibilityChanged.Raise(feature);
}

bool InventoryNotificationService::WasSeenAsNew(ResourceId key) const {
    return std::ranges::find(data_->newItemsList, key) != data_->newItemsList.end();
}

bool InventoryNotificationService::IsNewMarkerVisible(const InventoryItem& item) const {
    return !item.Exists() && item.cards.Count() > 0 && !WasSeenAsNew(item.Key());
}

bool InventoryNotificationService::IsUpgradeItemMarkerVisible(ResourceId key) const {
    return data_->activeItemNotifications.contains(key) && !data_->seenItemNotifications.contains(key) &&
           repository_.CanItemBeUpgraded(key);
}

int InventoryNotificationService::CountUpgradeMarkers(Inventory& feature) const {
    return From(data_->activeItemNotifications).Count([&](ResourceId key) {
        return feature.TryGetItemByKey(key) && IsUpgradeItemMarkerVisible(key);
    });
}

int InventoryNotificationService::CountUpgradeMarkers() const {
    return From(data_->activeItemNotifications).Count([&](ResourceId key) { return IsUpgradeItemMarkerVisible(key); });
}

void InventoryNotificationService::SetUpgradeMarkerAsSeen(ResourceId key) {
    if (repository_.CanItemBeUpgraded(key) && data_->seenItemNotifications.insert(key).second)
        OnNotificationVisibilityChanged.Raise(*repository_.TryGetFeature(key));
}

void InventoryNotificationService::SetMarkersAsSeen(const InventoryItem& item) {
    SetUpgradeMarkerAsSeen(item.Key());
    auto* feature = repository_.TryGetFeature(item.Key());
    if (!feature || !item.IsReceived() || WasSeenAsNew(item.Key())) return;
    data_->newItemsList.push_back(item.Key());
    OnNotificationVisibilityChanged.Raise(*feature);
}

}  // namespace mapwright
