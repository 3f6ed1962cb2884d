#pragma once
#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Record.h"

namespace mapwright {

// Nothing if the text has a mistake, like a misspelt field; one log line then names it.
template <class T>
std::optional<T> TryReadAuthored(std::string_view text, std::string_view name, std::string_view asker) {
    std::string error;
    T record;
    if (auto tree = Json::Parse(text, &error); tree && RecordFields::ReadStrictly(*tree, record, error)) return record;
    Log::Warning(asker, "{}: {}", name, error);
    return std::nullopt;
}

// Nothing if the file is missing or has a mistake; one log line then says so.
template <class T>
std::optional<T> TryReadAuthoredFile(const Files& files, std::string_view address, std::string_view asker) {
    auto text = files.Read(address, asker);
    return text ? TryReadAuthored<T>(*text, address, asker) : std::nullopt;
}

// Reads what a file of the content describes. Where it is missing or wrong, one log line says so and the record stays
// as a new one is.
template <class T>
T ReadAuthoredFile(const Files& files, std::string_view address, std::string_view asker) {
    return TryReadAuthoredFile<T>(files, address, asker).value_or(T{});
}

}  // namespace mapwright
