#include "engine/Commands.h"

#include <ranges>

namespace mapwright {

Connection Commands::Keep(Entries& entries, Entry entry) {
    std::erase_if(entries, [](auto& old) { return !old->open; });
    auto kept = entries.emplace_back(std::make_shared<Entry>(std::move(entry)));
    return Connection(std::shared_ptr<bool>(kept, &kept->open));
}

std::string_view Commands::TakeWord(std::string_view& words) {
    const auto end = std::min(words.find(' '), words.size());
    const auto word = words.substr(0, end);
    words.remove_prefix(end);
    words.remove_prefix(std::min(words.find_first_not_of(' '), words.size()));
    return word;
}

std::string Commands::Run(std::string_view line) {
    const auto name = TakeWord(line);
    for (auto entry : entries_ | std::views::reverse) {
        if (!entry->open || entry->name != name) continue;
        try {
            return entry->call(line);
        } catch (const Error& error) { throw Error(fmt::format("{} {}: {}", name, entry->arguments, error.what())); }
    }
    throw Error(fmt::format("There is no command \"{}\"", name));
}

std::string Commands::State() {
    Json state;
    for (auto& entry : states_)
        if (entry->open) state.Set(entry->name, Json::Parse(entry->call({})).value());
    return state.IsNull() ? "{}" : state.Write();
}

std::vector<std::string> Commands::Names() const {
    std::vector<std::string> names;
    for (auto& entry : entries_)
        if (entry->open) names.push_back(fmt::format("{} {}", entry->name, entry->arguments));
    return names;
}

}  // namespace mapwright
