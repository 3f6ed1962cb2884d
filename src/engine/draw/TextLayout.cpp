#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/draw/Fonts.h"

namespace mapwright {
namespace {

// As fractions of the text's size. Lines are centred by the height of their capitals, since that looks centred.
constexpr float capitalHeight = 0.7f, lineHeight = 1.2f;
constexpr float inlinePictureHeight = 1.15f;
constexpr float raisedSize = 0.6f, raisedOffset = 0.35f;
constexpr float largestSize = 400;  // in points; larger letters take seconds to draw
constexpr float mostInTag = 10'000;

// The look that the open tags ask for.
struct Manner {
    float size;
    Color color;
    float raise = 0, spacing = 0;
    bool bold = false, slanted = false, underlined = false, upperCase = false;
};

// Something that takes up room on a line: a letter, a picture or empty space.
struct Piece {
    enum Kind : std::uint8_t { Letter, Picture, Room, LineEnd } kind;
    bool isSpace = false, mayBreakBefore = false;
    float advance = 0;
    Manner manner;
    Fonts::Letter letter{};
    mapwright::Picture picture{};
};

float ToNumber(std::string_view text, float fallback) {
    float number = fallback;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return std::isfinite(number) ? std::clamp(number, -mostInTag, mostInTag) : fallback;
}

// "50%" is a part of `whole`, "2em" a multiple of `size`, and a number alone means points.
float ToLength(std::string_view text, float whole, float size) {
    float number = ToNumber(text, 0);
    if (text.ends_with('%')) return number / 100 * whole;
    return text.ends_with("em") ? number * size : number;
}

// Converts Latin, Greek and Cyrillic letters, in UTF-8.
std::string ToUpperCase(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        auto first = static_cast<unsigned char>(text[i]);
        if (first < 0x80) {
            result += static_cast<char>(std::toupper(first));
        } else if ((first & 0xE0) == 0xC0 && i + 1 < text.size()) {
            char32_t letter = (first & 0x1F) << 6 | (text[++i] & 0x3F);
            if ((letter >= 0xE0 && letter <= 0xFE && letter != 0xF7) || (letter >= 0x430 && letter <= 0x44F) ||
                (letter >= 0x3B1 && letter <= 0x3C9 && letter != 0x3C2))
                letter -= 0x20;
            else if (letter >= 0x450 && letter <= 0x45F)
                letter -= 0x50;
            else if ((letter >= 0x100 && letter <= 0x137) || (letter >= 0x14A && letter <= 0x177) ||
                     (letter >= 0x460 && letter <= 0x52F))
                letter &= ~char32_t{1};
            else if ((letter >= 0x139 && letter <= 0x148) || (letter >= 0x179 && letter <= 0x17E))
                letter = (letter - 1) | 1;
            result += static_cast<char>(0xC0 | letter >> 6);
            result += static_cast<char>(0x80 | (letter & 0x3F));
        } else {
            result += text[i];
        }
    }
    return result;
}

// Chinese and Japanese have no spaces, so lines break between their characters.
bool IsIdeograph(std::string_view text, std::size_t at) {
    auto first = static_cast<unsigned char>(text[at]);
    if (first < 0xE3 || first > 0xE9) return false;
    bool isPunctuation = first == 0xE3 && text.substr(at).starts_with("\xE3\x80");
    return !isPunctuation;
}

}  // namespace

class TextLayout::Typesetter {
public:
    Typesetter(Fonts& fonts, TextLayout& layout)
        : fonts_(fonts),
          layout_(layout),
          style_(layout.style_),
          plainManner_{std::min(style_.size, largestSize), style_.color, 0, style_.letterSpacing},
          manner_(plainManner_) {}

    void Run() {
        std::string_view rest = layout_.text_;
        while (!rest.empty()) {
            std::size_t tag = rest.find_first_of("<\n");
            AddText(rest.substr(0, tag));
            if (tag == rest.npos) break;
            rest.remove_prefix(tag);
            if (rest[0] == '\n') {
                pieces_.push_back({Piece::LineEnd, false, false, 0, manner_});
                rest.remove_prefix(1);
                continue;
            }
            std::size_t end = rest.find('>');
            if (style_.hasTags && end != rest.npos && TakeTag(rest.substr(1, end - 1))) {
                rest.remove_prefix(end + 1);
            } else {
                AddText("<");
                rest.remove_prefix(1);
            }
        }
        SetLines();
    }

private:
    struct OpenTag {
        std::string_view name, value;
    };

    void AddText(std::string_view text) {
        if (text.empty()) return;
        auto& manner = manner_;
        std::string upper;
        if (manner.upperCase) text = upper = ToUpperCase(text);
        letters_.clear();
        fonts_.Shape(text, letters_);
        for (auto& letter : letters_) {
            Piece piece{Piece::Letter, text[letter.character] == ' ',
                        false,         letter.advance * manner.size + manner.spacing,
                        manner,        letter};
            piece.mayBreakBefore = IsIdeograph(text, letter.character) || (!pieces_.empty() && pieces_.back().isSpace);
            pieces_.push_back(piece);
        }
    }

    // Returns false if this isn't a tag.
    bool TakeTag(std::string_view tag) {
        if (tag.starts_with('/')) return Close(tag.substr(1));
        if (tag.starts_with('#')) return Open({"color", tag});
        std::size_t equals = tag.find('=');
        std::string_view name = tag.substr(0, equals),
                         value = equals == tag.npos ? "" : Unquoted(tag.substr(equals + 1));
        auto& manner = manner_;
        if (name == "sprite name" || name == "sprite")
            AddPicture(value);
        else if (name == "space")
            pieces_.push_back({Piece::Room, false, false, ToLength(value, manner.size, manner.size), manner});
        else if (name == "br")
            pieces_.push_back({Piece::LineEnd, false, false, 0, manner});
        else
            return Open({name, value});
        return true;
    }

    static std::string_view Unquoted(std::string_view text) {
        return text.size() > 1 && text.front() == '"' && text.back() == '"' ? text.substr(1, text.size() - 2) : text;
    }

    bool Open(OpenTag tag) {
        if (!Apply(tag)) return false;
        tags_.push_back(tag);
        return true;
    }

    // Tags may be closed in any order.
    bool Close(std::string_view name) {
        auto open = std::find_if(tags_.rbegin(), tags_.rend(), [&](auto& tag) { return tag.name == name; });
        if (open == tags_.rend()) return false;
        tags_.erase(open.base() - 1);
        manner_ = plainManner_;
        for (auto& tag : tags_) Apply(tag);
        return true;
    }

    bool Apply(const OpenTag& tag) {
        auto& manner = manner_;
        auto [name, value] = tag;
        if (name == "color") {
            auto color = fonts_.FindColor(value);
            if (!color) return false;
            manner.color = {color->r, color->g, color->b, color->a * style_.color.a};
        } else if (name == "size") {
            manner.size = std::min(ToLength(value, style_.size, style_.size), largestSize);
        } else if (name == "voffset") {
            manner.raise = ToLength(value, manner.size, manner.size);
        } else if (name == "cspace") {
            manner.spacing = ToLength(value, manner.size, manner.size);
        } else if (name == "uppercase") {
            manner.upperCase = true;
        } else if (name == "b") {
            manner.bold = true;
        } else if (name == "i") {
            manner.slanted = true;
        } else if (name == "u") {
            manner.underlined = true;
        } else if (name == "sup") {
            manner.raise += raisedOffset * manner.size;
            manner.size *= raisedSize;
        } else {
            return false;
        }
        return true;
    }

    void AddPicture(std::string_view name) {
        auto& manner = manner_;
        auto picture = fonts_.Sprite(name);
        Vec2 size = picture ? picture.Size() : Vec2{1, 1};
        float width = manner.size * inlinePictureHeight * size.x / size.y;
        pieces_.push_back({Piece::Picture, false, false, width + manner.spacing, manner, {}, picture});
    }

    void SetLines() {
        auto& lines = layout_.lines_;
        lines.clear();
        layout_.glyphs_.clear();
        layout_.pictures_.clear();
        layout_.underlines_.clear();
        layout_.size_ = {};
        const float width = LineWidth();
        for (std::size_t begin = 0; begin < pieces_.size();) {
            const std::size_t end = LineEnd(begin, width);
            SetLine(begin, end);
            begin = NextLine(end);
        }
        if (!pieces_.empty() && pieces_.back().kind == Piece::LineEnd) SetLine(pieces_.size(), pieces_.size());
    }

    // Centred lines are made about equally long. Others fill the width, or are just short enough that the last line
    // holds more than one word.
    float LineWidth() const {
        const float widest = layout_.wrapWidth_;
        if (style_.wrap != TextWrap::Words || widest <= 0) return std::numeric_limits<float>::infinity();
        const int lines = CountLines(widest);
        const bool isCentred = style_.horizontal == HorizontalAlign::Center;
        if (lines == 1 || (!isCentred && !EndsWithOneWord(widest))) return widest;
        const float narrowest = LastWidth(widest, 0, [&](float width) { return CountLines(width) == lines; });
        if (isCentred) return narrowest;
        if (EndsWithOneWord(narrowest)) return widest;
        return LastWidth(narrowest, widest, [&](float width) { return !EndsWithOneWord(width); });
    }

    // Searches between a good width and a bad one for the last that is good.
    float LastWidth(float good, float bad, const auto& isGood) const {
        while (std::abs(bad - good) > layout_.wrapWidth_ / 100) {
            const float middle = (good + bad) / 2;
            (isGood(middle) ? good : bad) = middle;
        }
        return good;
    }

    bool EndsWithOneWord(float width) const {
        std::size_t last = 0;
        for (std::size_t begin = 0; begin < pieces_.size(); begin = NextLine(LineEnd(begin, width))) last = begin;
        const bool isWrapped = last > 0 && pieces_[last - 1].kind != Piece::LineEnd;
        return isWrapped && std::none_of(pieces_.begin() + static_cast<std::ptrdiff_t>(last) + 1, pieces_.end(),
                                         [](auto& piece) { return piece.mayBreakBefore && !piece.isSpace; });
    }

    int CountLines(float width) const {
        int count = 0;
        for (std::size_t begin = 0; begin < pieces_.size(); begin = NextLine(LineEnd(begin, width))) ++count;
        return count;
    }

    std::size_t NextLine(std::size_t end) const {
        return end < pieces_.size() && pieces_[end].kind == Piece::LineEnd ? end + 1 : end;
    }

    std::size_t LineEnd(std::size_t begin, float widest) const {
        std::size_t end = begin, lastBreak = begin;
        float width = 0;
        for (; end < pieces_.size() && pieces_[end].kind != Piece::LineEnd; ++end) {
            auto& piece = pieces_[end];
            if (piece.mayBreakBefore) lastBreak = end;
            width += piece.advance;
            if (!piece.isSpace && width > widest + 0.01f && lastBreak > begin) return lastBreak;
        }
        return end;
    }

    void SetLine(std::size_t begin, std::size_t end) {
        while (end > begin && pieces_[end - 1].isSpace && style_.wrap == TextWrap::Words) --end;
        float tallest = begin == end ? style_.size : 0;
        for (std::size_t i = begin; i < end; ++i) tallest = std::max(tallest, pieces_[i].manner.size);
        float height = tallest * lineHeight * style_.lineHeight;
        float baseline = -layout_.size_.y - (height + tallest * capitalHeight) / 2;

        auto& glyphs = layout_.glyphs_;
        auto& pictures = layout_.pictures_;
        auto& underlines = layout_.underlines_;
        auto count = [](auto& list) { return static_cast<std::uint32_t>(list.size()); };
        layout_.lines_.push_back({0, count(glyphs), count(pictures), count(underlines)});
        float x = 0, lastSpacing = 0;
        for (std::size_t i = begin; i < end; ++i) {
            auto& piece = pieces_[i];
            auto& manner = piece.manner;
            float y = baseline + manner.raise;
            if (piece.kind == Piece::Letter) {
                if (!piece.isSpace)
                    glyphs.push_back({piece.letter.font, piece.letter.glyph, manner.size,
                                      Vec2{x, y} + piece.letter.offset * manner.size, manner.color, manner.bold,
                                      manner.slanted});
            } else if (piece.picture) {
                float side = manner.size * inlinePictureHeight;
                float middle = y + manner.size * capitalHeight / 2;
                pictures.push_back({piece.picture,
                                    {x, middle - side / 2, piece.advance - manner.spacing, side},
                                    {1, 1, 1, style_.color.a}});
            }
            if (manner.underlined) Underline(x, y, piece);
            x += piece.advance;
            lastSpacing = manner.spacing;
        }
        layout_.lines_.back().width = x - lastSpacing;
        layout_.size_ = {std::max(layout_.size_.x, x - lastSpacing), layout_.size_.y + height};
    }

    void Underline(float x, float y, const Piece& piece) {
        float size = piece.manner.size;
        Rect place{x, y - 0.16f * size, piece.advance, 0.07f * size};
        auto& underlines = layout_.underlines_;
        bool continues = underlines.size() > layout_.lines_.back().firstUnderline &&
                         underlines.back().color == piece.manner.color && underlines.back().place.y == place.y &&
                         std::abs(underlines.back().place.x + underlines.back().place.width - x) < 0.01f;
        if (continues)
            underlines.back().place.width += place.width;
        else
            underlines.push_back({place, piece.manner.color});
    }

    Fonts& fonts_;
    TextLayout& layout_;
    const TextStyle& style_;
    const Manner plainManner_;
    Manner manner_;
    std::vector<OpenTag> tags_;
    std::vector<Piece> pieces_;
    std::vector<Fonts::Letter> letters_;
};

bool TextLayout::Set(Fonts& fonts, std::string_view text, const TextStyle& style, float width) {
    if (style.wrap == TextWrap::None) width = 0;
    if (text == text_ && style == style_ && width == wrapWidth_ && fonts.Version() == fontsVersion_) return false;
    text_ = text;
    style_ = style;
    wrapWidth_ = width;
    fontsVersion_ = fonts.Version();
    Typesetter(fonts, *this).Run();
    return true;
}

float FittingTextSize(Fonts& fonts, std::string_view text, TextStyle style, Vec2 box, float smallest, float largest) {
    TextLayout layout;
    auto fits = [&](float size) {
        style.size = size;
        layout.Set(fonts, text, style, box.x);
        return layout.Size().x <= box.x + 0.01f && layout.Size().y <= box.y + 0.01f;
    };
    largest = std::min(largest, largestSize);
    smallest = std::min(smallest, largest);
    if (fits(largest)) return largest;
    // Try only whole sizes, so that texts side by side look alike.
    int fitting = static_cast<int>(smallest), tooLarge = static_cast<int>(std::ceil(largest));
    while (tooLarge - fitting > 1) {
        int middle = (fitting + tooLarge) / 2;
        (fits(static_cast<float>(middle)) ? fitting : tooLarge) = middle;
    }
    return std::max(smallest, static_cast<float>(fitting));
}

}  // namespace mapwright
