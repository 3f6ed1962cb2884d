#pragma once
#include <fmt/format.h>

#include <deque>

#include "engine/base/ReadNumber.h"
#include "engine/flow/Commands.h"
#include "engine/flow/Flow.h"

namespace mapwright {

// Actions and values for testers, each in a named row. The console shows the rows, and scripts can use them too:
//
//     void AddGameCheats(Cheats& cheats, FinishLevelCommand& finish, GpmService& gpm) {
//         cheats.Add("Game", {
//             {"Next level", cheat::Button([&] { finish.ForceCompleteLevels(1); })},
//             {"Skip levels", cheat::Input([&](int count) { finish.ForceCompleteLevels(count); }), "finish_levels"},
//             {"GPM", cheat::Label([&] { return fmt::format("GPM: {}", gpm.Gpm()); })},
//         });
//         cheats.Expand("Game");
//     }
//
//     cheat Game/Next level
//     cheat Game/Set Coins 500       or + or -, as its buttons
//     cheat Game/GPM                 returns what the row shows
//     finish_levels 3                a row's own short name
//     cheats                         lists them all
//     reset_cheats                   sets toggles and sliders back to their first values
enum class CheatKind { Button, Input, Toggle, Label, Slider, Selector, Currency, Dropdown };
enum class CheatLayout { Line, Grid };  // a line of its own, or several side by side

// A widget and the functions that it calls. To make one, use `cheat::Button` or one of its neighbours below.
struct CheatWidget {
    CheatKind kind;
    std::function<std::string()> read;           // what it shows at first
    bool readsAgain = false;                     // whenever the row appears; labels and amounts also while visible
    std::function<Flow<>(std::string)> take;     // what was typed, chosen or set
    std::function<Flow<std::string>(int)> step;  // -1 and 1 for minus and plus; returns what to show then
    float minimum = 0, maximum = 0;
    bool isWhole = false;
    std::function<std::vector<std::string>()> options;  // asked whenever the dropdown opens
    float listHeight = 0;                               // of the open dropdown; 0: as many as fit
};

struct Cheat {
    std::string label;
    CheatWidget widget;
    std::string command = {};                // a short name for scripts
    std::optional<CheatLayout> layout = {};  // instead of the usual one for its kind

    // Kept by `Cheats`: what the row shows now, what it showed at first, and whether it waits for its own answer.
    std::string shown = {};
    std::optional<std::string> start = {};
    bool isLoading = false;
};

struct CheatGroup {
    std::string name;
    std::deque<Cheat> rows;
    bool isExpanded = false;
};

// All rows of a scene, in the order in which they were added.
class Cheats {
public:
    Cheats(Commands& commands, Scope& scene);

    // Adds rows to a group, which may already have some.
    void Add(std::string_view group, std::vector<Cheat> rows);
    void Expand(std::string_view group) { GetGroup(group).isExpanded = true; }
    CheatGroup& GetGroup(std::string_view name);  // made on first use

    std::deque<CheatGroup>& Groups() { return groups_; }
    Event<CheatGroup&, Cheat&> Added;

    // Reads again what the row shows. This is called when the row appears. If the value of a toggle or slider has
    // changed, its function is called with the new value.
    void Refresh(Cheat& cheat);
    // Gives the row a value, or + or -. An empty value presses a button, or returns what the row shows. Throws a
    // Commands::Error if that can't be done.
    std::string Use(Cheat& cheat, const std::string& value);
    // Sets toggles and sliders back to their first values.
    void ResetToDefault();

private:
    struct Outcome;
    Flow<> Take(Cheat& cheat, std::string value, std::shared_ptr<Outcome> outcome);
    Flow<> Step(Cheat& cheat, int way, std::shared_ptr<Outcome> outcome);
    std::string UseByPath(const std::string& words);
    std::string List() const;

    Commands& commands_;
    Scope& scene_;
    std::deque<CheatGroup> groups_;
};

// Functions that make widgets. The functions that you pass to them may be flows, which end with the scene, and may
// throw a Commands::Error that says why nothing was done.
namespace cheat {

template <class T>
std::string ToText(const T& value) {
    if constexpr (std::is_same_v<T, bool>)
        return value ? "1" : "0";
    else if constexpr (std::is_arithmetic_v<T>)
        return fmt::to_string(value);
    else
        return std::string(value);
}

template <class T>
T FromText(const std::string& text) {
    if constexpr (std::is_same_v<T, std::string>) {
        return text;
    } else if constexpr (std::is_same_v<T, bool>) {
        if (text == "0" || text == "1") return text == "1";
        throw Commands::Error(fmt::format("0 or 1, not \"{}\"", text));
    } else {
        if (const auto number = ReadNumber<T>(text)) return *number;
        throw Commands::Error(fmt::format("a number that fits, not \"{}\"", text));
    }
}

// What a widget shows: a value until the widget is used, or the result of a function, called whenever it appears.
struct Shown {
    template <class Source>
    Shown(Source source) {
        if constexpr (std::invocable<Source>) {
            read = [source] { return ToText(source()); };
            readsAgain = true;
        } else {
            read = [text = ToText(source)] { return text; };
        }
    }
    std::function<std::string()> read;
    bool readsAgain = false;
};

template <class Result>
Flow<> Finish(std::function<Result()> function) {
    if constexpr (std::is_same_v<Result, Flow<>>)
        co_await function();
    else
        function();
    co_return;
}
template <class Result>
Flow<std::string> Answer(std::function<Result()> function) {
    if constexpr (std::is_same_v<Result, Flow<std::string>>)
        co_return co_await function();
    else
        co_return ToText(function());
}

template <class Result, class Value>
std::function<Flow<>(std::string)> Taking(std::function<Result(Value)> take) {
    return [take](const std::string& text) {
        return Finish(std::function<Result()>([take, text] { return take(FromText<std::decay_t<Value>>(text)); }));
    };
}
template <class Result>
std::function<Flow<std::string>(int)> Stepping(std::function<Result(int)> step) {
    return [step](int way) { return Answer(std::function<Result()>([step, way] { return step(way); })); };
}

template <class Function>
CheatWidget Button(Function act) {
    return {.kind = CheatKind::Button, .take = [act](const std::string&) { return Finish(std::function(act)); }};
}

// Here and below, the function gets a text, a number or a bool, as its parameter says. Other words are refused.
template <class Function>
CheatWidget Input(Function take) {
    return {.kind = CheatKind::Input, .take = Taking(std::function(std::move(take)))};
}

template <class Function>
CheatWidget Toggle(Shown isOn, Function change) {
    return {.kind = CheatKind::Toggle,
            .read = std::move(isOn.read),
            .readsAgain = isOn.readsAgain,
            .take = Taking(std::function(std::move(change)))};
}

// A toggle for this flag, which has to outlive the scene's rows.
inline CheatWidget Flag(bool& flag) {
    return Toggle([&flag] { return flag; }, [&flag](bool isOn) { flag = isOn; });
}

inline CheatWidget Label(Shown text) {
    return {.kind = CheatKind::Label, .read = std::move(text.read), .readsAgain = text.readsAgain};
}

// Stops only at whole numbers if `change` takes an integer.
template <class Result, class Number>
CheatWidget Slider(float minimum, float maximum, Shown start, std::function<Result(Number)> change) {
    return {.kind = CheatKind::Slider,
            .read = std::move(start.read),
            .readsAgain = start.readsAgain,
            .take = Taking(std::move(change)),
            .minimum = minimum,
            .maximum = maximum,
            .isWhole = std::integral<Number>};
}
template <class Function>
CheatWidget Slider(float minimum, float maximum, Shown start, Function change) {
    return Slider(minimum, maximum, std::move(start), std::function(std::move(change)));
}

// `step` gets -1 or 1 and returns what to show now. It may be a flow: the buttons are disabled while that waits.
template <class Function>
CheatWidget Selector(Shown start, Function step) {
    return {.kind = CheatKind::Selector,
            .read = std::move(start.read),
            .readsAgain = start.readsAgain,
            .step = Stepping(std::function(std::move(step)))};
}

// A value between a minus and a plus button, which can also be typed.
template <class Take, class Step>
CheatWidget Currency(Shown start, Take take, Step step) {
    return {.kind = CheatKind::Currency,
            .read = std::move(start.read),
            .readsAgain = start.readsAgain,
            .take = Taking(std::function(std::move(take))),
            .step = Stepping(std::function(std::move(step)))};
}

template <class Function>
CheatWidget Dropdown(std::function<std::vector<std::string>()> options, Function choose, float listHeight = 0) {
    const auto atFirst = options();
    return {.kind = CheatKind::Dropdown,
            .read = [first = atFirst.empty() ? "" : atFirst.front()] { return first; },
            .take = Taking(std::function(std::move(choose))),
            .options = std::move(options),
            .listHeight = listHeight};
}
template <class Function>
CheatWidget Dropdown(std::vector<std::string> options, Function choose, float listHeight = 0) {
    return Dropdown(std::function([options = std::move(options)] { return options; }), std::move(choose), listHeight);
}

}  // namespace cheat
}  // namespace mapwright
