#pragma once
#include "shell/ui/ScreenStack.h"

namespace mapwright {

// Adds windows to the window table, and removes them when it is destroyed. Windows that were created in the meantime
// may outlive it, so their rows must last as long as the scene.
class NavigationContext {
public:
    NavigationContext(std::vector<WindowRow*> rows, ScreenStack& stack) : rows_(std::move(rows)), stack_(stack) {
        for (auto* row : rows_) stack_.Register(*row);
    }
    ~NavigationContext() {
        for (auto* row : rows_) stack_.Unregister(*row);
    }
    NavigationContext(const NavigationContext&) = delete;
    NavigationContext& operator=(const NavigationContext&) = delete;

private:
    std::vector<WindowRow*> rows_;
    ScreenStack& stack_;
};

}  // namespace mapwright
