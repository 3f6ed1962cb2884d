#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>

#include "engine/flow/Event.h"

namespace mapwright {

// The state of the guides, for all modules. The `GuideManager` keeps it up to date.
//
//     if (guides.IsAnyGuideStarted()) return;
//     features.ActivateFeature(inventory, [&] { return guides.IsGuideComplete(INVENTORY_GUIDE); }, guides.Changed);
class GuideStatus {
public:
    // Also true while a started guide still waits for windows to close.
    bool IsAnyGuideStarted() const { return !running_.empty(); }
    // The name of the running guide; empty if none is running.
    std::string_view Guide() const { return running_; }
    // A guide that the game doesn't have counts as complete, so that nothing waits for it.
    bool IsGuideComplete(std::string_view name) const { return !incomplete_.contains(name); }

    // Raised with the guide's name. If a running guide is skipped, OnGuideCompleted comes first.
    Event<std::string_view> OnGuideStarted, OnGuideCompleted, OnGuideSkipped, OnGuideCanceled;
    // Raised after each of the events above.
    Event<> Changed;

private:
    friend class GuideManager;

    std::string running_;
    std::set<std::string, std::less<>> incomplete_;
};

}  // namespace mapwright
