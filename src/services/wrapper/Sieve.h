#pragma once
#include <fmt/format.h>

#include <functional>

#include "engine/base/Log.h"
#include "engine/data/Record.h"

namespace mapwright {

// Takes out of a tuned document what this version of the game can't use. Such an entry costs itself and a line in the
// log that names it; the whole is refused only where too little is left to play by. A document that wants this has an
// operation `void Sift(const Sieve&)`, which runs as soon as it is read.
class Sieve {
public:
    explicit Sieve(std::string_view document) : document_(document) {}

    // `entries` is a list or a map, and `list` the document's name for it.
    template <class Entries, class IsUsable>
    void Keep(std::string_view list, Entries& entries, IsUsable isUsable) const {
        std::erase_if(entries, [&](const auto& entry) {
            if (std::invoke(isUsable, entry)) return false;
            Tell(list, entry);
            return true;
        });
    }

    // For an entry whose place in the document counts, as saved records speak of it: the place stays, with nothing in
    // it.
    template <class Entry, class IsUsable>
    void Clear(std::string_view list, Entry& entry, IsUsable isUsable) const {
        if (std::invoke(isUsable, entry)) return;
        Tell(list, entry);
        entry = {};
    }

private:
    template <class Entry>
    void Tell(std::string_view list, const Entry& entry) const {
        Log::Warning("Sieve", "{}: passes over what can't be used in {}: {}", document_, list, Excerpt(entry));
    }
    template <class Entry>
    static std::string Excerpt(const Entry& entry) {
        if constexpr (requires { entry.second; })
            return fmt::format("{}, {}", entry.first, Excerpt(entry.second));
        else
            return ForEyes(WriteJson(entry));
    }
    static std::string ForEyes(std::string entry);  // its beginning, with readable ids

    std::string_view document_;
};

}  // namespace mapwright
