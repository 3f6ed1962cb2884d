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

// The save of an earlier release while it is brought up to date: the preferences, in which everything once lay, and the
// texts of the save store.
struct OldSave {
    Json preferences = Json::Object();
    SavedTexts records;

    // The object that is stored there, or nothing. Throws if it can't be read, which ends the task.
    std::optional<Json> Preference(std::string_view key) const;
    std::optional<Json> Record(std::string_view id) const;

    using Change = std::function<void(Json& document)>;
    // These change an object that is stored, and do nothing if there is none.
    void ChangePreference(std::string_view key, const Change& change);
    void ChangeRecord(std::string_view id, const Change& change);
    void SetRecord(std::string_view id, const Json& document);
};

// The items of a list in a document, to be changed; none where there is no list.
std::span<Json> ItemsIn(Json& document, std::string_view member);

// A moment in Unix seconds, or nothing for one that can't be true.
std::optional<std::int64_t> MomentOf(const Json& value);

// Maps were saved as objects, and are now saved as lists of {"Key", "Value"}. Any other value is returned as it is.
Json ToPairs(const Json& map);

}  // namespace mapwright
