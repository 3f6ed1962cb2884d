#pragma once
#include "features/transport/goods/TransportUserData.h"
#include "world/connections/ConnectionsService.h"

namespace mapwright {

// The goods of a station or a port. Each unit lies in exactly one of three places: the building's storage, the to-send
// store when the player has selected its kind, or the in-queue of the building that it travels to. Trains and boats
// only show what they carry.
//
//     here.MoveAllToSendFromModelStorage(wood);  // the player selects wood
//     there.MoveToQueueFromSendStorage(here, 30);  // a train or boat leaves
//     there.MoveToModelStorageFromInQueue();  // and arrives
class StorageAdapter {
public:
    StorageAdapter(Building& owner, TransportData& data, const ConnectionsService& connections);
    StorageAdapter(const StorageAdapter&) = delete;
    StorageAdapter& operator=(const StorageAdapter&) = delete;

    // The player's two actions. Selecting a kind of goods takes all units in the storage and all that come later;
    // deselecting it gives back those that haven't left yet.
    void MoveAllToSendFromModelStorage(ResourceId resource);
    void MoveAllToModelFromSendStorage(ResourceId resource);

    // Takes up to `capacity` units of each kind that the sender has selected.
    void MoveToQueueFromSendStorage(StorageAdapter& sender, int capacity);
    void MoveToModelStorageFromInQueue();

    Building& Owner() const { return owner_; }
    bool IsSelected(ResourceId resource) const;
    const GoodsByKind& ToSendResource() const { return data_.toSend; }
    const GoodsByKind& InQueueResource() const { return data_.inQueue; }
    // The kinds of which at least one unit is on its way here.
    std::vector<ResourceId> IncomingCargo() const;
    // The kinds that connected producers bring and that aren't selected, with the number of those producers.
    std::vector<std::pair<ResourceId, int>> GetPotentialResource() const;
    // The kinds in the storage that aren't selected and that no line takes away.
    std::vector<ResourceId> GetHintResources() const;

    Event<> Change;

private:
    void OnStorageChanged(ResourceStorage& storage);
    void MoveToSendFromModelStorage(ResourceStorage& storage);

    Building& owner_;
    TransportData& data_;
    const ConnectionsService& connections_;
    Scope scope_;
};

// How many units of each kind a train or a boat takes, with soft upgrades that add `percent`.
int TransportCapacity(int baseCapacity, float percent);

}  // namespace mapwright
