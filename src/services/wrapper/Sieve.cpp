#include "services/wrapper/Sieve.h"

#include "services/core/resources/KnownResources.h"

namespace mapwright {

std::string Sieve::ForEyes(std::string entry) {
    constexpr std::size_t most = 120;
    for (auto& known : AllKnownResources())
        if (const auto place = entry.find(known.id); place != entry.npos && !known.readableId.empty())
            entry.replace(place, known.id.size(), known.readableId);
    return entry.size() <= most ? entry : entry.substr(0, most) + " ...";
}

int Sieve::LineOf(const Json& tree, const std::function<bool(std::string_view name, const Json& value)>& isIt) {
    const auto lineOf = [&](std::string_view name, const Json& value) {
        return isIt(name, value) ? value.Line() : LineOf(value, isIt);
    };
    for (auto& [name, member] : tree.GetMembers())
        if (const int line = lineOf(name, member)) return line;
    for (auto& item : tree.GetItems())
        if (const int line = lineOf({}, item)) return line;
    return 0;
}

}  // namespace mapwright
