#include "shell/ui/Navigator.h"

namespace mapwright {

Flow<std::shared_ptr<Window>> Navigator::Open(const WindowRow& row, WindowBelow below, ScreenStack::GiveData prepare) {
    co_await WaitForScreenQueue(row);
    auto window = stack_.GetScreen(row);
    stack_.Push(window, std::move(prepare), below);
    co_await NextFrame();
    co_return window;
}

// Nothing waits between leaving the queue and opening, so that two windows never leave it for the same moment.
Flow<> Navigator::WaitForScreenQueue(const WindowRow& row) {
    if (IsScreenAllowedToShow(row)) co_return;
    struct Place {
        explicit Place(std::deque<const void*>& delayed) : queue(delayed) { queue.push_back(this); }
        ~Place() { std::erase(queue, this); }
        bool IsFirst() const { return queue.front() == this; }
        std::deque<const void*>& queue;
    } place(delayedScreens_);
    co_await Until([&] { return IsScreenAllowedToShow(row); });
    co_await Until([&] { return place.IsFirst(); });
    co_await AwaitAllWindowsClose();
}

Flow<> Navigator::AwaitAllWindowsClose() {
    return Until([this] { return !IsAnyWindowOpened(); });
}

bool Navigator::IsScreenAllowedToShow(const WindowRow& row) {
    std::erase_if(locks_, [](auto& lock) { return lock.expired(); });
    auto holdsBackAll = [](auto& lock) { return lock.lock()->empty(); };
    auto allows = [&](auto& lock) {
        return std::ranges::any_of(*lock.lock(), [&](auto* name) { return row.IsCalled(*name); });
    };
    return locks_.empty() || (std::ranges::none_of(locks_, holdsBackAll) && std::ranges::any_of(locks_, allows));
}

NavigationLock Navigator::Lock(std::vector<const std::type_info*> allowed) {
    auto lock = std::make_shared<NavigationLock::element_type>(std::move(allowed));
    locks_.push_back(lock);
    return lock;
}

}  // namespace mapwright
