#pragma once
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

// The base of windows that turn cards over one by one, with the layout `CardRevealWindow`. A tap anywhere finishes the
// current animation, the next tap continues, and "Skip" ends everything. The windows close by themselves.
class CardRevealWindow : public Window, public IDisableBuildingSound {
public:
    using Window::Window;

protected:
    void OnShow() final;
    // Starts when the window is shown, and closes it at the end.
    virtual Flow<> Present() = 0;
    virtual void OnSkip() = 0;

    Event<>& Taps();
    Node& Cards() { return node.Find("Cards"); }  // where they lie
    Flow<> Play(Tween sequence);
    void CompleteSequence() { currentSequence_.Complete(); }
    // Waits for a tap, or for a few seconds. While another window covers this one, it keeps waiting.
    Flow<> Rest();

private:
    Tween currentSequence_;
};

}  // namespace mapwright
