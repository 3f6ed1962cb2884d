#pragma once
#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <ranges>

#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "engine/data/Slips.h"

namespace mapwright {

// Removes entries that this version of the game can't use from a tuned document, and logs them. The whole document is
// refused only if too little is left to play with. A document that wants this has a function `void Sift(const Sieve&)`,
// which is called as soon as it is read.
class Sieve {
public:
    // `tree` is what the document was read from. `place` returns where that is, and is called only if there is
    // something to log.
    Sieve(const Json& tree, std::function<std::string()> place) : tree_(tree), place_(std::move(place)) {}

    // Keeps only the usable entries of a list or map, which the document calls `list`.
    template <class Entries, class IsUsable>
    void Keep(std::string_view list, Entries& entries, IsUsable isUsable) const {
        std::erase_if(entries, [&](const auto& entry) {
            if (std::invoke(isUsable, entry)) return false;
            Tell(list, entry);
            return true;
        });
    }

    // Like `Keep`, but moves no entry. For lists whose positions matter, because saved records refer to them, and which
    // can't have gaps. An entry that can't be used gets the value of the next one that `canReplace` allows, or of the
    // last one if none follows. Only those at the end are removed.
    template <class Entries, class IsUsable, class CanReplace>
    void Replace(std::string_view list, Entries& entries, IsUsable isUsable, CanReplace canReplace) const {
        auto backwards = std::views::reverse(entries);
        if (const auto last = std::ranges::find_if(backwards, canReplace); last != backwards.end()) {
            auto next = *last;
            for (auto& entry : std::ranges::subrange(std::ranges::find_if(backwards, isUsable), backwards.end())) {
                if (std::invoke(canReplace, entry)) next = entry;
                if (std::invoke(isUsable, entry)) continue;
                Tell(list, entry);
                entry = next;
            }
        }
        Keep(list, entries, isUsable);
    }

    // Empties an entry that can't be used instead of removing it. For lists whose positions matter, because saved
    // records refer to them.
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
            const Slips aside;  // so that reading the document again isn't noted
            return LineOf(tree_, [&](auto name, auto& value) { return IsIt(entry, name, value); });
        }();
        const auto excerpt = Excerpt(entry);
        Slips::MarkAsReported(excerpt);
        Log::Warning("Sieve", "{}: {}", place_(),
                     WithLine(fmt::format("passes over what can't be used in {}: {}", list, excerpt), line));
    }
    // A map's entry is recognised by its key, which is a member's name or the value of a member "Key".
    template <class Entry>
    static bool IsIt(const Entry& entry, std::string_view name, const Json& value) {
        if constexpr (requires { entry.second; })
            return IsIt(entry.first, {}, name == "Key" ? value : Json(name));
        else if (const auto read = FromJson<Entry>(value))
            return WriteJson(*read) == WriteJson(entry);
        return false;
    }
    // Returns the line of the first value for which `isIt` is true, or 0 if there is none.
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
