#pragma once
#include "shell/ui/ScreenStack.h"

namespace mapwright {

// A window with several pages, of which one is in front at a time. Its pages are the rows of the window table that name
// it as their parent, in that order; its layout has a node "Pages" for them.
class TabsScreen : public Window {
public:
    TabsScreen(Node& view, ScreenStack& stack, std::string defaultScreen)
        : Window(view), stack_(stack), defaultScreen_(std::move(defaultScreen)) {}

    int GetChildIndex(std::string_view screenId) const;  // -1 if it isn't a page of this window
    // Call this when the player has turned to that page.
    void PageChangedEventHandler(int pageIndex);

protected:
    void OnShow() override;
    void OnFocus() override;
    Node& PageContainer() override { return node.Find("Pages"); }
    // Called when another page, or a window inside it, is in front.
    virtual void ScrollTo([[maybe_unused]] int pageIndex) {}

private:
    std::vector<const WindowRow*> Children() const;
    Flow<> ShowDefaultScreen();
    Flow<> OnHistoryChanged();
    void ScrollToPageOf(const Window* screen);

    ScreenStack& stack_;
    std::string defaultScreen_;
};

// The name for windows that override `ScrollTo`, to move a marker or a paged view.
using TabsScrollScreen = TabsScreen;

}  // namespace mapwright
