#include "debug/console/Cheats.h"

#include <fmt/ranges.h>

#include "engine/base/Log.h"

namespace mapwright {
namespace {

std::string_view ArgumentsOf(CheatKind kind) {
    switch (kind) {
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
        default:
            return "";
    }
}

void CheckValue(const CheatWidget& widget, const std::string& value) {
    if (!widget.take || (widget.kind == CheatKind::Button && !value.empty()))
        throw Commands::Error(fmt::format("it takes no \"{}\"", value));
    if (widget.kind == CheatKind::Dropdown)
        if (const auto options = widget.options(); !std::ranges::count(options, value))
            throw Commands::Error(fmt::format("the choices are {}", fmt::join(options, ", ")));
    if (widget.kind != CheatKind::Slider) return;
    const auto number = cheat::FromText<float>(value);
    if (number < widget.minimum || number > widget.maximum)
        throw Commands::Error(fmt::format("from {} to {}", widget.minimum, widget.maximum));
}

bool HoldsValue(const Cheat& cheat) {
    return cheat.widget.kind == CheatKind::Toggle || cheat.widget.kind == CheatKind::Slider;
}

}  // namespace

// Why a row's function refused, if it did so before its first wait.
struct Cheats::Outcome {
    std::exception_ptr refusal;
};

Cheats::Cheats(Commands& commands, Scope& scene) : commands_(commands), scene_(scene) {
    scene.Add(commands.Add("cheat", "GROUP/LABEL [VALUE]", [this](std::string words) { return UseByPath(words); }));
    scene.Add(commands.Add("cheats", "", [this] { return List(); }));
    scene.Add(commands.Add("reset_cheats", "", [this] { ResetToDefault(); }));
}

void Cheats::Add(std::string_view name, std::vector<Cheat> rows) {
    auto& group = GetGroup(name);
    for (auto& row : rows) {
        auto& cheat = group.rows.emplace_back(std::move(row));
        if (!cheat.command.empty())
            scene_.Add(commands_.Add(cheat.command, std::string(ArgumentsOf(cheat.widget.kind)),
                                     [this, &cheat](std::string value) { return Use(cheat, value); }));
        Added.Raise(group, cheat);
    }
}

CheatGroup& Cheats::GetGroup(std::string_view name) {
    const auto group = std::ranges::find(groups_, name, &CheatGroup::name);
    return group != groups_.end() ? *group : groups_.emplace_back(std::string(name));
}

void Cheats::Refresh(Cheat& cheat) {
    auto& widget = cheat.widget;
    if (!widget.read || cheat.isLoading || (cheat.start && !widget.readsAgain)) return;
    try {
        const auto text = widget.read();
        if (cheat.start && text != cheat.shown && HoldsValue(cheat))
            scene_.Start(Take(cheat, text, std::make_shared<Outcome>()));
        cheat.shown = text;
        if (!cheat.start) cheat.start = text;
    } catch (const Commands::Error& reason) { cheat.shown = reason.what(); } catch (const std::exception& error) {
        Log::Error("Cheats", "{}: {}", cheat.label, error.what());
        cheat.shown = error.what();
        widget.read = nullptr;
    }
}

std::string Cheats::Use(Cheat& cheat, const std::string& value) {
    const auto& widget = cheat.widget;
    if (!cheat.start) Refresh(cheat);
    if (widget.read && value.empty()) {
        Refresh(cheat);
        return cheat.shown;
    }
    const auto outcome = std::make_shared<Outcome>();
    if (widget.step && (value == "+" || value == "-")) {
        scene_.Start(Step(cheat, value == "+" ? 1 : -1, outcome));
    } else {
        CheckValue(widget, value);
        scene_.Start(Take(cheat, value, outcome));
    }
    if (outcome->refusal) std::rethrow_exception(outcome->refusal);
    return widget.step ? cheat.shown : "";
}

Flow<> Cheats::Take(Cheat& cheat, std::string value, std::shared_ptr<Outcome> outcome) {
    cheat.shown = value;
    try {
        co_await cheat.widget.take(value);
    } catch (const Commands::Error&) { outcome->refusal = std::current_exception(); }
}

Flow<> Cheats::Step(Cheat& cheat, int way, std::shared_ptr<Outcome> outcome) {
    const auto before = std::exchange(cheat.shown, "Load");
    cheat.isLoading = true;
    try {
        cheat.shown = co_await cheat.widget.step(way);
    } catch (const Commands::Error&) {
        outcome->refusal = std::current_exception();
        cheat.shown = before;
    }
    cheat.isLoading = false;
}

void Cheats::ResetToDefault() {
    for (auto& group : groups_)
        for (auto& cheat : group.rows)
            if (HoldsValue(cheat) && cheat.start && cheat.shown != *cheat.start) Use(cheat, *cheat.start);
}

std::string Cheats::UseByPath(const std::string& words) {
    Cheat* found = nullptr;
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
            list += fmt::format("{}/{} {}", group.name, cheat.label, ArgumentsOf(cheat.widget.kind));
            if (!cheat.command.empty()) list += fmt::format("  ({})", cheat.command);
            list += '\n';
        }
    return list;
}

}  // namespace mapwright
