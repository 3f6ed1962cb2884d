#include "debug/console/CheatRow.h"

#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Bars.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/List.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {
namespace {

template <class T, class Function>
void UseOn(Event<T>& event, CheatRow& row, Function toText) {
    row.node.LifeScope().Add(event.Connect([&row, toText](T value) { row.Use(toText(value)); }));
}
void UseOnClick(Button& button, CheatRow& row, const char* value) {
    row.node.LifeScope().Add(button.Clicked.Connect([&row, value] { row.Use(value); }));
}

// --- Buttons, texts and toggles

void ConnectButton(CheatRow& row) { UseOnClick(row.node.Get<Button>(), row, ""); }

// A tap clears the field, ready for a new text.
void ConnectInput(CheatRow& row) {
    auto& field = row.node.Find<InputField>("Value");
    UseOn(field.Submitted, row, [](const std::string& text) { return text; });
    row.node.LifeScope().Add(field.FocusChanged.Connect([&field](bool hasFocus) {
        if (hasFocus) field.Write("");
    }));
}

void ShowLabel(Node& node, const Cheat& cheat) { node.Get<Text>().Set(cheat.shown); }

void ConnectToggle(CheatRow& row) { UseOn(row.node.Get<Toggle>().Changed, row, cheat::ToText<bool>); }
void ShowToggle(Node& node, const Cheat& cheat) { node.Get<Toggle>().Set(cheat.shown == "1"); }

// --- Sliders

// Halves are rounded to even.
std::string ValueAt(const CheatWidget& widget, float part) {
    const float value = std::lerp(widget.minimum, widget.maximum, part);
    return widget.isWhole ? fmt::to_string(std::lrint(value)) : fmt::to_string(value);
}

std::string ToSliderText(const Cheat& cheat, float value) {
    const float range = std::abs(cheat.widget.maximum - cheat.widget.minimum);
    return cheat.widget.isWhole ? cheat.shown : fmt::format("{:.{}f}", value, range <= 10 ? 2 : range <= 100 ? 1 : 0);
}

void ConnectSlider(CheatRow& row) {
    const auto& widget = row.Shown().widget;
    row.node.Find<Text>("Minimum").Set(fmt::to_string(widget.minimum));
    row.node.Find<Text>("Maximum").Set(fmt::to_string(widget.maximum));
    auto& slider = row.node.Find<Slider>("Slider");
    if (widget.isWhole) slider.steps = static_cast<int>(widget.maximum - widget.minimum);
    UseOn(slider.Changed, row, [&widget](float part) { return ValueAt(widget, part); });
}
void ShowSlider(Node& node, const Cheat& cheat) {
    const auto& widget = cheat.widget;
    const auto value = ReadNumber<float>(cheat.shown).value_or(widget.minimum);
    node.Find<Text>("Value").Set(ToSliderText(cheat, value));
    const float range = widget.maximum - widget.minimum;
    node.Find<Slider>("Slider").value = range > 0 ? std::clamp((value - widget.minimum) / range, 0.f, 1.f) : 0;
}

// --- Values between two buttons, and choices

void ConnectSelector(CheatRow& row) {
    UseOnClick(row.node.Find<Button>("Minus"), row, "-");
    UseOnClick(row.node.Find<Button>("Plus"), row, "+");
}
void ShowSteps(Node& node, const Cheat& cheat) {
    node.Find("Minus").interactable = node.Find("Plus").interactable = !cheat.isLoading;
}
void ShowValue(Node& node, const Cheat& cheat) { node.Find<Text>("Value").Set(cheat.shown); }
void ShowSelector(Node& node, const Cheat& cheat) {
    ShowValue(node, cheat);
    ShowSteps(node, cheat);
}

// If nothing is typed, the field shows the old value again.
void ConnectCurrency(CheatRow& row) {
    ConnectSelector(row);
    ConnectInput(row);
}
void ShowCurrency(Node& node, const Cheat& cheat) {
    if (auto& field = node.Find<InputField>("Value"); !field.HasFocus()) field.Write(cheat.shown);
    ShowSteps(node, cheat);
}

void ConnectDropdown(CheatRow& row) {
    row.node.LifeScope().Add(row.node.Get<Button>().Clicked.Connect([&row] { row.OpenChoices(); }));
}

void ShowNothing(Node&, const Cheat&) {}
void ConnectNothing(CheatRow&) {}

// How the kinds of cheats differ; `widget` names the widget to copy.
struct Look {
    CheatKind kind;
    std::string_view widget;
    CheatLayout layout;
    void (*connect)(CheatRow&);
    void (*show)(Node&, const Cheat&);
};
constexpr Look looks[] = {
    {CheatKind::Button, "Button", CheatLayout::Grid, ConnectButton, ShowNothing},
    {CheatKind::Input, "Input", CheatLayout::Grid, ConnectInput, ShowNothing},
    {CheatKind::Toggle, "Toggle", CheatLayout::Grid, ConnectToggle, ShowToggle},
    {CheatKind::Label, "Label", CheatLayout::Line, ConnectNothing, ShowLabel},
    {CheatKind::Slider, "Slider", CheatLayout::Line, ConnectSlider, ShowSlider},
    {CheatKind::Selector, "Selector", CheatLayout::Grid, ConnectSelector, ShowSelector},
    {CheatKind::Currency, "Currency", CheatLayout::Grid, ConnectCurrency, ShowCurrency},
    {CheatKind::Dropdown, "Dropdown", CheatLayout::Grid, ConnectDropdown, ShowValue},
};
const Look& LookOf(const Cheat& cheat) { return *std::ranges::find(looks, cheat.widget.kind, &Look::kind); }

}  // namespace

void CheatRow::Add(Node& group, const Node& widgets, Cheats& cheats, Cheat& cheat, Node& layer) {
    const auto& look = LookOf(cheat);
    const auto layout = cheat.layout.value_or(look.layout);
    const auto widget = std::ranges::find(widgets.Children(), look.widget, &Node::name);
    auto& container = group.Find(layout == CheatLayout::Line ? "Line" : "Grid");
    auto& node = widgets.GetStage().layouts.Copy(**widget, Birth::Inactive, &container);
    node.name = cheat.label;
    if (auto* label = node.TryFind("Label")) label->Get<Text>().Set(cheat.label);
    node.Add(std::make_unique<CheatRow>(node, cheats, cheat, layer));
    node.SetActive(true);
    container.SetActive(true);
}

CheatRow::CheatRow(Node& owner, Cheats& cheats, Cheat& cheat, Node& layer)
    : Component(owner), cheats_(cheats), cheat_(cheat), layer_(layer) {
    LookOf(cheat).connect(*this);
}

void CheatRow::OnActivated() {
    cheats_.Refresh(cheat_);
    Show();
    node.ActiveScope().Start(Follow());
}

// Labels and amounts are read again while they are visible. The others only show what scripts have changed, or the late
// result of a step.
Flow<> CheatRow::Follow() {
    const bool isRead = cheat_.widget.kind == CheatKind::Label || cheat_.widget.kind == CheatKind::Currency;
    while (true) {
        co_await Seconds(0.25f);
        if (isRead) cheats_.Refresh(cheat_);
        Show();
    }
}

void CheatRow::Show() { LookOf(cheat_).show(node, cheat_); }

void CheatRow::Use(const std::string& value) {
    // A toggle also reports the value that its own row sets, so ignore values that are already shown. But a typed
    // amount may have changed since it was shown.
    if (cheat_.widget.kind != CheatKind::Currency && cheat_.widget.read && value == cheat_.shown) return;
    const Handle<Node> alive(node);
    try {
        cheats_.Use(cheat_, value);
    } catch (const Commands::Error&) {}
    if (alive) Show();
}

void CheatRow::OpenChoices() {
    auto& list = node.GetStage().layouts.Build("DebugConsoleChoices", layer_);
    auto& frame = list.Find("List");
    const float choice = 106, room = cheat_.widget.listHeight > 0 ? cheat_.widget.listHeight : frame.Size().y;
    const auto options = cheat_.widget.options();
    frame.SetHeight(std::min(room, 14 + choice * static_cast<float>(options.size())));
    FillList(list.Find("Choice"), options, [this, &list](Node& row, const std::string& option) {
        row.Find<Text>("Label").Set(option);
        list.LifeScope().Add(row.Get<Button>().Clicked.Connect([this, &list, option] {
            list.Remove();
            Use(option);
        }));
    });
    list.LifeScope().Add(list.Find<Button>("Outside").Clicked.Connect([&list] { list.Remove(); }));
}

}  // namespace mapwright
