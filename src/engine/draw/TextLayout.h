#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/draw/Picture.h"
#include "engine/math/Geometry.h"

namespace mapwright {

class Fonts;

enum class HorizontalAlign : std::uint8_t { Left, Center, Right };
constexpr auto NamesOf(HorizontalAlign) {
    using enum HorizontalAlign;
    return EnumNames<HorizontalAlign>({{Left, "Left"}, {Center, "Center"}, {Right, "Right"}});
}
enum class VerticalAlign : std::uint8_t { Top, Middle, Bottom };
constexpr auto NamesOf(VerticalAlign) {
    using enum VerticalAlign;
    return EnumNames<VerticalAlign>({{Top, "Top"}, {Middle, "Middle"}, {Bottom, "Bottom"}});
}
enum class TextWrap : std::uint8_t { None, Words };
constexpr auto NamesOf(TextWrap) { return EnumNames<TextWrap>({{TextWrap::None, "None"}, {TextWrap::Words, "Words"}}); }

// Sizes and distances in interface points, y up. An alpha of 0 switches the outline or shadow off.
struct TextStyle {
    static inline Color usualColor{0, 0, 0, 1};  // the palette sets it when the application starts

    float size = 36;
    Color color = usualColor;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;
    TextWrap wrap = TextWrap::None;
    bool hasTags = true;      // off for texts that players write
    float lineHeight = 1;     // 1 is the normal height
    float letterSpacing = 0;  // added after every letter
    Color outline{0, 0, 0, 0};
    float outlineWidth = 3;
    Color pictureOutline{0, 0, 0, 0};  // outlines sprites, for a background of the same colour
    Color shadow{0, 0, 0, 0};
    Vec2 shadowOffset{0, -3};
    float shadowSoftness = 2;
    void Fields(RecordFields& field);
    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// The layout of one text: its lines, letters and small pictures with their places. Keep it as long as the text is
// shown, since setting the same text again costs only a comparison.
//
// Tags: <sprite name=x>, <color=#RRGGBB or name>, <size=N%>, <size=N>, <voffset=Nem>, <space=Nem>, <cspace=N>, <br>,
// <uppercase>, <b>, <i>, <u>, <sup>. A tag that isn't closed lasts to the end of the text; unknown tags are shown as
// text.
class TextLayout {
public:
    // Returns true if the layout changed. If the style wraps, lines break at `width` or earlier.
    bool Set(Fonts& fonts, std::string_view text, const TextStyle& style, float width = 0);

    const std::string& Text() const { return text_; }
    const TextStyle& Style() const { return style_; }
    Vec2 Size() const { return size_; }  // the width of the widest line and the height of all lines
    int LineCount() const { return static_cast<int>(lines_.size()); }

    struct Glyph {
        std::uint16_t font = 0, index = 0;
        float size = 0;
        Vec2 place;  // of the pen on the baseline; x from the line's left, y up from the text's top
        Color color;
        bool bold = false, slanted = false;
    };
    struct InlinePicture {
        Picture picture;
        Rect place;
        Color tint;
    };
    struct Underline {
        Rect place;
        Color color;
    };
    // Where a line's parts begin in the lists below; they end where the next line's begin.
    struct Line {
        float width = 0;
        std::uint32_t firstGlyph = 0, firstPicture = 0, firstUnderline = 0;
    };
    const std::vector<Line>& Lines() const { return lines_; }
    const std::vector<Glyph>& Glyphs() const { return glyphs_; }
    const std::vector<InlinePicture>& InlinePictures() const { return pictures_; }
    const std::vector<Underline>& Underlines() const { return underlines_; }

private:
    class Typesetter;
    std::string text_;
    TextStyle style_;
    float wrapWidth_ = 0;
    std::uint32_t fontsVersion_ = 0;
    Vec2 size_;
    std::vector<Line> lines_;
    std::vector<Glyph> glyphs_;
    std::vector<InlinePicture> pictures_;
    std::vector<Underline> underlines_;
};

// The largest size from `smallest` to `largest` at which the text fits into the box.
float FittingTextSize(Fonts& fonts, std::string_view text, TextStyle style, Vec2 box, float smallest, float largest);

}  // namespace mapwright
