#pragma once
#include <span>

#include "engine/flow/Flow.h"
#include "services/core/ids/ResourceId.h"
#include "services/core/resources/Amount.h"
#include "services/core/resources/SourceResourceCollection.h"

namespace mapwright {

class ResourceStorage;

// Units of one producer that came in (amount above 0) or left (below 0).
struct StorageChange {
    ResourceStorage& storage;
    Amount amount;
    BuildingId producer;
};

// A quantity of one resource: goods in a building, or a currency in the player's wallet. It remembers how many of its
// units came from which building, so that a sale can be priced by the producer.
class ResourceStorage {
public:
    static constexpr Amount noLimit = -1;

    explicit ResourceStorage(ResourceId resource, Amount limit = noLimit) : resource_(resource), limit_(limit) {}
    ResourceStorage(const ResourceStorage&) = delete;
    ResourceStorage& operator=(const ResourceStorage&) = delete;

    ResourceId Resource() const { return resource_; }
    Amount Count() const { return infinite ? std::numeric_limits<std::int32_t>::max() : count_; }
    bool Empty() const { return Count() < 1; }
    Amount Queue() const { return queue_; }  // units on their way here
    Amount Limit() const { return limit_; }
    bool IsFull() const { return limit_ != noLimit && Count() == limit_; }
    bool LimitReached() const { return limit_ != noLimit && AddSaturated(Count(), queue_) >= limit_; }
    Amount AmountLeftToReachLimit() const { return limit_ == noLimit ? 0 : limit_ - Count() - queue_; }
    const SourceResourceCollection& Sources() const { return sources_; }

    // Set by the building's level. Goods already held stay, even above the limit.
    void SetLimit(Amount limit) { limit_ = limit; }

    void Add(Amount amount, BuildingId producer = BuildingId::Unknown);
    void Add(const ResourceWithSource& units) { Add(units.amount, units.sourceBuildingId); }
    void Add(const SourceResourceCollection& units);
    void Remove(Amount amount);
    void Remove(const ResourceWithSource& units);  // at most as many as are held from that producer
    void Set(Amount amount);                       // adds or removes the difference
    ResourceWithSource GetAndRemove();             // one unit

    // A unit in flight takes up room here until it lands.
    void Enqueue(Amount amount) { queue_ += amount; }
    void Dequeue(Amount amount);

    // For loading and starting over: these raise no events.
    void SetResource(std::span<const ResourceWithSource> units);
    void Reset();

    bool infinite = false;  // gives and takes without changing its count

    // Raised once for each producer concerned. The storage already holds the new count.
    Event<const StorageChange&> AddedOrRemoved;
    // Raised when the storage becomes full.
    Event<> OnStorageFull;

private:
    void Change(Amount amount, BuildingId producer);

    ResourceId resource_;
    Amount count_ = 0;
    Amount queue_ = 0;
    Amount limit_;
    SourceResourceCollection sources_;
};

}  // namespace mapwright
