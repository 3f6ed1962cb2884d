#include "engine/flow/Commands.h"

#include <ranges>

namespace mapwright {

std::string_view Commands::TakeWord(std::string_view& words) {
    const auto end = std::min(words.find(' '), words.size());
    const auto word = words.substr(0, end);
    words.remove_prefix(end);
    words.remove_prefix(std::min(words.find_first_not_of(' '), words.size()));
    return word;
}

std::string Commands::Run(std::string_view line) {
    auto words = line;
    const auto name = TakeWord(words);
    for (auto entry : entries_ | std::views::reverse) {
        if (!entry->open || entry->name != name) continue;
        try {
            return entry->call(words);
        } catch (const Misuse& misuse) {
            throw Error(fmt::format("{} {}: {}", name, entry->arguments, misuse.what()));
        } catch (const Error& error) { throw Error(fmt::format("{}: {}", line, error.what())); }
    }
    throw Error(fmt::format("There is no command \"{}\"", name));
}

Connection Commands::AddPlaces(std::string kind, std::function<Vec2(Vec2)> find) {
    return Keep(places_, Places{std::move(kind), std::move(find)});
}

Vec2 Commands::FindPlace(std::string_view kind, Vec2 place) const {
    for (auto& places : places_ | std::views::reverse)
        if (places->open && places->kind == kind) return places->find(place);
    throw Error(fmt::format("there are no places called \"{}\"", kind));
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
        if (entry->open) names.push_back(entry->name + (entry->arguments.empty() ? "" : " ") + entry->arguments);
    return names;
}

}  // namespace mapwright
