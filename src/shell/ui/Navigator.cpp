#include "shell/ui/Navigator.h"

#include "shell/ui/FreeScreen.h"

namespace mapwright {

Flow<> Navigator::Open(std::shared_ptr<Opening> opening) {
    if (IsScreenAllowedToShow(*opening->window)) co_return Push(*opening);
    scope_.Start(WaitForScreenQueue(opening));
    co_await opening->leftQueue;
}

// Opens the window in the same step in which it leaves the queue, so that two windows never open at the same moment.
Flow<> Navigator::WaitForScreenQueue(std::shared_ptr<Opening> opening) {
    struct Place {
        explicit Place(std::deque<const void*>& delayed) : queue(delayed) { queue.push_back(this); }
        ~Place() { std::erase(queue, this); }
        bool IsFirst() const { return queue.front() == this; }
        std::deque<const void*>& queue;
    } place(delayedScreens_);
    co_await Until([&] { return IsScreenAllowedToShow(*opening->window); });
    co_await Until([&] { return place.IsFirst(); });
    co_await AwaitAllWindowsClose();
    Push(*opening);
    opening->leftQueue.Complete();
}

void Navigator::Push(Opening& opening) {
    opening.watching = opening.window->StateChanged.Connect([&opening](ScreenState state) {
        if (state == ScreenState::Hide) opening.Hidden.Raise(*opening.window);
    });
    stack_.Push(opening.window, opening.prepare, opening.below);
}

// Waits a few frames longer, so that a window that the last one leads to opens before callers continue.
Flow<> Navigator::AwaitAllWindowsClose() {
    while (IsAnyWindowOpened()) {
        co_await Until([this] { return !IsAnyWindowOpened(); });
        for (int frame = 0; frame < framesForWhatFollows && !IsAnyWindowOpened(); ++frame) co_await NextFrame();
    }
}

bool Navigator::IsScreenAllowedToShow(const Window& window) {
    std::erase_if(locks_, [](auto& lock) { return lock.expired(); });
    auto holdsBackAll = [](auto& lock) { return lock.lock()->empty(); };
    auto allows = [&](auto& lock) {
        return std::ranges::any_of(*lock.lock(), [&](auto* isOfKind) { return isOfKind(window); });
    };
    return locks_.empty() || (std::ranges::none_of(locks_, holdsBackAll) && std::ranges::any_of(locks_, allows));
}

NavigationLock Navigator::Lock(std::vector<bool (*)(const Window&)> allowed) {
    auto lock = std::make_shared<NavigationLock::element_type>(std::move(allowed));
    locks_.push_back(lock);
    return lock;
}

}  // namespace mapwright
