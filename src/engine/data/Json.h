#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace mapwright {

enum class JsonStyle { Compact, Indented };

// A JSON document as a tree that keeps the order of its members. Values are copied, never shared.
//
// Reading is lenient: comments, trailing commas, single quotes and line breaks in texts are fine, and the As functions
// convert between numbers, booleans and their texts. 64-bit whole numbers, signed or unsigned, stay exact.
class Json {
public:
    using Items = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    // Defined in Json.cpp to save compile time, since nearly every file includes this header.
    Json();
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();

    Json(std::nullptr_t) {}
    template <std::integral T>
    Json(T value) {
        if constexpr (std::is_same_v<T, bool>)
            value_ = value;
        else if (std::in_range<std::int64_t>(value))
            value_ = static_cast<std::int64_t>(value);
        else
            value_ = static_cast<std::uint64_t>(value);
    }
    Json(double value) : value_(value) {}
    Json(std::string value) : value_(std::move(value)) {}
    Json(std::string_view value) : value_(std::string(value)) {}
    Json(const char* value) : value_(std::string(value)) {}
    static Json Array(Items items = {});
    static Json Object(Members members = {});

    // Returns nothing if the text is malformed; `error` then says what is wrong, and in which line.
    static std::optional<Json> Parse(std::string_view text, std::string* error = nullptr);
    std::string Write(JsonStyle style = JsonStyle::Compact) const;
    // The number of the line that this value was read from; 0 if it was made in code.
    int Line() const { return line_; }

    bool IsNull() const { return std::holds_alternative<std::monostate>(value_); }
    bool IsArray() const { return std::holds_alternative<Items>(value_); }
    bool IsObject() const { return std::holds_alternative<Members>(value_); }

    std::optional<bool> AsBool() const;
    std::optional<std::int64_t> AsInteger() const;
    std::optional<std::uint64_t> AsUnsigned() const;
    std::optional<double> AsFloat() const;
    std::optional<std::string> AsText() const;

    // These return the items of an array and the members of an object; empty for anything else.
    const Items& GetItems() const;
    const Members& GetMembers() const;
    std::size_t Size() const { return GetItems().size() + GetMembers().size(); }

    // Returns the member with that name or, if there is none, one whose name differs only in case; null if neither
    // exists.
    const Json* Find(std::string_view name) const;
    Json* Find(std::string_view name) { return const_cast<Json*>(std::as_const(*this).Find(name)); }
    // A missing member or item reads as a JSON null.
    const Json& operator[](std::string_view name) const;
    const Json& operator[](std::size_t index) const;

    // Replaces the member in place, or appends it. If this isn't an object, it becomes an empty one first.
    Json& Set(std::string_view name, Json value);
    bool Remove(std::string_view name);
    // If this isn't an array, it becomes an empty one first.
    Json& Append(Json item);
    Items& ChangeItems();

    friend bool operator==(const Json& a, const Json& b);

private:
    class Parser;
    template <class T>
    std::optional<T> AsWhole() const;
    void WriteTo(std::string& out, int depth) const;

    std::variant<std::monostate, bool, std::int64_t, std::uint64_t, double, std::string, Items, Members> value_;
    int line_ = 0;
};

// These append pieces of JSON text, for code that writes JSON without building a tree.
namespace json_text {
void Append(std::string& out, std::string_view text);  // quoted
void Append(std::string& out, std::int64_t number);
void Append(std::string& out, std::uint64_t number);
void Append(std::string& out, double number);  // the shortest text that reads back exactly
void Append(std::string& out, float number);
}  // namespace json_text

}  // namespace mapwright
