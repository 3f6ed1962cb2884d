#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Atlas.h"
#include "engine/draw/Picture.h"

namespace mapwright {

// The fonts for texts, in order. A letter comes from the leading font (LeadingFont.h) or, if that lacks it, from the
// first font that has it. The font files are the system's.
class Fonts {
public:
    struct Face {
        std::string family;  // "Dosis"
        std::string style;   // "ExtraBold"
    };
    static std::vector<Face> DefaultFaces();

    explicit Fonts(Atlas& atlas, std::vector<Face> faces = DefaultFaces());
    ~Fonts();

    // True if the fonts have every letter of this text.
    bool Hold(std::string_view text) const;

    // A font file that is installed on this system.
    struct File {
        std::string path;
        std::string Name() const;  // "Noto Sans Bold"; empty if it holds no font
        bool Holds(std::string_view text) const;
    };
    static std::vector<File> InstalledFiles();
    // Adds a last font, for letters that all others lack, in place of the one added before. Returns false if the file
    // can't be used.
    bool SetLastFallback(const File& file);
    void RemoveLastFallback();
    std::vector<std::string> FallbackNames() const;  // "NotoSans-Bold": all but the first font

    // Sets how `<sprite name=x>` finds its picture.
    void SetSprites(std::function<Picture(std::string_view name)> sprites);
    Picture Sprite(std::string_view name) const;
    // Sets the colour that `<color=name>` stands for. These names override the usual ones.
    void SetColor(std::string_view name, Color color);
    // Looks among the names set with `SetColor` first, then asks Color::FromText.
    std::optional<Color> FindColor(std::string_view name) const;
    // Increases whenever something changes that can make texts look different.
    std::uint32_t Version() const;

    // `Shape` appends letters in drawing order. Their distances are fractions of the text's size.
    struct Letter {
        std::uint16_t font = 0;
        std::uint16_t glyph = 0;
        std::uint32_t character = 0;  // the byte of the text at which it begins
        float advance = 0;
        Vec2 offset;
    };
    void Shape(std::string_view text, std::vector<Letter>& letters);

    struct GlyphLook {
        float outline = 0;   // pixels on every side
        float softness = 0;  // width of the blurred edge, in pixels
        float shift = 0;     // 0 to 1: how far right of a whole pixel the letter begins
        bool bold = false, slanted = false;
    };
    struct GlyphPixels {
        AtlasRegion region;  // its width is 0 if there is nothing to draw
        Vec2 corner;         // from the pen to the upper left pixel, y up
    };
    GlyphPixels Pixels(std::uint16_t font, std::uint16_t glyph, int pixelSize, const GlyphLook& look);
    // Call this once per frame: now and then, it removes letters that haven't been drawn for a while.
    void BeginFrame();

private:
    struct Hidden;
    std::unique_ptr<Hidden> hidden_;
};

}  // namespace mapwright
