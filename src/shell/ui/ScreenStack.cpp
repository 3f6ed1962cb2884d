#include "shell/ui/ScreenStack.h"

#include <ranges>

#include "engine/base/Log.h"
#include "engine/widgets/Buttons.h"

namespace mapwright {
namespace {

// Returns the windows that contain this one, nearest first.
std::vector<Window*> ParentsOf(const Window* window) {
    std::vector<Window*> parents;
    for (auto* parent = window ? window->Parent() : nullptr; parent; parent = parent->Parent())
        parents.push_back(parent);
    return parents;
}

bool Has(const std::vector<Window*>& windows, const Window& window) { return std::ranges::count(windows, &window) > 0; }

bool IsHidden(const Window& window) {
    return window.State() == ScreenState::None || window.State() == ScreenState::Hide;
}

void PopUp(Node& view) {
    auto* panel = view.TryFind("Panel");
    if (!panel) return;
    // Set at once: a window that a flow opens is drawn before its tweens take their first step.
    panel->drawnScale = 0.85f;
    panel->alpha = 0;
    Animate(*panel, panel->drawnScale, 1, 0.25f, {.ease = Ease::OutBack});
    Animate(*panel, panel->alpha, 1, 0.1f);
}

}  // namespace

ScreenStack::ScreenStack(std::vector<WindowRow*> table, BuildView buildView) : buildView_(std::move(buildView)) {
    for (auto* row : table) Register(*row);
}

// --- The table and its windows

void ScreenStack::Register(WindowRow& row) {
    if (std::ranges::count(table_, row.id, &WindowRow::id) > 0)
        throw std::logic_error(fmt::format("Screen controller with type '{}' already registered.", row.id));
    table_.push_back(&row);
}

// If several rows share a name, the latest counts, as in the container.
const WindowRow& ScreenStack::Row(const std::type_info& name) const {
    for (auto* row : table_ | std::views::reverse)
        if (row->HasName(name)) return *row;
    throw std::logic_error(fmt::format("Screen config for '{}' screen type not found.", TypeName(name)));
}

const WindowRow& ScreenStack::Row(std::string_view id) const {
    auto row = std::ranges::find(table_, id, &WindowRow::id);
    if (row == table_.end()) throw std::logic_error(fmt::format("Screen config with id: '{}' not found.", id));
    return **row;
}

std::shared_ptr<Window> ScreenStack::GetScreen(const WindowRow& row) {
    auto& slot = slots_[&row];
    auto window = slot.loaded.lock();
    if (!window) slot.loaded = window = Create(row);
    if (!row.lazy) slot.kept = window;
    return window;
}

std::shared_ptr<Window> ScreenStack::Create(const WindowRow& row) {
    auto parent = row.parent.empty() ? nullptr : GetScreen(Row(row.parent));
    auto& view = *buildView_(row.layout, parent ? &parent->PageContainer() : nullptr);
    auto& window = view.Add(row.make(view));
    window.stack_ = this;
    window.row_ = &row;
    window.parent_ = parent.get();
    std::shared_ptr<Window> shared(&window, [view = Handle<Node>(view), parent](Window*) {
        if (view) view->Remove();
    });
    if (auto* close = view.TryFind("Close"))
        view.LifeScope().Add(close->Get<Button>().Clicked.Connect([&window] { window.OnCloseClick(); }));
    window.OnCreate();
    return shared;
}

// --- The stack

Window* ScreenStack::At(int placeFromTop) const {
    return placeFromTop < Count() ? open_[open_.size() - 1 - placeFromTop].window.get() : nullptr;
}

bool ScreenStack::Contains(const Window& window) const {
    return std::ranges::any_of(open_, [&](auto& open) { return open.window.get() == &window; });
}

bool ScreenStack::IsAnyOpen(bool WindowOptions::* option) const {
    return std::ranges::any_of(open_, [&](auto& open) { return open.window->Row().*option; });
}

bool ScreenStack::IsOpenAlready(const Window& window) const {
    if (!Contains(window)) return false;
    Log::Info("Navigation", "Something went wrong. Screen {} is already in the stack", window.Row().id);
    return true;
}

// The player can open a window, such as the shop, again from one that lies over it. Then the window moves to the top,
// with its new data.
void ScreenStack::Push(std::shared_ptr<Window> window, GiveData giveData, WindowBelow below) {
    if (window.get() == Current()) return;
    if (IsOpenAlready(*window)) Close(*window);
    Blur(Current(), window.get());
    if (giveData) giveData(*window);
    window->node.MoveToFront();
    open_.push_back({window, below, std::move(giveData)});
    UpdateOpacity();
    Pushed.Raise(*window);
    Changed.Raise();
    ShowAndFocus(*window);
}

void ScreenStack::Replace(std::shared_ptr<Window> window, GiveData giveData) {
    if (window.get() == Current()) return;
    if (IsOpenAlready(*window)) Close(*window);
    if (open_.empty()) return Push(window, std::move(giveData));
    auto old = std::exchange(open_.back().window, window);
    open_.back().giveData = giveData;
    window->node.MoveToFront();
    UpdateOpacity();
    Replaced.Raise(*old, *window);
    Changed.Raise();
    Blur(old.get(), window.get());
    Hide(*old, window.get());
    if (giveData) giveData(*window);
    ShowAndFocus(*window);
}

void ScreenStack::ReplaceTo(std::shared_ptr<Window> window, GiveData giveData) {
    if (!Contains(*window)) {
        PopAll(window.get());
        return Push(window, std::move(giveData));
    }
    while (Contains(*window) && Current() != window.get()) {
        Blur(Current(), window.get());
        Hide(*Current(), window.get());
        Take(*Current());
    }
    if (giveData) giveData(*window);
    ShowAndFocus(*window);
}

void ScreenStack::Pop() {
    if (Current()) Close(*Current());
}

void ScreenStack::Close(Window& window) {
    if (!Contains(window)) return;
    auto closed = Take(window);
    Blur(&window, Current());
    Hide(window, Current(), [this] {
        if (Current()) ShowAndFocus(*Current());
    });
}

void ScreenStack::PopAll(Window* next) {
    while (Current()) {
        auto closed = Take(*Current());
        auto* against = next ? next : Current();
        Blur(closed.get(), against);
        Hide(*closed, against);
    }
}

std::shared_ptr<Window> ScreenStack::Take(Window& window) {
    auto open = std::ranges::find(open_, &window, [](auto& entry) { return entry.window.get(); });
    auto taken = std::move(open->window);
    open_.erase(open);
    UpdateOpacity();
    Popped.Raise(window);
    Changed.Raise();
    return taken;
}

// A window that nothing hides is opaque, whatever was shown over it before.
void ScreenStack::UpdateOpacity() {
    for (std::size_t i = 0; i < open_.size(); ++i) {
        const bool hidden = i + 1 < open_.size() && open_[i + 1].below == WindowBelow::IsHidden;
        open_[i].window->node.alpha = hidden ? 0 : 1;
    }
}

void ScreenStack::HideFor(Window& page, Window* next) {
    Blur(&page, next);
    if (page.State() == ScreenState::Blur) Hide(page, next);
}

void ScreenStack::Reload() {
    const auto open = open_;
    PopAll();
    slots_.clear();
    for (auto& [window, below, giveData] : open) Push(GetScreen(window->Row()), giveData, below);
}

void ScreenStack::PressBack() {
    if (Current() && Current()->BackHandler()) Pop();
}

// --- The states

// A listener to the stack's events may have closed the window already, and the window may close itself as it shows.
void ScreenStack::ShowAndFocus(Window& window) {
    if (Contains(window)) Show(window);
    if (Contains(window)) Focus(window);
}

void ScreenStack::Show(Window& window) {
    if (!IsHidden(window)) return;
    for (auto* parent : ParentsOf(&window) | std::views::reverse)
        if (IsHidden(*parent)) Enter(*parent, ScreenState::Show);
    if (Contains(window)) Enter(window, ScreenState::Show);
}

void ScreenStack::Focus(Window& window) {
    auto waitsForFocus = [](auto& screen) {
        return screen.State() == ScreenState::Show || screen.State() == ScreenState::Blur;
    };
    if (!waitsForFocus(window)) return;
    for (auto* parent : ParentsOf(&window) | std::views::reverse)
        if (waitsForFocus(*parent)) Enter(*parent, ScreenState::Focus);
    Enter(window, ScreenState::Focus);
    if (Current() && Current() != &window && !Has(ParentsOf(Current()), window)) Blur(&window, Current());
}

void ScreenStack::Blur(Window* window, Window* next) {
    if (!window || window == next || window->State() != ScreenState::Focus) return;
    const auto staying = ParentsOf(next);
    if (!Has(staying, *window)) Enter(*window, ScreenState::Blur);
    for (auto* parent : ParentsOf(window))
        if (!Has(staying, *parent) && (parent->State() == ScreenState::Show || parent->State() == ScreenState::Focus))
            Enter(*parent, ScreenState::Blur);
}

void ScreenStack::Hide(Window& window, Window* next, const std::function<void()>& whenHidden) {
    if (&window != next && window.State() != ScreenState::Focus) {
        const auto staying = ParentsOf(next);
        if (!Has(staying, window)) {
            Enter(window, ScreenState::Hide);
            if (whenHidden) whenHidden();
        }
        for (auto* parent : ParentsOf(&window))
            if (!Has(staying, *parent) && !IsHidden(*parent)) Enter(*parent, ScreenState::Hide);
    } else if (whenHidden) {
        whenHidden();
    }
}

// The shared part runs before the window's own handler when the window appears, and after it when the window goes.
void ScreenStack::Enter(Window& window, ScreenState state) {
    const bool wasHidden = IsHidden(window);
    window.state_ = state;
    auto& view = window.node;
    switch (state) {
        case ScreenState::Show:
            window.leaving_.Stop();
            view.alpha = 1;
            view.catchesTouches = false;
            view.SetActive(true);
            PopUp(view);
            window.shown = Scope();
            window.OnShow();
            break;
        case ScreenState::Focus:
            view.catchesTouches = true;
            window.focused = Scope();
            window.OnFocus();
            break;
        case ScreenState::Blur:
            window.OnBlur();
            window.focused.End();
            view.catchesTouches = false;
            break;
        case ScreenState::Hide:
            if (wasHidden) break;  // it was closed before it showed
            window.OnHide();
            window.shown.End();
            FadeAway(window);
            break;
        case ScreenState::None:
            break;
    }
    if (window.state_ == state) window.StateChanged.Raise(state);
}

// Fades out the window, which stays loaded until then.
void ScreenStack::FadeAway(Window& window) {
    auto& view = window.node;
    if (auto* panel = view.TryFind("Panel")) Animate(*panel, panel->drawnScale, 0.92f, 0.15f);
    if (auto loaded = slots_[window.row_].loaded.lock())
        window.leaving_ = Animate(view, view.alpha, 0, 0.15f).OnComplete([loaded] { loaded->node.SetActive(false); });
    else
        view.SetActive(false);
}

// A window that is removed with its scene still goes through its remaining states.
void ScreenStack::End(Window& window) {
    if (window.State() == ScreenState::Focus) Enter(window, ScreenState::Blur);
    if (!IsHidden(window)) Enter(window, ScreenState::Hide);
    window.OnRemove();
}

}  // namespace mapwright
