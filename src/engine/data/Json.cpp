#include "engine/data/Json.h"

#include <charconv>
#include <cmath>

#include "engine/base/EnumNames.h"
#include "engine/base/ReadNumber.h"

namespace mapwright {
namespace {

constexpr int deepestNesting = 200;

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

class Json::Parser {
public:
    explicit Parser(std::string_view text) : text_(text) {}

    std::optional<Json> Document() {
        Json document;
        if (!Value(document)) return std::nullopt;
        if (Peek() != '\0') return Fail("text after the document's end"), std::nullopt;
        return document;
    }
    std::string TakeError() { return std::move(error_); }

private:
    bool Fail(std::string_view message) {
        if (error_.empty()) error_ = fmt::format("line {}: {}", Line(), message);
        return false;
    }

    int Line() {
        line_ += static_cast<int>(std::ranges::count(text_.substr(counted_, at_ - counted_), '\n'));
        counted_ = at_;
        return line_;
    }

    // The next character that matters, '\0' at the end.
    char Peek() {
        while (at_ < text_.size()) {
            if (static_cast<unsigned char>(text_[at_]) <= ' ')
                ++at_;
            else if (text_.substr(at_, 2) == "//")
                at_ = std::min(text_.find('\n', at_), text_.size());
            else if (text_.substr(at_, 2) == "/*")
                at_ = std::min(text_.find("*/", at_ + 2), text_.size() - 2) + 2;
            else
                return text_[at_];
        }
        return '\0';
    }

    bool Take(char expected) {
        if (Peek() != expected) return false;
        ++at_;
        return true;
    }

    bool Value(Json& value) {
        const char first = Peek();
        const int line = Line();
        const bool fine = ValueFrom(first, value);
        value.line_ = line;
        return fine;
    }

    bool ValueFrom(char first, Json& value) {
        switch (first) {
            case '{':
                return Nested(value, &Parser::ObjectRest);
            case '[':
                return Nested(value, &Parser::ArrayRest);
            case '"':
            case '\'': {
                std::string text;
                if (!Text(text)) return false;
                value = std::move(text);
                return true;
            }
            default:
                return Word(value);
        }
    }

    bool Nested(Json& value, bool (Parser::*rest)(Json&)) {
        if (++depth_ > deepestNesting) return Fail("nested too deeply");
        ++at_;
        bool fine = (this->*rest)(value);
        --depth_;
        return fine;
    }

    bool ObjectRest(Json& value) {
        Json::Members members;
        while (!Take('}')) {
            auto& [name, member] = members.emplace_back("", Json());
            if (Peek() != '"' && Peek() != '\'') return Fail("expected a member's name or '}'");
            if (!Text(name)) return false;
            if (!Take(':')) return Fail("expected ':'");
            if (!Value(member)) return false;
            if (!Take(',') && Peek() != '}') return Fail("expected ',' or '}'");
        }
        value = Json::Object(std::move(members));
        return true;
    }

    bool ArrayRest(Json& value) {
        Json::Items items;
        while (!Take(']')) {
            if (!Value(items.emplace_back())) return false;
            if (!Take(',') && Peek() != ']') return Fail("expected ',' or ']'");
        }
        value = Json::Array(std::move(items));
        return true;
    }

    bool Text(std::string& text) {
        const char quote = text_[at_++];
        while (at_ < text_.size()) {
            char c = text_[at_++];
            if (c == quote) return true;
            if (c != '\\')
                text += c;
            else if (!Escape(text))
                return Fail("unknown escape in a text");
        }
        return Fail("a text without its closing quote");
    }

    bool Escape(std::string& text) {
        if (at_ == text_.size()) return false;
        static constexpr std::string_view letters = "\"\\/'bfnrt", meanings = "\"\\/'\b\f\n\r\t";
        char c = text_[at_++];
        if (auto known = letters.find(c); known != letters.npos) {
            text += meanings[known];
            return true;
        }
        std::uint32_t code = 0, low = 0;
        if (c != 'u' || !Hex(code)) return false;
        if (code >= 0xD800 && code < 0xDC00 && text_.substr(at_, 2) == "\\u") {
            at_ += 2;
            if (!Hex(low)) return false;
            code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
        }
        AppendUtf8(text, code);
        return true;
    }

    bool Hex(std::uint32_t& code) {
        auto digits = text_.substr(at_, 4);
        at_ += digits.size();
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code, 16);
        return digits.size() == 4 && end == digits.data() + 4;
    }

    static void AppendUtf8(std::string& text, std::uint32_t code) {
        auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((code >> shift) & 0x3F)); };
        if (code < 0x80) {
            text += static_cast<char>(code);
        } else if (code < 0x800) {
            text += static_cast<char>(0xC0 | (code >> 6));
            tail(0);
        } else if (code < 0x10000) {
            text += static_cast<char>(0xE0 | (code >> 12));
            tail(6), tail(0);
        } else {
            text += static_cast<char>(0xF0 | ((code >> 18) & 7));
            tail(12), tail(6), tail(0);
        }
    }

    bool Word(Json& value) {
        auto end = std::min(text_.find_first_of(" \t\r\n,:{}[]\"'/", at_), text_.size());
        auto word = text_.substr(at_, end - at_);
        if (word == "null")
            value = nullptr;
        else if (word == "true" || word == "false")
            value = word == "true";
        else if (!Number(word, value))
            return Fail(word.empty() ? "expected a value" : fmt::format("expected a value, found {}", word));
        at_ = end;
        return true;
    }

    static bool Number(std::string_view word, Json& value) {
        if (auto number = ReadNumber<std::int64_t>(word)) return value = *number, true;
        if (auto number = ReadNumber<std::uint64_t>(word)) return value = *number, true;
        if (auto number = ReadNumber<double>(word)) return value = *number, true;
        return false;
    }

    std::string_view text_;
    std::size_t at_ = 0, counted_ = 0;
    int line_ = 1;
    int depth_ = 0;
    std::string error_;
};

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

std::optional<Json> Json::Parse(std::string_view text, std::string* error) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
    Parser parser(text);
    auto document = parser.Document();
    if (error) *error = parser.TakeError();
    return document;
}

std::string Json::Write(JsonStyle style) const {
    std::string out;
    WriteTo(out, style == JsonStyle::Indented ? 0 : -1);
    return out;
}

// A negative depth writes everything into one line.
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
    return found == members.end() ? nullptr : &found->second;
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
