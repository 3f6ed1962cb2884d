#pragma once
#include <functional>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Record.h"
#include "engine/data/Slips.h"

namespace mapwright {

// Reads a record and logs each misspelt field. Returns nothing if the tree doesn't fit the record; `error` then says
// where. This is for a level's documents: their ids aren't checked here, since only the level's catalogues know them.
template <class T>
std::optional<T> FromJsonLoggingSlips(const Json& tree, std::string_view name, std::string_view asker,
                                      std::string& error) {
    const Slips slips(Slips::Fields);
    auto record = FromJson<T>(tree, &error);
    slips.Warn(asker, name, tree);
    return record;
}
template <class T>
std::optional<T> ReadLoggingSlips(std::string_view text, std::string_view name, std::string_view asker,
                                  std::string& error) {
    const auto tree = Json::Parse(text, &error);
    return tree ? FromJsonLoggingSlips<T>(*tree, name, asker, error) : std::nullopt;
}

// Reads one level's entry in a document that has an entry for each level. Returns nothing if the level has none or if
// it is of no use, which is logged: the level's own file then serves. `findMistake` says what is wrong with an entry
// that can be read, and returns an empty text if it is sound. The other levels' entries may have mistakes.
template <class T>
std::optional<T> TryReadLevelEntry(std::string_view document, std::string_view levelName, std::string_view name,
                                   std::string_view asker,
                                   std::function<std::string(const T&, const Json&)> findMistake = {}) {
    if (document.find_first_not_of(" \t\r\n") == document.npos) return std::nullopt;
    std::string error;
    if (const auto levels = Json::Parse(document, &error)) {
        const auto* entry = levels->Find(levelName);
        if (!entry) return std::nullopt;
        auto record = FromJsonLoggingSlips<T>(*entry, name, asker, error);
        if (record) error = findMistake ? findMistake(*record, *entry) : "";
        if (record && error.empty()) return record;
    }
    Log::Warning(asker, "{} can't be read, the file of {} serves: {}", name, levelName, error);
    return std::nullopt;
}

// Reads a record from a text. If the text has a mistake, such as a misspelt field at the top level, logs it and returns
// nothing. Misspelt fields further down are only logged.
template <class T>
std::optional<T> TryReadAuthored(std::string_view text, std::string_view name, std::string_view asker) {
    std::string error;
    T record;
    if (const auto tree = Json::Parse(text, &error)) {
        const Slips slips;
        const bool fits = RecordFields::ReadStrictly(*tree, record, error);
        slips.Warn(asker, name, *tree, error);
        if (fits) return record;
    }
    Log::Warning(asker, "{}: {}", name, error);
    return std::nullopt;
}

// Reads a record from a content file. If the file is missing or has a mistake, logs that and returns nothing.
template <class T>
std::optional<T> TryReadAuthoredFile(const Files& files, std::string_view address, std::string_view asker) {
    auto text = files.Read(address, asker);
    return text ? TryReadAuthored<T>(*text, address, asker) : std::nullopt;
}

// As above, but returns a default record instead of nothing.
template <class T>
T ReadAuthoredFile(const Files& files, std::string_view address, std::string_view asker) {
    return TryReadAuthoredFile<T>(files, address, asker).value_or(T{});
}

}  // namespace mapwright
