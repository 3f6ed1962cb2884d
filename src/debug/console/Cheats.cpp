#include "debug/console/Cheats.h"

#include <fmt/ranges.h>

namespace mapwright {
namespace {

struct Outcome {
    std::string text;
    std::exception_ptr refusal;
};

Flow<> Await(Flow<std::string> flow, std::shared_ptr<Outcome> outcome) {
    try {
        outcome->text = co_await flow;
    } catch (const Commands::Error&) { outcome->refusal = std::current_exception(); }
}

Flow<std::string> Silently(Flow<> flow) {
    co_await flow;
    co_return "";
}

std::string_view ArgumentsOf(const CheatWidget& widget) {
    switch (widget.kind) {
        case CheatKind::Button:
        case CheatKind::Label:
            return "";
        case CheatKind::Input:
            return "VALUE";
        case CheatKind::Toggle:
            return "[0|1]";
        case CheatKind::Slider:
            return "[NUMBER]";
        case CheatKind::Selector:
            return "[+|-]";
        case CheatKind::Currency:
            return "[VALUE|+|-]";
        case CheatKind::Dropdown:
            return "[CHOICE]";
    }
    return "";
}

void CheckValue(const CheatWidget& widget, const std::string& value) {
    if (widget.kind == CheatKind::Button && !value.empty()) throw Commands::Error("a button takes no value");
    if (widget.kind == CheatKind::Dropdown && !std::ranges::count(widget.options, value))
        throw Commands::Error(fmt::format("the choices are {}", fmt::join(widget.options, ", ")));
    if (widget.kind != CheatKind::Slider) return;
    const auto number = cheat::FromText<float>(value);
    if (number < widget.minimum || number > widget.maximum)
        throw Commands::Error(fmt::format("from {} to {}", widget.minimum, widget.maximum));
}

}  // namespace

Cheats::Cheats(Commands& commands, Scope& scene) : commands_(commands), scene_(scene) {
    scene.Add(commands.Add("cheat", "GROUP/LABEL [VALUE]", [this](std::string words) { return UseByPath(words); }));
    scene.Add(commands.Add("cheats", "", [this] { return List(); }));
}

void Cheats::Add(std::string_view name, std::vector<Cheat> rows) {
    auto& group = Group(name);
    for (auto& row : rows) {
        const auto& cheat = group.rows.emplace_back(std::move(row));
        if (!cheat.command.empty())
            scene_.Add(commands_.Add(cheat.command, std::string(ArgumentsOf(cheat.widget)),
                                     [this, &cheat](std::string value) { return Use(cheat, value); }));
        Added.Raise(group, cheat);
    }
}

CheatGroup& Cheats::Group(std::string_view name) {
    const auto group = std::ranges::find(groups_, name, &CheatGroup::name);
    return group != groups_.end() ? *group : groups_.emplace_back(std::string(name));
}

std::string Cheats::Use(const Cheat& cheat, const std::string& value) {
    const auto& widget = cheat.widget;
    const bool isStep = widget.step && (value == "+" || value == "-");
    const bool takesNothing = widget.kind == CheatKind::Button || widget.kind == CheatKind::Input;
    if (!isStep && widget.read && value.empty()) return widget.read();
    if (!isStep && !widget.take) throw Commands::Error(fmt::format("{} takes no value", cheat.label));
    if (!isStep && !(takesNothing && value.empty())) CheckValue(widget, value);

    const auto outcome = std::make_shared<Outcome>();
    scene_.Start(Await(isStep ? widget.step(value == "+" ? 1 : -1) : Silently(widget.take(value)), outcome));
    if (outcome->refusal) std::rethrow_exception(outcome->refusal);
    return outcome->text;
}

std::string Cheats::UseByPath(const std::string& words) {
    const Cheat* found = nullptr;
    std::string longest;
    for (auto& group : groups_)
        for (auto& cheat : group.rows) {
            const auto path = fmt::format("{}/{}", group.name, cheat.label);
            if (path.size() < longest.size() || !(words + ' ').starts_with(path + ' ')) continue;
            found = &cheat;
            longest = path;
        }
    if (!found) throw Commands::Error("there is no such cheat; \"cheats\" lists them");
    return Use(*found, words.substr(std::min(longest.size() + 1, words.size())));
}

std::string Cheats::List() const {
    std::string list;
    for (auto& group : groups_)
        for (auto& cheat : group.rows) {
            list += fmt::format("{}/{} {}", group.name, cheat.label, ArgumentsOf(cheat.widget));
            if (!cheat.command.empty()) list += fmt::format("  ({})", cheat.command);
            list += '\n';
        }
    return list;
}

}  // namespace mapwright
