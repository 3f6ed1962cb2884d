#include "features/transport/goods/StorageAdapter.h"

#include <algorithm>

namespace mapwright {
namespace {

auto FindKind(auto& kinds, ResourceId resource) {
    return std::ranges::find_if(kinds, [=](auto& kind) { return kind.first == resource; });
}

template <class Value>
Value& FindOrAddKind(std::vector<std::pair<ResourceId, Value>>& kinds, ResourceId resource) {
    auto found = FindKind(kinds, resource);
    return found != kinds.end() ? found->second : kinds.emplace_back(resource, Value{}).second;
}

}  // namespace

StorageAdapter::StorageAdapter(Building& owner, TransportData& data, const ConnectionsService& connections)
    : owner_(owner), data_(data), connections_(connections) {
    for (auto* storage : owner.storages) {
        // In saves of earlier releases, selected goods may still lie in the storage: they arrived during the save, when
        // nothing listened any more.
        if (IsSelected(storage->Resource())) MoveToSendFromModelStorage(*storage);
        scope_.Add(storage->AddedOrRemoved.Connect([this, storage] { OnStorageChanged(*storage); }));
    }
}

void StorageAdapter::MoveAllToSendFromModelStorage(ResourceId resource) {
    auto* storage = owner_.FindByResource(resource);
    if (!storage) return;
    MoveToSendFromModelStorage(*storage);
    FindOrAddKind(data_.inQueue, resource);
    Change.Raise();
}

void StorageAdapter::MoveAllToModelFromSendStorage(ResourceId resource) {
    auto selected = FindKind(data_.toSend, resource);
    if (selected == data_.toSend.end()) return;
    const auto units = std::move(selected->second);
    data_.toSend.erase(selected);
    if (auto* storage = owner_.FindByResource(resource)) storage->Add(units);
    Change.Raise();
}

void StorageAdapter::OnStorageChanged(ResourceStorage& storage) {
    if (IsSelected(storage.Resource())) MoveToSendFromModelStorage(storage);
    Change.Raise();
}

void StorageAdapter::MoveToSendFromModelStorage(ResourceStorage& storage) {
    auto& toSend = FindOrAddKind(data_.toSend, storage.Resource());
    for (auto& units : storage.Sources())
        if (units.amount > 0) toSend.AddItem(units.sourceBuildingId, units.amount);
    storage.Reset();
}

void StorageAdapter::MoveToQueueFromSendStorage(StorageAdapter& sender, int capacity) {
    for (auto& [resource, waiting] : sender.data_.toSend)
        for (Amount room = capacity; room > 0 && waiting.Next().amount > 0;) {
            const auto next = waiting.Next();
            const auto taken = std::min(next.amount, room);
            waiting.MoveAmountTo(FindOrAddKind(data_.inQueue, resource), next.sourceBuildingId, taken);
            room -= taken;
        }
    Change.Raise();
    // The sender's window may be open, and then has to update too.
    if (&sender != this) sender.Change.Raise();
}

void StorageAdapter::MoveToModelStorageFromInQueue() {
    for (auto& [resource, units] : std::exchange(data_.inQueue, {}))
        if (auto* storage = owner_.FindByResource(resource)) storage->Add(units);
}

bool StorageAdapter::IsSelected(ResourceId resource) const {
    return FindKind(data_.toSend, resource) != data_.toSend.end();
}

std::vector<ResourceId> StorageAdapter::IncomingCargo() const {
    std::vector<ResourceId> kinds;
    for (auto& [resource, units] : data_.inQueue)
        if (units.GetItemsCount() > 0) kinds.push_back(resource);
    return kinds;
}

std::vector<std::pair<ResourceId, int>> StorageAdapter::GetPotentialResource() const {
    std::vector<std::pair<ResourceId, int>> producers;
    for (auto& line : connections_.AllConnections()) {
        if (line->to != &owner_ || !line->from->generator) continue;
        const auto resource = line->from->generator->out->Resource();
        if (!IsSelected(resource)) ++FindOrAddKind(producers, resource);
    }
    return producers;
}

std::vector<ResourceId> StorageAdapter::GetHintResources() const {
    std::vector<ResourceId> kinds;
    for (auto* storage : owner_.storages)
        if (const auto resource = storage->Resource();
            !storage->Empty() && !IsSelected(resource) && !connections_.IsCarriedAway(owner_, resource))
            kinds.push_back(resource);
    return kinds;
}

int TransportCapacity(int baseCapacity, float percent) {
    return RoundUp<int>((percent * 0.01f + 1) * static_cast<float>(baseCapacity));
}

}  // namespace mapwright
