#include <charconv>

#include "engine/base/ReadNumber.h"
#include "engine/data/Json.h"

namespace mapwright {
namespace {

constexpr int deepestNesting = 200;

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

    // Skips white space and comments and returns the next character, without taking it; '\0' at the end.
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

std::optional<Json> Json::Parse(std::string_view text, std::string* error) {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    if (text.starts_with(byteOrderMark)) text.remove_prefix(byteOrderMark.size());
    Parser parser(text);
    auto document = parser.Document();
    if (error) *error = parser.TakeError();
    return document;
}

}  // namespace mapwright
