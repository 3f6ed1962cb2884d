#include "shell/ui/Window.h"

#include "shell/ui/ScreenStack.h"

namespace mapwright {

void Window::Close() { stack_->Close(*this); }

void Window::OnCloseClick() {
    for (int place = stack_->Count() - 1; place >= 0; --place)
        if (auto* open = stack_->At(place); open && open->node.IsBelow(node)) open->Close();
}

Flow<> Window::WaitEvent(ScreenState state) {
    for (auto reached = state_; reached != state;) reached = co_await StateChanged.Next();
    co_await NextFrame();
}

// A scene without a navigator shows its window itself, so there is no stack.
void Window::OnRemoved() {
    if (stack_) stack_->End(*this);
}

}  // namespace mapwright
