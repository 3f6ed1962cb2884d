#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/data/Json.h"
#include "engine/data/Limits.h"

namespace mapwright {

// How a map is written in its document: as an array of {"Key", "Value"} for keys of any type, or as an object with the
// keys as the names of its members.
enum class MapForm { Pairs, Object };

// A record is a plain struct that names its fields once:
//
//     struct HexData {
//         int q = 0, r = 0;
//         void Fields(RecordFields& field) { field("q", q); field("r", r); }
//     };
//
// A struct that wraps one value, as ids do, names it without a key and is stored as that value: `field(value);`.
//
// A field can be a number, a boolean, a text, an enum, an optional, a record, a Json tree, or any container of these
// that can be iterated and inserted into. A vector of pairs is a map that keeps the document's order.
// Enums are written as numbers, but can also be read by name if they have names (see EnumNames.h).
// An empty text is left out when written, so a text field should be empty by default.
// A member that isn't named would be lost silently, so writing such a record logs a warning. Records with a base class
// or a constructor may escape that, since their members can't be counted.
class RecordFields {
public:
    template <class T>
    void operator()(std::string_view name, T& value, MapForm form = MapForm::Pairs);
    template <class Number>
    void operator()(std::string_view name, Number& value, Limits limits);
    template <class T>
    void operator()(T& value);

    // For a member that is deliberately not stored.
    template <class T>
    void LeaveOut(const T&) {
        ++named_;
    }
    // Whether the record is being read, not written: some records do more after reading their last field.
    bool Reading() const { return source_ != nullptr; }
    // For records that check what they read: reports the value just read as an error.
    void Refuse(std::string_view expected, std::string_view found);

    // These write any storable value as JSON text and read it from a tree. Most code calls WriteJson or ReadJson below.
    template <class T>
    static void Write(std::string& out, const T& value, MapForm form = MapForm::Pairs);
    // Returns false if the tree doesn't fit the type; `error` then names the first place that doesn't fit, and why.
    // Everything that fits is still read. The rest keeps its defaults, and a number beyond its limits is set to the
    // nearer limit.
    template <class T>
    static bool Read(const Json& source, T& value, std::string& error, MapForm form = MapForm::Pairs);
    // For files that people write: a member that the record doesn't know is an error, so that misspellings are noticed.
    // Members for which `isOthers` is true are ignored, since other code reads them.
    using IsOthers = bool (*)(std::string_view member);
    template <class T>
    static bool ReadStrictly(const Json& source, T& record, std::string& error, IsOthers isOthers = nullptr);
    static void WarnUnreadable(const std::type_info& type, std::string_view error);
    static void WarnForgotten(const std::type_info& type);

private:
    explicit RecordFields(std::string& out) : out_(&out) {}
    RecordFields(const Json& source, std::string& error) : source_(&source), error_(&error) {}

    template <class Map>
    static void WriteMembers(std::string& out, const Map& map);
    template <class List>
    static bool ReadItems(const Json& source, List& list, std::string& error);
    template <class Map>
    static bool ReadMembers(const Json& source, Map& map, std::string& error);

    void StartMember(std::string_view name);
    void FinishRecord();
    static void WriteName(std::string& out, std::string_view keyText);
    static bool Mismatch(const Json& source, std::string_view expected, std::string& error);
    // Reads one part of a value, such as a member. `error` describes the first part that doesn't fit.
    template <class T>
    static bool ReadAt(std::string_view place, const Json& source, T& value, std::string& error,
                       MapForm form = MapForm::Pairs);
    static bool Complain(std::string_view place, std::string_view complaint, std::string& error);
    std::optional<std::int64_t> PassedLimit(std::string_view name, Limits limits);
    bool KnowsAllMembers(IsOthers isOthers) const;

    std::string* out_ = nullptr;
    const Json* source_ = nullptr;
    std::string* error_ = nullptr;
    std::vector<const Json*>* known_ = nullptr;
    std::size_t named_ = 0;  // how many members have been named so far
    bool started_ = false;
    bool isPlainValue_ = false;
};

template <class T>
std::string WriteJson(const T& record, JsonStyle style = JsonStyle::Compact) {
    std::string out;
    RecordFields::Write(out, record);
    return style == JsonStyle::Compact ? out : Json::Parse(out)->Write(style);
}

// Returns nothing if the tree doesn't fit the record; `error` then says where. A JSON null gives a default record.
template <class T>
std::optional<T> FromJson(const Json& tree, std::string* error = nullptr) {
    std::string ownError;
    std::optional<T> record(std::in_place);
    if (!RecordFields::Read(tree, *record, error ? *error : ownError)) record.reset();
    return record;
}

// Returns nothing if the text is malformed or doesn't fit the record; `error` then says where. Empty text gives a
// default record.
template <class T>
std::optional<T> TryReadJson(std::string_view text, std::string* error = nullptr) {
    if (text.find_first_not_of(" \t\r\n") == text.npos) return std::optional<T>(std::in_place);
    auto tree = Json::Parse(text, error);
    return tree ? FromJson<T>(*tree, error) : std::nullopt;
}

// If the text can't be read, logs a warning and returns a default record.
template <class T>
T ReadJson(std::string_view text) {
    std::string error;
    if (auto record = TryReadJson<T>(text, &error)) return *std::move(record);
    RecordFields::WarnUnreadable(typeid(T), error);
    return T();
}

namespace record_detail {

template <class T>
concept Record = requires(T& record, RecordFields& field) { record.Fields(field); };
template <class T>
concept Optional = requires(T& value) { value.emplace(), value.has_value(), *value; };
template <class T>
concept List = requires(T& list) { list.begin(), list.end(), list.clear(); } && !std::is_same_v<T, std::string>;

template <class T>
inline constexpr bool isPair = false;
template <class A, class B>
inline constexpr bool isPair<std::pair<A, B>> = true;

// The type that a list's entries are read into. A map's own entries won't do, since their keys are constant.
template <class T>
struct Readable {
    using Type = T;
};
template <class A, class B>
struct Readable<std::pair<const A, B>> {
    using Type = std::pair<A, B>;
};
template <class T>
using EntryOf = typename Readable<typename T::value_type>::Type;

template <class T>
concept MapLike = List<T> && isPair<EntryOf<T>>;

template <NamedEnum Enum>
std::string ListNames() {
    std::string names;
    for (auto& entry : NamesOf(Enum{})) (names += names.empty() ? "" : ", ") += entry.name;
    return names;
}

// Converts to the type of any member, so that members can be counted. A string mustn't be initialised from a view, nor
// an optional from the value that it may hold.
struct AnyMember {
    template <class T>
        requires(!std::is_same_v<T, std::string_view>)
    operator T() const;
};
struct AnyOptional {
    template <class T>
    operator std::optional<T>() const;
};
template <class T, class... Members>
consteval std::size_t CountMembers() {
    if constexpr (requires { T{Members()..., AnyMember()}; })
        return CountMembers<T, Members..., AnyMember>();
    else if constexpr (requires { T{Members()..., AnyOptional()}; })
        return CountMembers<T, Members..., AnyOptional>();
    else
        return sizeof...(Members);
}

template <class Entry, class T>
bool Insert(T& list, Entry&& entry) {
    if constexpr (requires { list.push_back(std::move(entry)); }) {
        list.push_back(std::move(entry));
        return true;
    } else {
        auto size = list.size();
        list.insert(std::move(entry));
        return list.size() > size;
    }
}

}  // namespace record_detail

template <class T>
void RecordFields::operator()(std::string_view name, T& value, MapForm form) {
    ++named_;
    if (out_) {
        if constexpr (std::is_same_v<T, std::string>)
            if (value.empty()) return;
        if constexpr (record_detail::Optional<T>)
            if (!value.has_value()) return;
        StartMember(name);
        Write(*out_, value, form);
    } else {
        auto* member = source_->Find(name);
        if (known_) known_->push_back(member);
        if (member) ReadAt(name, *member, value, *error_, form);
    }
}

template <class Number>
void RecordFields::operator()(std::string_view name, Number& value, Limits limits) {
    if (auto limit = PassedLimit(name, limits))
        value = static_cast<Number>(*limit);
    else
        (*this)(name, value);
}

template <class T>
void RecordFields::operator()(T& value) {
    isPlainValue_ = true;
    ++named_;
    if (out_)
        Write(*out_, value);
    else
        Read(*source_, value, *error_);
}

template <class T>
void RecordFields::Write(std::string& out, const T& value, MapForm form) {
    using namespace record_detail;
    if constexpr (std::is_same_v<T, bool>) {
        out += value ? "true" : "false";
    } else if constexpr (std::is_enum_v<T>) {
        Write(out, static_cast<std::underlying_type_t<T>>(value));
    } else if constexpr (std::is_integral_v<T>) {
        json_text::Append(out,
                          static_cast<std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>>(value));
    } else if constexpr (std::is_floating_point_v<T>) {
        json_text::Append(out, value);
    } else if constexpr (std::is_same_v<T, std::string>) {
        json_text::Append(out, std::string_view(value));
    } else if constexpr (std::is_same_v<T, Json>) {
        out += value.Write();
    } else if constexpr (Optional<T>) {
        value.has_value() ? Write(out, *value, form) : void(out += "null");
    } else if constexpr (isPair<T>) {
        out += "{\"Key\":";
        Write(out, value.first);
        out += ",\"Value\":";
        Write(out, value.second);
        out += '}';
    } else if constexpr (Record<T>) {
        RecordFields fields(out);
        const_cast<T&>(value).Fields(fields);
        fields.FinishRecord();
        if constexpr (std::is_aggregate_v<T>)
            if (fields.named_ < CountMembers<T>()) WarnForgotten(typeid(T));
    } else {
        static_assert(List<T>, "A stored struct names its fields in `void Fields(RecordFields& field)`.");
        if constexpr (MapLike<T>)
            if (form == MapForm::Object) return WriteMembers(out, value);
        out += '[';
        for (bool first = true; const auto& entry : value) {
            if (!std::exchange(first, false)) out += ',';
            Write(out, entry);
        }
        out += ']';
    }
}

template <class Map>
void RecordFields::WriteMembers(std::string& out, const Map& map) {
    out += '{';
    for (bool first = true; const auto& [key, value] : map) {
        if (!std::exchange(first, false)) out += ',';
        std::string keyText;
        Write(keyText, key);
        WriteName(out, keyText);
        Write(out, value);
    }
    out += '}';
}

template <class T>
bool RecordFields::Read(const Json& source, T& value, std::string& error, MapForm form) {
    using namespace record_detail;
    auto take = [&](auto found, std::string_view expected) {
        if (!found) return Mismatch(source, expected, error);
        value = static_cast<T>(*found);
        return true;
    };
    if constexpr (std::is_same_v<T, Json>) {
        value = source;
        return true;
    } else if (source.IsNull()) {
        return true;
    } else if constexpr (std::is_same_v<T, bool>) {
        return take(source.AsBool(), "true or false");
    } else if constexpr (std::is_enum_v<T>) {
        if constexpr (NamedEnum<T>)
            if (auto named = ParseEnum<T>(source.AsText().value_or(""))) return value = *named, true;
        if constexpr (NamedEnum<T>)
            if (!source.AsFloat()) return Mismatch(source, "one of " + record_detail::ListNames<T>(), error);
        auto number = static_cast<std::underlying_type_t<T>>(value);
        if (!Read(source, number, error)) return false;
        value = static_cast<T>(number);
        return true;
    } else if constexpr (std::is_integral_v<T>) {
        auto number = [&] {
            if constexpr (std::is_signed_v<T>)
                return source.AsInteger();
            else
                return source.AsUnsigned();
        }();
        if (number && !std::in_range<T>(*number)) number.reset();
        return take(number, "a whole number that fits");
    } else if constexpr (std::is_floating_point_v<T>) {
        return take(source.AsFloat(), "a number");
    } else if constexpr (std::is_same_v<T, std::string>) {
        return take(source.AsText(), "a text");
    } else if constexpr (Optional<T>) {
        if (Read(source, value.emplace(), error, form)) return true;
        if (!source.IsObject()) value.reset();
        return false;
    } else if constexpr (isPair<T>) {
        if (!source.IsObject()) return Mismatch(source, "a key and a value", error);
        const bool hasKey = ReadAt("Key", source["Key"], value.first, error);
        return ReadAt("Value", source["Value"], value.second, error) && hasKey;
    } else if constexpr (Record<T>) {
        RecordFields fields(source, error);
        value.Fields(fields);
        if (!fields.isPlainValue_ && !source.IsObject()) return Mismatch(source, "an object", error);
        return error.empty();
    } else {
        static_assert(List<T>, "A stored struct names its fields in `void Fields(RecordFields& field)`.");
        if constexpr (MapLike<T>)
            if (form == MapForm::Object) return ReadMembers(source, value, error);
        return ReadItems(source, value, error);
    }
}

template <class T>
bool RecordFields::ReadStrictly(const Json& source, T& record, std::string& error, IsOthers isOthers) {
    if constexpr (record_detail::Record<T>) {
        std::vector<const Json*> known;
        RecordFields fields(source, error);
        fields.known_ = &known;
        record.Fields(fields);
        if (!fields.isPlainValue_ && !source.IsObject()) return Mismatch(source, "an object", error);
        return error.empty() && (fields.isPlainValue_ || fields.KnowsAllMembers(isOthers));
    } else {
        return Read(source, record, error);
    }
}

template <class T>
bool RecordFields::ReadAt(std::string_view place, const Json& source, T& value, std::string& error, MapForm form) {
    std::string complaint;
    return Read(source, value, complaint, form) || Complain(place, complaint, error);
}

template <class List>
bool RecordFields::ReadItems(const Json& source, List& list, std::string& error) {
    if (!source.IsArray()) return Mismatch(source, "an array", error);
    list.clear();
    for (auto& item : source.GetItems()) {
        record_detail::EntryOf<List> entry{};
        std::string complaint;
        Read(item, entry, complaint);
        const bool isNew = record_detail::Insert(list, std::move(entry));
        if (record_detail::MapLike<List> && !isNew && complaint.empty())
            Mismatch(item["Key"], "every key once", complaint);
        if (!complaint.empty()) Complain(std::to_string(&item - &source.GetItems().front()), complaint, error);
    }
    return error.empty();
}

template <class Map>
bool RecordFields::ReadMembers(const Json& source, Map& map, std::string& error) {
    if (!source.IsObject()) return Mismatch(source, "an object", error);
    map.clear();
    for (auto& [name, member] : source.GetMembers()) {
        record_detail::EntryOf<Map> entry{};
        if (!ReadAt(name, Json(name), entry.first, error)) continue;
        ReadAt(name, member, entry.second, error);
        record_detail::Insert(map, std::move(entry));
    }
    return error.empty();
}

}  // namespace mapwright
