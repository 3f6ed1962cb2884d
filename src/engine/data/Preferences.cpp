#include "engine/data/Preferences.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"

namespace mapwright {
namespace {

constexpr std::string_view fileName = "preferences.json";

}  // namespace

Preferences::Preferences(const Files& files) : files_(files) { Read(); }

void Preferences::Read() {
    const auto text = files_.ReadData(fileName);
    std::error_code error;
    isOutOfReach_ = !text && (std::filesystem::exists(files_.DataFolder() / fileName, error) || error);
    if (isOutOfReach_) Log::Warning("Preferences", "{} can't be read now", fileName);
    if (!text) return;
    std::string mistake;
    if (auto values = Json::Parse(*text, &mistake); values && values->IsObject()) {
        values_ = *std::move(values);
    } else {
        Log::Warning("Preferences", "{} can't be read, so it begins anew: {}", fileName,
                     values ? "not an object" : mistake);
        values_.Set(lostKey, 1);
        files_.WriteData(fmt::format("{}.damaged", fileName), *text);
    }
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

// Once the file can be read, its values win over those set meanwhile, most of which are only a new player's defaults.
bool Preferences::TryReach() {
    if (!isOutOfReach_) return true;
    const auto setMeanwhile = values_;
    Read();
    if (isOutOfReach_) return false;
    for (auto& [key, value] : setMeanwhile.GetMembers())
        if (!Has(key)) values_.Set(key, value);
    return true;
}

void Preferences::Save() {
    if (TryReach()) files_.WriteData(fileName, values_.Write(JsonStyle::Indented));
}

}  // namespace mapwright
