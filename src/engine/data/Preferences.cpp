#include "engine/data/Preferences.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"

namespace mapwright {
namespace {

constexpr std::string_view fileName = "preferences.json";

}  // namespace

Preferences::Preferences(const Files& files) : files_(files) {
    auto text = files.ReadData(fileName);
    if (!text) return;
    std::string error;
    if (auto values = Json::Parse(*text, &error))
        values_ = *std::move(values);
    else
        Log::Warning("Preferences", "Unreadable, new ones are used: {}", error);
}

int Preferences::GetInt(std::string_view key, int fallback) const {
    auto value = values_[key].AsInteger();
    return value && std::in_range<int>(*value) ? static_cast<int>(*value) : fallback;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) const {
    return values_[key].AsText().value_or(std::string(fallback));
}

bool Preferences::Has(std::string_view key) const { return values_.Find(key) != nullptr; }

void Preferences::ReplaceAll(Json values) {
    if (values_ == values) return;
    values_ = std::move(values);
    Save();
}

void Preferences::Set(std::string_view key, Json value) {
    if (values_[key] == value) return;
    values_.Set(key, std::move(value));
    Save();
}

void Preferences::Save() const { files_.WriteData(fileName, values_.Write(JsonStyle::Indented)); }

}  // namespace mapwright
