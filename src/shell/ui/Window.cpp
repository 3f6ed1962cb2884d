#include "shell/ui/Window.h"

#include "shell/ui/ScreenStack.h"

namespace mapwright {

void Window::Close() { stack_->Close(*this); }

Flow<> Window::WaitEvent(ScreenState state) {
    for (auto reached = state_; reached != state;) reached = co_await StateChanged.Next();
    co_await NextFrame();
}

void Window::OnRemoved() { stack_->End(*this); }

}  // namespace mapwright
