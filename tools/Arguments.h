#pragma once
#include <fmt/format.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/base/ReadNumber.h"

namespace mapwright {

// Reads the command line of a tool, word by word:
//
//     Arguments arguments(count, words);
//     const bool isFitting = arguments.Take("--fit");
//     const int levels = arguments.After<int>("--levels").value_or(81);
//     const int taps = arguments.Next<int>().value_or(40);
//     arguments.End();
//
// A word that makes no sense ends the tool before it starts: one that is empty, unknown, left over, or not a number
// where one is expected. So a mistyped word can't make a tool pass without checking anything, or run forever.
class Arguments {
public:
    Arguments(int count, char** words)
        : tool_(std::filesystem::path(*words).filename()), words_(words + 1, words + count) {
        if (std::ranges::count(words_, "") > 0) Refuse("");
    }

    // Returns whether the option was given.
    bool Take(std::string_view option) { return std::erase(words_, option) > 0; }

    // The word after the option. If it is a number, it has to be at least `least`.
    template <class T>
    std::optional<T> After(std::string_view option, int least = 1) {
        const auto found = std::ranges::find(words_, option);
        if (found == words_.end()) return std::nullopt;
        if (found + 1 == words_.end()) Refuse(option);
        return TakeValue<T>(words_.erase(found), least);
    }

    template <class T>
    std::optional<T> Next(int least = 1) {
        if (words_.empty()) return std::nullopt;
        return TakeValue<T>(words_.begin(), least);
    }

    // The folder named by the next word. It is created if necessary.
    std::optional<std::filesystem::path> NextFolder() {
        const auto word = Next<std::string>();
        std::error_code error;
        if (word) std::filesystem::create_directories(*word, error);
        if (error || (word && access(word->c_str(), W_OK) != 0)) Refuse(*word);
        return word;
    }

    // The things named by the remaining words, or all things if no words remain.
    template <class Thing, class Name>
    std::vector<Thing> Choose(std::vector<Thing> things, Name name) {
        const auto wanted = std::exchange(words_, {});
        for (auto& word : wanted)
            if (std::ranges::find(things, word, name) == things.end()) Refuse(word);
        const auto isLeftOut = [&](auto& thing) { return std::ranges::count(wanted, std::invoke(name, thing)) == 0; };
        if (!wanted.empty()) std::erase_if(things, isLeftOut);
        return things;
    }

    void End() const {
        if (!words_.empty()) Refuse(words_.front());
    }

    [[noreturn]] void Refuse(std::string_view word) const {
        fmt::print(stderr, "\"{}\" makes no sense here: see the first lines of tools/*/{}.cpp\n", word, tool_);
        std::exit(1);
    }

private:
    template <class T>
    T TakeValue(std::vector<std::string>::iterator place, int least) {
        const auto word = *place;
        words_.erase(place);
        if (word.starts_with("--")) Refuse(word);
        if constexpr (std::is_same_v<T, std::string>) {
            return word;
        } else {
            const auto number = ReadNumber<T>(word);
            if (!number || *number < least) Refuse(word);
            return *number;
        }
    }

    std::string tool_;
    std::vector<std::string> words_;
};

}  // namespace mapwright
