#pragma once
#include <deque>

#include "shell/ui/ScreenStack.h"

namespace mapwright {

// While a lock lives, only windows of the kinds that it or another lock names may open. A lock that names none holds
// back every window.
using NavigationLock = std::shared_ptr<const std::vector<bool (*)(const Window&)>>;

template <class T>
struct FoundOrOpened {
    bool opened;  // it wasn't open before
    std::shared_ptr<T> window;
};

namespace navigator_detail {
template <class T>
auto Result() {
    if constexpr (requires(T& window) { window.result; }) return decltype(T::result)();
}
}  // namespace navigator_detail
template <class T>
using WindowResult = decltype(navigator_detail::Result<T>());

// Opens, finds and awaits windows for every feature: by their class, or by another of their names in the window table.
//
//     auto shop = co_await navigator.ShowWindow<ShopWindow>(shopData);  // open, with the focus
//     if (co_await navigator.Show<ConfirmWindow>(question)) Buy();      // closed, this is its result
//
// Data goes to the window's `SetData` before it shows. A window that a lock holds back opens later: once it is allowed
// to and no other window is open, in the order of the calls, even if the caller has ended by then.
class Navigator {
public:
    explicit Navigator(ScreenStack& stack) : WindowOpen(stack.Pushed), WindowClose(stack.Popped), stack_(stack) {}

    // Raised when a window has been added to or removed from the open ones, before it shows or hides.
    Event<Window&>& WindowOpen;
    Event<Window&>& WindowClose;

    // Opens the window, waits until it is closed and returns its `result` of that moment, if it has one.
    template <class T, class... Data>
    Flow<WindowResult<T>> Show(Data... data) {
        const auto opening = OpeningOf<T>(WindowBelow::Stays, std::move(data)...);
        OneShot<WindowResult<T>> result;
        const auto taking = opening->Hidden.Connect([&](Window& window) {
            if constexpr (std::is_void_v<WindowResult<T>>)
                result.Complete();
            else
                result.Complete(dynamic_cast<T&>(window).result);
        });
        co_await Open(opening);
        co_await result;
        co_await NextFrame();
        co_return co_await result;
    }

    // Returns the window one frame after it has got the focus. It stays loaded while the caller keeps the result.
    template <class T, class... Data>
    Flow<std::shared_ptr<T>> ShowWindow(Data... data) {
        return Open<T>(WindowBelow::Stays, std::move(data)...);
    }
    template <class T, class... Data>
    Flow<std::shared_ptr<T>> ShowWindowAndCloseCurrent(Data... data) {
        Back();
        co_return co_await Open<T>(WindowBelow::Stays, std::move(data)...);
    }
    // The current window shows again once the new one has closed.
    template <class T, class... Data>
    Flow<std::shared_ptr<T>> ShowWindowAndHideCurrent(Data... data) {
        return Open<T>(WindowBelow::IsHidden, std::move(data)...);
    }
    // If such a window is open already, these return it.
    template <class T, class... Data>
    Flow<FoundOrOpened<T>> ShowWindowIfNotOpen(Data... data) {
        return FindOrOpen<T>(WindowBelow::Stays, std::move(data)...);
    }
    template <class T, class... Data>
    Flow<FoundOrOpened<T>> ShowWindowIfNotOpenAndHideCurrent(Data... data) {
        return FindOrOpen<T>(WindowBelow::IsHidden, std::move(data)...);
    }

    void Back() { stack_.Pop(); }
    void CloseAll() { stack_.PopAll(); }
    // Closes the top window if it has that name.
    template <class T>
    bool TryClose() {
        if (!CurrentScreen() || !CurrentScreen()->Row().HasName(typeid(T))) return false;
        Back();
        return true;
    }
    // Closes the topmost window of that kind and all windows over it.
    template <class T>
    void BackTo() {
        const auto target = std::dynamic_pointer_cast<Window>(TryGetControllerInHistory<T>());
        while (target && stack_.Contains(*target)) Back();
    }
    template <class T>
    void BackToAndClose() {
        BackTo<T>();
        TryClose<T>();
    }

    // Whether the scene has such a window at all, open or not.
    template <class T>
    bool HasWindow() const {
        return std::ranges::any_of(stack_.Table(), [](auto* row) { return row->HasName(typeid(T)); });
    }
    bool IsAnyWindowOpened() const { return stack_.Count() > 0; }
    Window* CurrentScreen() const { return stack_.Current(); }
    Window* PreviousScreen() const { return stack_.At(1); }
    template <class T>
    T* TryGetTopScreen() const {
        return dynamic_cast<T*>(CurrentScreen());
    }
    // The topmost open window of that kind.
    template <class T>
    std::shared_ptr<T> TryGetControllerInHistory() const {
        return stack_.Find<T>();
    }
    template <class T>
    bool IsControllerActiveInHistory() const {
        return stack_.Find<T>() != nullptr;
    }

    Flow<> AwaitAllWindowsClose();
    // Returns at once if no such window is open.
    template <class T>
    Flow<> AwaitWindowClose() {
        for (int place = 0; place < stack_.Count(); ++place)
            if (auto* window = stack_.At(place); window->Row().HasName(typeid(T)))
                co_return co_await window->WaitEvent(ScreenState::Hide);
    }

    template <class... Allowed>
    [[nodiscard]] NavigationLock Lock() {
        return Lock({&IsA<Allowed>...});
    }
    // Loads a lazy window before it opens. It stays loaded while the caller keeps the result.
    template <class T>
    [[nodiscard]] std::shared_ptr<Window> Warmup() {
        return stack_.GetScreen(stack_.Row(typeid(T)));
    }

private:
    // A window that a call has asked for, until it hides.
    struct Opening {
        std::shared_ptr<Window> window;
        WindowBelow below;
        ScreenStack::GiveData prepare;
        OneShot<> leftQueue = {};
        Event<Window&> Hidden = Event<Window&>();
        Connection watching = {};
    };

    template <class T>
    static bool IsA(const Window& window) {
        return dynamic_cast<const T*>(&window) != nullptr;
    }
    template <class T, class... Data>
    std::shared_ptr<Opening> OpeningOf(WindowBelow below, Data... data) {
        auto prepare = [... data = std::move(data)](Window& window) {
            auto& target = dynamic_cast<T&>(window);
            if constexpr (!std::is_void_v<WindowResult<T>>) target.result = {};
            if constexpr (sizeof...(Data) > 0) target.SetData(data...);
        };
        return std::make_shared<Opening>(Warmup<T>(), below, std::move(prepare));
    }
    template <class T, class... Data>
    Flow<std::shared_ptr<T>> Open(WindowBelow below, Data... data) {
        const auto opening = OpeningOf<T>(below, std::move(data)...);
        co_await Open(opening);
        co_await NextFrame();
        co_return std::dynamic_pointer_cast<T>(opening->window);
    }
    template <class T, class... Data>
    Flow<FoundOrOpened<T>> FindOrOpen(WindowBelow below, Data... data) {
        if (auto open = TryGetControllerInHistory<T>()) co_return FoundOrOpened<T>{false, open};
        co_return FoundOrOpened<T>{true, co_await Open<T>(below, std::move(data)...)};
    }
    Flow<> Open(std::shared_ptr<Opening> opening);
    Flow<> WaitForScreenQueue(std::shared_ptr<Opening> opening);
    void Push(Opening& opening);
    bool IsScreenAllowedToShow(const Window& window);
    NavigationLock Lock(std::vector<bool (*)(const Window&)> allowed);

    ScreenStack& stack_;
    std::vector<std::weak_ptr<NavigationLock::element_type>> locks_;
    std::deque<const void*> delayedScreens_;
    Scope scope_;
};

}  // namespace mapwright
