#include "shell/ui/TabsScreen.h"

namespace mapwright {

std::vector<const WindowRow*> TabsScreen::Children() const {
    std::vector<const WindowRow*> pages;
    std::ranges::copy_if(stack_.Table(), std::back_inserter(pages), [&](auto* row) { return row->parent == Row().id; });
    return pages;
}

int TabsScreen::GetChildIndex(std::string_view screenId) const {
    const auto pages = Children();
    const auto page = std::ranges::find(pages, screenId, &WindowRow::id);
    return page == pages.end() ? -1 : static_cast<int>(page - pages.begin());
}

void TabsScreen::PageChangedEventHandler(int pageIndex) {
    auto page = stack_.GetScreen(*Children().at(pageIndex));
    if (page->State() != ScreenState::Focus) stack_.Replace(page);
    page->node.SetIndex(pageIndex);
}

void TabsScreen::OnShow() {
    shown.Add(stack_.Changed.Connect([this] { shown.Start(OnHistoryChanged()); }));
}

void TabsScreen::OnFocus() { shown.Start(ShowDefaultScreen()); }

Flow<> TabsScreen::ShowDefaultScreen() {
    co_await EndOfFrame();
    if (stack_.Current() != this) co_return;
    if (defaultScreen_.empty()) throw std::invalid_argument("Default screen is not set in " + Row().id);
    stack_.Replace(stack_.GetScreen(stack_.Row(defaultScreen_)));
    ScrollToPageOf(stack_.Current());
}

// The pages stay visible under a window that isn't one of them.
Flow<> TabsScreen::OnHistoryChanged() {
    co_await EndOfFrame();
    auto* target = stack_.Current();
    const bool isOutside = target && GetChildIndex(target->Row().id) < 0;
    int index = 0;
    for (auto* row : Children()) {
        auto page = stack_.GetScreen(*row);
        page->node.SetIndex(index++);
        if (!isOutside) stack_.HideFor(*page, target);
    }
    ScrollToPageOf(target);
}

void TabsScreen::ScrollToPageOf(const Window* screen) {
    for (; screen; screen = screen->Parent())
        if (const int index = GetChildIndex(screen->Row().id); index >= 0) return ScrollTo(index);
}

}  // namespace mapwright
