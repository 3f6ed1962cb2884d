#pragma once
#include <memory>
#include <vector>

#include "engine/flow/Flow.h"

namespace mapwright {

// One event for each signal struct, found by its type: signals.Get<MapOpenTileSignal>().Raise({hex}).
class Signals {
public:
    template <class Signal>
    Event<Signal>& Get() {
        static const size_t index = count_++;
        if (index >= events_.size()) events_.resize(index + 1);
        if (!events_[index]) events_[index] = std::make_shared<Event<Signal>>();
        return *static_cast<Event<Signal>*>(events_[index].get());
    }

private:
    static inline size_t count_ = 0;
    std::vector<std::shared_ptr<void>> events_;
};

}  // namespace mapwright
