#pragma once
#include <fmt/format.h>

#include <stdexcept>

#include "engine/base/ReadNumber.h"
#include "engine/data/Record.h"
#include "engine/flow/Event.h"
#include "engine/math/Geometry.h"

namespace mapwright {

// The commands of scripts, such as those for tools/drive. Each system adds its own:
//
//     scope.Add(commands.Add("look", "Q R", [&](int q, int r) { camera.MoveCameraToHex(Hex(q, r)); }));
//     scope.Add(commands.AddState("coins", [&] { return wallet.Coin().Count(); }));
//
// Commands and states exist until their connection closes. If two have the same name, the later one counts.
class Commands {
public:
    struct Error : std::runtime_error {
        using std::runtime_error::runtime_error;
    };

    // The function may take integers, floating-point numbers and texts; if the last one is a text, it gets the rest of
    // the line. It may return a text, and throw an Error.
    template <class Function>
    [[nodiscard]] Connection Add(std::string name, std::string arguments, Function function) {
        auto call = Caller(std::function(std::move(function)));
        return Keep(entries_, {std::move(name), std::move(arguments), std::move(call)});
    }
    // The function may return anything that a record can store.
    template <class Function>
    [[nodiscard]] Connection AddState(std::string name, Function function) {
        return Keep(states_, {std::move(name), "", [function](std::string_view) { return WriteJson(function()); }});
    }

    // Adds a kind of place that scripts can name instead of a point on the screen: with "hex", they can `tap hex 3 -4`.
    // The function returns the point where the place is shown now.
    [[nodiscard]] Connection AddPlaces(std::string kind, std::function<Vec2(Vec2)> find);
    Vec2 FindPlace(std::string_view kind, Vec2 place) const;  // throws an Error for an unknown kind

    // Runs a line like "open 3 -1" and returns the command's answer. Throws an Error that says what is wrong.
    std::string Run(std::string_view line);
    // All states as one JSON object.
    std::string State();
    std::vector<std::string> Names() const;  // with their arguments

private:
    struct Misuse : Error {
        using Error::Error;
    };
    using Call = std::function<std::string(std::string_view words)>;
    struct Entry : Connection::Line {
        Entry(std::string name, std::string arguments, Call call)
            : name(std::move(name)), arguments(std::move(arguments)), call(std::move(call)) {}
        std::string name, arguments;
        Call call;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    template <class T>
    static Connection Keep(std::vector<std::shared_ptr<T>>& list, T entry) {
        std::erase_if(list, [](auto& old) { return !old->open; });
        auto kept = list.emplace_back(std::make_shared<T>(std::move(entry)));
        return Connection(std::move(kept));
    }
    static std::string_view TakeWord(std::string_view& words);

    template <class Result, class... Arguments>
    static auto Caller(std::function<Result(Arguments...)> function) {
        return [function](std::string_view words) -> std::string {
            auto values = TakeAll<std::decay_t<Arguments>...>(words, std::index_sequence_for<Arguments...>());
            if (!words.empty()) throw Misuse(fmt::format("has no use for \"{}\"", words));
            if constexpr (std::is_void_v<Result>)
                return std::apply(function, std::move(values)), "";
            else
                return std::apply(function, std::move(values));
        };
    }

    template <class... Values, std::size_t... Index>
    static std::tuple<Values...> TakeAll(std::string_view& words, std::index_sequence<Index...>) {
        return {Take<Values>(words, Index + 1 == sizeof...(Values))...};
    }

    template <class T>
    static T Take(std::string_view& words, bool isLast) {
        if constexpr (std::is_same_v<T, std::string>) {
            if (isLast) return std::string(std::exchange(words, {}));
            return std::string(TakeWord(words));
        } else {
            const auto word = TakeWord(words);
            if (auto number = ReadNumber<T>(word)) return *number;
            throw Misuse(fmt::format("expects a number, not \"{}\"", word));
        }
    }

    struct Places : Connection::Line {
        Places(std::string kind, std::function<Vec2(Vec2)> find) : kind(std::move(kind)), find(std::move(find)) {}
        std::string kind;
        std::function<Vec2(Vec2)> find;
    };

    Entries entries_, states_;
    std::vector<std::shared_ptr<Places>> places_;
};

}  // namespace mapwright
