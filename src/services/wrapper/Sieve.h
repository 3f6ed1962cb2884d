#pragma once
#include <fmt/format.h>

#include <functional>

#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "engine/data/Slips.h"

namespace mapwright {

// Takes out of a tuned document what this version of the game can't use. Such an entry costs itself and a line in the
// log that names it; the whole is refused only where too little is left to play by. A document that wants this has an
// operation `void Sift(const Sieve&)`, which runs as soon as it is read.
class Sieve {
public:
    // The tree is what the document was read from. Where it stands is asked for only if there is something to tell.
    Sieve(const Json& tree, std::function<std::string()> place) : tree_(tree), place_(std::move(place)) {}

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
        const int line = [&] {
            const Slips aside;  // since it reads the document anew
            return LineOf(tree_, [&](auto name, auto& value) { return IsIt(entry, name, value); });
        }();
        const auto excerpt = Excerpt(entry);
        Slips::TakeAsTold(excerpt);
        Log::Warning("Sieve", "{}: {}", place_(),
                     WithLine(fmt::format("passes over what can't be used in {}: {}", list, excerpt), line));
    }
    // An entry of a map is known by its key, which is a member's name or stands in a member of its own.
    template <class Entry>
    static bool IsIt(const Entry& entry, std::string_view name, const Json& value) {
        if constexpr (requires { entry.second; })
            return IsIt(entry.first, {}, name == "Key" ? value : Json(name));
        else if (const auto read = FromJson<Entry>(value))
            return WriteJson(*read) == WriteJson(entry);
        return false;
    }
    // Of the first value that is it; 0 where none is.
    static int LineOf(const Json& tree, const std::function<bool(std::string_view name, const Json& value)>& isIt);
    template <class Entry>
    static std::string Excerpt(const Entry& entry) {
        if constexpr (requires { entry.second; })
            return fmt::format("{}, {}", entry.first, Excerpt(entry.second));
        else
            return ForEyes(WriteJson(entry));
    }
    static std::string ForEyes(std::string entry);  // its beginning, with readable ids

    const Json& tree_;
    const std::function<std::string()> place_;
};

}  // namespace mapwright
