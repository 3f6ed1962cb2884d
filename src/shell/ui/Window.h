#pragma once
#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class ScreenStack;
struct WindowRow;

enum class ScreenState { None, Show, Hide, Focus, Blur };

// A window, or a page inside one. Its layout defines how it looks, and a class derived from this one what it does. The
// same window can be opened any number of times, through the Navigator. One line registers it:
//
//     BindWindow<ConfirmWindow>(container, "ConfirmWindow");
//
//     class ConfirmWindow : public Window {
//     public:
//         ConfirmWindow(Node& view, WalletService& wallet);
//         void SetData(Question question);  // given when it opens, before it shows
//         static Question Sample();         // something to show in tests and previews
//         bool result = false;              // what `co_await navigator.Show<ConfirmWindow>(question)` gives
//     };
class Window : public Component {
public:
    explicit Window(Node& view) : Component(view) {}

    ScreenState State() const { return state_; }
    const WindowRow& Row() const { return *row_; }
    Window* Parent() const { return parent_; }

    // Closes this window, wherever it lies among the open ones.
    void Close();
    // Waits until one frame after the window has reached the state, or until the next frame if it is already in it.
    Flow<> WaitEvent(ScreenState state);
    Event<ScreenState> StateChanged;

protected:
    friend ScreenStack;
    virtual void OnCreate() {}
    virtual void OnShow() {}
    virtual void OnFocus() {}
    virtual void OnBlur() {}
    virtual void OnHide() {}
    virtual void OnRemove() {}
    // Called for a tap on the layout's button "Close", the red X. Closes the window, with its open pages.
    virtual void OnCloseClick();
    // Whether the back key may close the window now.
    virtual bool BackHandler() { return false; }
    // Where the pages that belong to this window are put.
    virtual Node& PageContainer() { return node; }

    Scope shown;    // from showing to hiding: what the window does, even while another one lies over it
    Scope focused;  // from focus to blur: what it listens to

private:
    void OnRemoved() final;

    ScreenStack* stack_ = nullptr;
    const WindowRow* row_ = nullptr;
    Window* parent_ = nullptr;
    ScreenState state_ = ScreenState::None;
    Tween leaving_;
};

}  // namespace mapwright
