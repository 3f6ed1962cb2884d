#include "services/persistence/migrations/OldSave.h"

#include <fmt/format.h>

#include <stdexcept>

namespace mapwright {
namespace {

Json Read(std::string_view name, std::string_view text) {
    std::string error = "not an object";
    auto document = Json::Parse(text, &error);
    if (!document || !document->IsObject()) throw std::runtime_error(fmt::format("{} can't be read: {}", name, error));
    return *std::move(document);
}

}  // namespace

std::optional<Json> OldSave::Preference(std::string_view key) const {
    const auto text = preferences[key].AsText().value_or("");
    return text.empty() ? std::nullopt : std::optional(Read(key, text));
}

std::optional<Json> OldSave::Record(std::string_view id) const {
    const auto found = records.find(id);
    return found == records.end() ? std::nullopt : std::optional(Read(id, found->second));
}

void OldSave::ChangePreference(std::string_view key, const Change& change) {
    auto document = Preference(key);
    if (!document) return;
    change(*document);
    preferences.Set(key, document->Write());
}

void OldSave::ChangeRecord(std::string_view id, const Change& change) {
    auto document = Record(id);
    if (!document) return;
    change(*document);
    SetRecord(id, *document);
}

void OldSave::SetRecord(std::string_view id, const Json& document) {
    records.insert_or_assign(std::string(id), document.Write());
}

std::span<Json> ItemsIn(Json& document, std::string_view member) {
    auto* list = document.Find(member);
    return list && list->IsArray() ? std::span(list->ChangeItems()) : std::span<Json>();
}

std::optional<std::int64_t> MomentOf(const Json& value) {
    constexpr std::int64_t latest = 100'000'000'000;
    const auto seconds = value.AsInteger();
    return seconds && *seconds >= 0 && *seconds <= latest ? seconds : std::nullopt;
}

Json ToPairs(const Json& map) {
    if (!map.IsObject()) return map;
    auto pairs = Json::Array();
    for (auto& [key, value] : map.GetMembers()) pairs.Append(Json::Object({{"Key", key}, {"Value", value}}));
    return pairs;
}

}  // namespace mapwright
