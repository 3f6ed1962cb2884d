#pragma once
#include "engine/widgets/Buttons.h"
#include "shell/ui/Window.h"

namespace mapwright {

// A question with the buttons "Yes" and "No": `if (co_await navigator.Show<SampleQuestion>())`. The X and the back key
// say no.
class ConfirmationScreen : public Window {
public:
    using Window::Window;
    bool result = false;

protected:
    void OnFocus() override {
        focused.Add(node.Find<Button>("Yes").Clicked.Connect([this] { Answer(true); }));
        focused.Add(node.Find<Button>("No").Clicked.Connect([this] { Answer(false); }));
    }
    bool BackHandler() override { return State() == ScreenState::Focus; }

private:
    void Answer(bool isYes) {
        result = isYes;
        Close();
    }
};

}  // namespace mapwright
