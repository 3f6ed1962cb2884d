#pragma once
#include <algorithm>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/flow/Container.h"
#include "services/core/resources/KnownResources.h"
#include "shell/ui/Window.h"

namespace mapwright {

struct WindowOptions {
    std::string layout;     // the name of its file; by default the id
    bool lazy = false;      // freed whenever it is closed and nobody holds it
    std::string parent;     // the id of the window of which this is a page
    bool hidesHud = false;  // it fills the screen: the map's labels and the HUD are off while it is open
    std::vector<ResourceKind> bars{ResourceKind::Coin, ResourceKind::Crystal};  // shown while it is on top
    bool locksCurrencyBars = false;  // while it is open, taps on the currency bars do nothing
    std::string catalogueName;       // the name that offers use for it; by default the id
};

// A row of the window table.
struct WindowRow : WindowOptions {
    std::string id;
    std::vector<const std::type_info*> names;  // its class, and the other types that callers may ask for
    std::function<std::unique_ptr<Window>(Node& view)> make;
    std::function<void(Window&)> giveSample;  // the window's own `Sample()`, for testers and tests

    bool HasName(const std::type_info& name) const {
        return std::ranges::any_of(names, [&](auto* own) { return *own == name; });
    }
};

template <class T, class... Names>
struct WindowRowOf : WindowRow {
    WindowRowOf(const WindowRow& described, Factory<T, Node&> factory) : WindowRow(described) {
        if (layout.empty()) layout = id;
        if (catalogueName.empty()) catalogueName = id;
        names = {&typeid(T), &typeid(Names)...};
        make = factory;
        if constexpr (requires(T& window) { window.SetData(T::Sample()); })
            giveSample = [](Window& window) { static_cast<T&>(window).SetData(T::Sample()); };
    }
};

// Adds a window to the table. Analytics, purchases and rewards refer to it by its id, which therefore stays when the
// class is renamed. The names are base classes or interfaces under which code that doesn't know the class can open it
// too.
template <class T, class... Names>
void BindWindow(Container& container, std::string id, WindowOptions options = {}) {
    static_assert((std::is_base_of_v<Names, T> && ...));
    container.Bind<WindowRowOf<T, Names...>>(WindowRow{std::move(options), std::move(id)}).template As<WindowRow>();
}

}  // namespace mapwright
