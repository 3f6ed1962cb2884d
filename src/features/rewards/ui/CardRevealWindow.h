#pragma once
#include "shell/ui/IDisableBuildingSound.h"
#include "shell/ui/Window.h"

namespace mapwright {

// What the windows share that turn cards over one by one, on the layout `CardRevealWindow`: a tap anywhere hurries what
// moves, the next one goes on, and "Skip" ends it all. They close by themselves.
class CardRevealWindow : public Window, public IDisableBuildingSound {
public:
    using Window::Window;

protected:
    void OnShow() final;
    // Runs from the showing on, and closes the window at its end.
    virtual Flow<> Present() = 0;
    virtual void OnSkip() = 0;

    Event<>& Taps();
    Node& Cards() { return node.Find("Cards"); }  // where they lie
    Flow<> Play(Tween sequence);
    void CompleteSequence() { currentSequence_.Complete(); }
    // Until a tap, or for a while. Nothing goes on under another window.
    Flow<> Rest();

private:
    Tween currentSequence_;
};

}  // namespace mapwright
