#pragma once
#include <memory>
#include <ranges>
#include <unordered_map>
#include <vector>

#include "shell/ui/WindowTable.h"

namespace mapwright {

// What happens to the window below when another one opens.
enum class WindowBelow { Stays, IsHidden };

// The open windows, the latest on top, and the states that each goes through from showing to hiding. Features use the
// Navigator instead.
//
// A page never shows without the window that it belongs to, and a window that two pages share stays as it is when one
// page replaces the other.
class ScreenStack {
public:
    // Builds a window's layout, inactive, in the given node, or by default in the node for all windows.
    using BuildView = std::function<Node*(const std::string& layout, Node* parent)>;

    ScreenStack(std::vector<WindowRow*> table, BuildView buildView);

    // Raised when the stack has changed, before the windows show or hide.
    Event<Window&> Pushed, Popped;
    Event<Window&, Window&> Replaced;  // the old one, the new one
    Event<> Changed;

    int Count() const { return static_cast<int>(open_.size()); }
    Window* Current() const { return At(0); }
    Window* At(int placeFromTop) const;
    bool Contains(const Window& window) const;
    bool IsAnyOpen(bool WindowOptions::* option) const;  // that has this option
    // The topmost window of that kind.
    template <class T>
    std::shared_ptr<T> Find() const {
        for (auto& open : open_ | std::views::reverse)
            if (auto found = std::dynamic_pointer_cast<T>(open.window)) return found;
        return nullptr;
    }

    // Returns the row with that name; if several have it, the latest. An unknown name is a mistake in the program.
    const WindowRow& Row(const std::type_info& name) const;
    const WindowRow& Row(std::string_view id) const;
    const std::vector<WindowRow*>& Table() const { return table_; }
    void Register(WindowRow& row);  // a second one with the same id is a mistake too
    void Unregister(WindowRow& row) { std::erase(table_, &row); }
    // Returns the only window of that row, and creates it if necessary. It stays loaded while it is open or a caller
    // keeps it; without `lazy`, forever.
    std::shared_ptr<Window> GetScreen(const WindowRow& row);

    // Called before the window shows. `Push` and `Replace` give nothing to a window that is on top already.
    using GiveData = std::function<void(Window&)>;
    // Opens the window on top, with its data. If it is already open further below, it is closed there first, which ends
    // the waits for its closing.
    void Push(std::shared_ptr<Window> window, GiveData giveData = {}, WindowBelow below = WindowBelow::Stays);
    // Like `Push`, but replaces the top window.
    void Replace(std::shared_ptr<Window> window, GiveData giveData = {});
    // Closes all windows over this one or, if it isn't open yet, all windows, and opens it.
    void ReplaceTo(std::shared_ptr<Window> window, GiveData giveData = {});
    void Pop();
    void PopAll() { PopAll(nullptr); }
    void Close(Window& window);

    // Hides a page to make way for another one. It keeps its place among the open windows if it has one.
    void HideFor(Window& page, Window* next);

    // Closes all open windows and opens them again from the present layout files, with the same data.
    void Reload();

    // The top window decides whether it closes.
    void PressBack();

private:
    friend Window;
    struct OpenWindow {
        std::shared_ptr<Window> window;
        WindowBelow below;
        GiveData giveData;
    };
    struct Slot {
        std::weak_ptr<Window> loaded;
        std::shared_ptr<Window> kept;
    };

    std::shared_ptr<Window> Create(const WindowRow& row);
    bool IsOpenAlready(const Window& window) const;
    void PopAll(Window* next);
    std::shared_ptr<Window> Take(Window& window);
    void UpdateOpacity();

    void ShowAndFocus(Window& window);
    void Show(Window& window);
    void Focus(Window& window);
    void Blur(Window* window, Window* next);
    void Hide(Window& window, Window* next, const std::function<void()>& whenHidden = {});
    void Enter(Window& window, ScreenState state);
    void FadeAway(Window& window);
    void End(Window& window);

    std::vector<WindowRow*> table_;
    BuildView buildView_;
    std::vector<OpenWindow> open_;
    std::unordered_map<const WindowRow*, Slot> slots_;
};

}  // namespace mapwright
