#include "world/economy/ResourceStorage.h"

#include "engine/base/Log.h"

namespace mapwright {

// Every change that raises an event goes through here.
void ResourceStorage::Change(Amount amount, BuildingId producer) {
    auto wasFull = IsFull();
    if (!infinite) {
        count_ = AddSaturated(count_, amount);
        if (count_ < 0) {
            Log::Error("ResourceStorage", "Quantity {} is below zero!", count_);
            count_ = 0;
        }
    }
    AddedOrRemoved.Raise({*this, amount, producer});
    if (!wasFull && IsFull()) OnStorageFull.Raise();
}

void ResourceStorage::Add(Amount amount, BuildingId producer) {
    if (amount < 0) return Remove(SubtractSaturated(0, amount));
    if (!infinite) sources_.AddItem(producer, amount);
    Change(amount, producer);
}

void ResourceStorage::Add(const SourceResourceCollection& units) {
    for (auto& entry : units)
        if (entry.amount > 0) Add(entry);
}

void ResourceStorage::Remove(Amount amount) {
    if (infinite) return Change(-amount, BuildingId::Unknown);
    while (amount > 0) {
        auto next = sources_.Next();
        auto share = next.amount > 0 ? std::min(next.amount, amount) : amount;
        sources_.Remove(next.sourceBuildingId, share);
        amount -= share;
        Change(-share, next.sourceBuildingId);
    }
}

void ResourceStorage::Remove(const ResourceWithSource& units) {
    if (auto taken = sources_.Remove(units.sourceBuildingId, units.amount)) Change(-taken, units.sourceBuildingId);
}

void ResourceStorage::Set(Amount amount) {
    if (amount > count_)
        Add(SubtractSaturated(amount, count_));
    else
        Remove(SubtractSaturated(count_, amount));
}

ResourceWithSource ResourceStorage::GetAndRemove() {
    ResourceWithSource unit{sources_.Next().sourceBuildingId, 1};
    if (!infinite) sources_.Remove(unit.sourceBuildingId, 1);
    Change(-1, unit.sourceBuildingId);
    return unit;
}

void ResourceStorage::Dequeue(Amount amount) {
    queue_ -= amount;
    if (queue_ < 0) Log::Error("ResourceStorage", "Queue {} is below zero!", queue_);
}

void ResourceStorage::SetResource(std::span<const ResourceWithSource> units) {
    sources_.Clear();
    for (auto& entry : units) sources_.AddItem(entry.sourceBuildingId, entry.amount);
    count_ = sources_.GetItemsCount();
}

void ResourceStorage::Reset() {
    sources_.Clear();
    count_ = 0;
}

}  // namespace mapwright
