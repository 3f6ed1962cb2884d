#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/flow/Event.h"

namespace mapwright {

// What every room may ask about the guides. The `GuideManager` keeps it true.
//
//     if (guides.IsAnyGuideStarted()) return;
//     features.ActivateFeature(inventory, [&] { return guides.IsGuideComplete(INVENTORY_GUIDE); }, guides.Changed);
class GuideStatus {
public:
    // One runs, or waits for its turn.
    bool IsAnyGuideStarted() const { return !running_.empty(); }
    // The name of the one that runs, or nothing.
    std::string_view Guide() const { return running_; }
    // Nobody waits for a guide that the game doesn't have: that one counts as complete.
    bool IsGuideComplete(std::string_view name) const { return !incomplete_.contains(name); }

    // With the guide's name. A running guide that is skipped completes first.
    Event<std::string_view> OnGuideStarted, OnGuideCompleted, OnGuideSkipped, OnGuideCanceled;
    // After each of them.
    Event<> Changed;

private:
    friend class GuideManager;

    std::string running_;
    std::set<std::string, std::less<>> incomplete_;
};

}  // namespace mapwright
