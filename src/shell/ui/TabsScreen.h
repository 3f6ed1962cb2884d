#pragma once
#include "shell/ui/ScreenStack.h"

namespace mapwright {

// A window of which one page is in front at a time. Its pages are the rows of the window table that name it as their
// parent, in that order; its layout has a node "Pages" for them.
class TabsScreen : public Window {
public:
    TabsScreen(Node& view, ScreenStack& stack, std::string defaultScreen)
        : Window(view), stack_(stack), defaultScreen_(std::move(defaultScreen)) {}

    int GetChildIndex(std::string_view screenId) const;  // -1 for what is no page of it
    // The player has turned to that page.
    void PageChangedEventHandler(int pageIndex);

protected:
    void OnShow() override;
    void OnFocus() override;
    Node& PageContainer() override { return node.Find("Pages"); }
    // Another page is in front, or a window inside it.
    virtual void ScrollTo([[maybe_unused]] int pageIndex) {}

private:
    std::vector<const WindowRow*> Children() const;
    Flow<> ShowDefaultScreen();
    Flow<> OnHistoryChanged();
    void ScrollToPageOf(const Window* screen);

    ScreenStack& stack_;
    std::string defaultScreen_;
};

// One that overrides `ScrollTo`, to move a marker or a paged view.
using TabsScrollScreen = TabsScreen;

}  // namespace mapwright
