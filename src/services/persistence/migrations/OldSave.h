#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/data/Json.h"
#include "services/persistence/DatabaseFile.h"

namespace mapwright {

// The save of an earlier release during its migration: the preferences, which once held everything, and the texts of
// the save store.
struct OldSave {
    Json preferences = Json::Object();
    SavedTexts records;

    // These return the stored object, or nothing. They throw if it can't be read, which ends the task.
    std::optional<Json> Preference(std::string_view key) const;
    std::optional<Json> Record(std::string_view id) const;

    using Change = std::function<void(Json& document)>;
    // These two change a stored object, and do nothing if there is none.
    void ChangePreference(std::string_view key, const Change& change);
    void ChangeRecord(std::string_view id, const Change& change);
    void SetRecord(std::string_view id, const Json& document);
};

// Returns the items of a list in a document, which may be changed; none if there is no list.
std::span<Json> ItemsIn(Json& document, std::string_view member);

// Returns a moment in Unix seconds, or nothing if the value can't be one.
std::optional<std::int64_t> MomentOf(const Json& value);

// Converts a map from its old form, an object, into a list of {"Key", "Value"}. Returns any other value unchanged.
Json ToPairs(const Json& map);

}  // namespace mapwright
