#include "engine/data/Json.h"

#include <cmath>

#include "engine/base/EnumNames.h"
#include "engine/base/ReadNumber.h"
#include "engine/data/Slips.h"

namespace mapwright {
namespace {

template <class T>
void AppendFloat(std::string& out, T number) {
    if (std::isnan(number)) return json_text::Append(out, std::string_view("NaN"));
    if (std::isinf(number)) return json_text::Append(out, std::string_view(number > 0 ? "Infinity" : "-Infinity"));
    auto text = fmt::format("{}", number);
    out += text;
    if (text.find_first_of(".e") == text.npos) out += ".0";
}

void AppendLineBreak(std::string& out, int depth) {
    out += '\n';
    out.append(static_cast<std::size_t>(depth) * 2, ' ');
}

template <class Entries, class AppendEntry>
void AppendList(std::string& out, char open, char close, const Entries& entries, int depth, AppendEntry appendEntry) {
    const bool indented = depth >= 0;
    out += open;
    for (auto& entry : entries) {
        if (&entry != &entries.front()) out += ',';
        if (indented) AppendLineBreak(out, depth + 1);
        appendEntry(entry);
    }
    if (indented && !entries.empty()) AppendLineBreak(out, depth);
    out += close;
}

template <class T>
std::optional<T> WholeNumber(double number) {
    // The upper bound is the first power of two that no longer fits, which a double holds exactly.
    constexpr double limit = std::is_signed_v<T> ? 0x1p63 : 0x1p64;
    const bool fits = number >= (std::is_signed_v<T> ? -limit : 0) && number < limit && std::trunc(number) == number;
    return fits ? std::optional(static_cast<T>(number)) : std::nullopt;
}

const Json nothing;

}  // namespace

Json::Json() = default;
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;

bool operator==(const Json& a, const Json& b) { return a.value_ == b.value_; }

Json Json::Array(Items items) {
    Json json;
    json.value_ = std::move(items);
    return json;
}

Json Json::Object(Members members) {
    Json json;
    json.value_ = std::move(members);
    return json;
}

std::string Json::Write(JsonStyle style) const {
    std::string out;
    WriteTo(out, style == JsonStyle::Indented ? 0 : -1);
    return out;
}

// With a negative depth, everything goes on one line.
void Json::WriteTo(std::string& out, int depth) const {
    const int below = depth < 0 ? depth : depth + 1;
    if (IsObject())
        AppendList(out, '{', '}', GetMembers(), depth, [&](auto& member) {
            json_text::Append(out, std::string_view(member.first));
            out += depth < 0 ? ":" : ": ";
            member.second.WriteTo(out, below);
        });
    else if (IsArray())
        AppendList(out, '[', ']', GetItems(), depth, [&](auto& item) { item.WriteTo(out, below); });
    else if (auto* truth = std::get_if<bool>(&value_))
        out += *truth ? "true" : "false";
    else if (auto* integer = std::get_if<std::int64_t>(&value_))
        json_text::Append(out, *integer);
    else if (auto* large = std::get_if<std::uint64_t>(&value_))
        json_text::Append(out, *large);
    else if (auto* number = std::get_if<double>(&value_))
        json_text::Append(out, *number);
    else if (auto* text = std::get_if<std::string>(&value_))
        json_text::Append(out, std::string_view(*text));
    else
        out += "null";
}

std::optional<bool> Json::AsBool() const {
    if (auto* value = std::get_if<bool>(&value_)) return *value;
    if (auto* text = std::get_if<std::string>(&value_)) {
        if (EqualsIgnoringCase(*text, "true")) return true;
        if (EqualsIgnoringCase(*text, "false")) return false;
    }
    auto number = AsFloat();
    return number ? std::optional(*number != 0) : std::nullopt;
}

template <class T>
std::optional<T> Json::AsWhole() const {
    auto fitting = [](auto number) { return std::in_range<T>(number) ? std::optional<T>(number) : std::nullopt; };
    if (auto* number = std::get_if<std::int64_t>(&value_)) return fitting(*number);
    if (auto* number = std::get_if<std::uint64_t>(&value_)) return fitting(*number);
    if (auto* truth = std::get_if<bool>(&value_)) return *truth;
    if (auto* text = std::get_if<std::string>(&value_))
        if (auto number = ReadNumber<T>(*text)) return number;
    auto number = AsFloat();
    return number ? WholeNumber<T>(*number) : std::nullopt;
}

std::optional<std::int64_t> Json::AsInteger() const { return AsWhole<std::int64_t>(); }
std::optional<std::uint64_t> Json::AsUnsigned() const { return AsWhole<std::uint64_t>(); }

std::optional<double> Json::AsFloat() const {
    if (auto* number = std::get_if<double>(&value_)) return *number;
    if (auto* number = std::get_if<std::int64_t>(&value_)) return static_cast<double>(*number);
    if (auto* number = std::get_if<std::uint64_t>(&value_)) return static_cast<double>(*number);
    if (auto* text = std::get_if<std::string>(&value_)) return ReadNumber<double>(*text);
    return std::nullopt;
}

std::optional<std::string> Json::AsText() const {
    if (auto* text = std::get_if<std::string>(&value_)) return *text;
    if (IsNull() || IsArray() || IsObject()) return std::nullopt;
    return Write();
}

const Json::Items& Json::GetItems() const {
    static const Items none;
    auto* items = std::get_if<Items>(&value_);
    return items ? *items : none;
}

const Json::Members& Json::GetMembers() const {
    static const Members none;
    auto* members = std::get_if<Members>(&value_);
    return members ? *members : none;
}

const Json* Json::Find(std::string_view name) const {
    auto& members = GetMembers();
    auto found = std::ranges::find(members, name, &Members::value_type::first);
    if (found == members.end())
        found = std::ranges::find_if(members, [&](auto& member) { return EqualsIgnoringCase(member.first, name); });
    auto* member = found == members.end() ? nullptr : &found->second;
    Slips::Note(*this, member);
    return member;
}

const Json& Json::operator[](std::string_view name) const {
    auto* member = Find(name);
    return member ? *member : nothing;
}

const Json& Json::operator[](std::size_t index) const {
    auto& items = GetItems();
    return index < items.size() ? items[index] : nothing;
}

Json& Json::Set(std::string_view name, Json value) {
    if (!IsObject()) value_ = Members();
    auto& members = std::get<Members>(value_);
    auto found = std::ranges::find(members, name, &Members::value_type::first);
    if (found == members.end()) return members.emplace_back(name, std::move(value)).second;
    return found->second = std::move(value);
}

bool Json::Remove(std::string_view name) {
    auto* members = std::get_if<Members>(&value_);
    return members && std::erase_if(*members, [&](auto& member) { return member.first == name; }) > 0;
}

Json& Json::Append(Json item) { return ChangeItems().emplace_back(std::move(item)); }

Json::Items& Json::ChangeItems() {
    if (!IsArray()) value_ = Items();
    return std::get<Items>(value_);
}

void json_text::Append(std::string& out, std::string_view text) {
    out += '"';
    for (char c : text) {
        if (c == '"' || c == '\\')
            (out += '\\') += c;
        else if (c == '\n')
            out += "\\n";
        else if (static_cast<unsigned char>(c) < 0x20)
            fmt::format_to(std::back_inserter(out), "\\u{:04x}", static_cast<int>(c));
        else
            out += c;
    }
    out += '"';
}

void json_text::Append(std::string& out, std::int64_t number) { fmt::format_to(std::back_inserter(out), "{}", number); }
void json_text::Append(std::string& out, std::uint64_t number) {
    fmt::format_to(std::back_inserter(out), "{}", number);
}
void json_text::Append(std::string& out, double number) { AppendFloat(out, number); }
void json_text::Append(std::string& out, float number) { AppendFloat(out, number); }

}  // namespace mapwright
