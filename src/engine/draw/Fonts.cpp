#include "engine/draw/Fonts.h"

#include "engine/draw/LeadingFont.h"

#include <ft2build.h>
#include <hb-ft.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <filesystem>

#include "engine/base/LambdaDisposable.h"
#include "engine/base/Log.h"

namespace mapwright {
namespace {

constexpr int shiftSteps = 4;
constexpr float widerPerGrowth = 1;  // less than 2, so grown letters stand closer together
constexpr std::uint32_t framesKept = 1200;
constexpr std::size_t mostFonts = 256;  // the key of a drawn letter has room for no more

std::string leadingFamily;
std::uint32_t leadingChanges = 0;

// How a font is altered when it is drawn, so that it matches the others.
struct Cut {
    std::string_view family;
    float size = 1;
    float growth = 0;  // how far strokes grow on every side, with round corners, as a fraction of the text's size
};
constexpr Cut cuts[] = {{"RobotoCondensed", 0.92f, 0.038f}};

Cut CutOf(std::string_view family) {
    const auto* found = std::ranges::find(cuts, family, &Cut::family);
    return found == std::end(cuts) ? Cut() : *found;
}

std::string StemOf(const std::filesystem::path& path) { return path.stem().string(); }

// The paths of the installed fonts by their file names, such as "Dosis-ExtraBold".
std::unordered_map<std::string, std::string> PathsOfFonts() {
    std::unordered_map<std::string, std::string> paths;
    for (auto& file : Fonts::InstalledFiles()) paths.emplace(StemOf(file.path), file.path);
    return paths;
}

// Opens a file, passes its face to `look` and closes it. The face is nullptr if the file holds no font.
template <class Look>
auto WithFace(const std::string& path, Look look) {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    FT_Init_FreeType(&library);
    if (FT_New_Face(library, path.c_str(), 0, &face) != 0) face = nullptr;
    const LambdaDisposable close([&] {
        if (face) FT_Done_Face(face);
        FT_Done_FreeType(library);
    });
    return look(face);
}

char32_t NextCharacter(std::string_view text, std::size_t& at) {
    auto first = static_cast<unsigned char>(text[at++]);
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    char32_t character = more ? first & (0x3F >> more) : first;
    for (; more > 0 && at < text.size() && (text[at] & 0xC0) == 0x80; --more)
        character = character << 6 | (static_cast<unsigned char>(text[at++]) & 0x3F);
    return character;
}

bool NeedsNoLetter(char32_t character) {
    return character < 0x20 || character == 0x200B || character == 0x200D || character == 0xFE0F;
}

template <class HasLetter>
bool AllLetters(std::string_view text, HasLetter hasLetter) {
    for (std::size_t at = 0; at < text.size();)
        if (const char32_t character = NextCharacter(text, at); !NeedsNoLetter(character) && !hasLetter(character))
            return false;
    return true;
}

// A fast blur: the mean of each pixel's neighbours, across and down, twice.
void Blur(std::vector<std::uint8_t>& alphas, int width, int height, int reach) {
    std::vector<std::uint8_t> line;
    auto pass = [&](int start, int step, int count) {
        line.resize(count);
        for (int i = 0; i < count; ++i) line[i] = alphas[start + i * step];
        int sum = 0;
        auto at = [&](int i) { return i >= 0 && i < count ? line[i] : 0; };
        for (int i = -reach; i <= reach; ++i) sum += at(i);
        for (int i = 0; i < count; ++i) {
            alphas[start + i * step] = static_cast<std::uint8_t>(sum / (2 * reach + 1));
            sum += at(i + reach + 1) - at(i - reach);
        }
    };
    for (int round = 0; round < 2; ++round) {
        for (int y = 0; y < height; ++y) pass(y * width, 1, width);
        for (int x = 0; x < width; ++x) pass(x, width, height);
    }
}

}  // namespace

struct Fonts::Hidden {
    struct OpenFace {
        std::string path, family;
        Cut cut;
        FT_Face face = nullptr;
        hb_font_t* shaper = nullptr;
        bool isTried = false;
        int pixelSize = 0;

        void Close() {
            if (shaper) hb_font_destroy(shaper);
            if (face) FT_Done_Face(face);
            *this = {.isTried = true};
        }
    };
    struct Glyph {
        GlyphPixels pixels;
        std::uint32_t lastFrame;
    };

    Atlas& atlas;
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();
    std::vector<OpenFace> faces;
    bool hasLastFallback = false;
    std::function<Picture(std::string_view)> sprites;
    std::map<std::string, Color, std::less<>> colors;
    std::uint32_t version = 1, frame = 0;
    std::unordered_map<std::uint64_t, Glyph> glyphs;

    // Fallback fonts are large, so each is opened when a letter first needs it.
    bool Open(OpenFace& open) {
        if (std::exchange(open.isTried, true)) return open.face;
        if (open.path.empty() || FT_New_Face(library, open.path.c_str(), 0, &open.face) != 0) return false;
        hb_face_t* face = hb_ft_face_create_referenced(open.face);
        open.shaper = hb_font_create(face);
        hb_face_destroy(face);
        return true;
    }

    std::uint16_t Leading() const {
        const auto found = std::ranges::find(faces, leadingFamily, &OpenFace::family);
        return static_cast<std::uint16_t>(found == faces.end() ? 0 : found - faces.begin());
    }

    // Returns the leading font if it has the letter, otherwise the first font that does.
    std::optional<std::uint16_t> FontFor(char32_t character, std::uint16_t leading) {
        const auto has = [&](std::size_t i) {
            return Open(faces[i]) && FT_Get_Char_Index(faces[i].face, character) != 0;
        };
        if (has(leading)) return leading;
        for (std::size_t i = 0; i < faces.size(); ++i)
            if (has(i)) return static_cast<std::uint16_t>(i);
        return std::nullopt;
    }

    void ShapeRun(std::string_view text, std::size_t begin, std::size_t end, std::uint16_t font,
                  std::vector<Letter>& letters) {
        if (begin == end || !Open(faces[font])) return;
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(begin),
                           static_cast<int>(end - begin));
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(faces[font].shaper, buffer, nullptr, 0);
        unsigned count = 0;
        auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
        auto* places = hb_buffer_get_glyph_positions(buffer, &count);
        const auto& cut = faces[font].cut;
        const float unit = cut.size / static_cast<float>(faces[font].face->units_per_EM);
        for (unsigned i = 0; i < count; ++i)
            letters.push_back(
                {font, static_cast<std::uint16_t>(infos[i].codepoint), infos[i].cluster,
                 places[i].x_advance ? static_cast<float>(places[i].x_advance) * unit + cut.growth * widerPerGrowth : 0,
                 Vec2{static_cast<float>(places[i].x_offset), static_cast<float>(places[i].y_offset)} * unit});
    }

    GlyphPixels Draw(OpenFace& open, std::uint16_t glyph, int pixelSize, const GlyphLook& look) {
        if (!Open(open)) return {};
        if (std::exchange(open.pixelSize, pixelSize) != pixelSize)
            FT_Set_Char_Size(open.face, 0, std::lround(static_cast<float>(pixelSize) * open.cut.size * 64), 72, 72);
        if (FT_Load_Glyph(open.face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
        if (open.face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
        auto& outline = open.face->glyph->outline;
        if (look.bold) FT_Outline_Embolden(&outline, pixelSize * 64 / 24);
        if (look.slanted) {
            FT_Matrix slant{0x10000, 0x10000 / 5, 0, 0x10000};
            FT_Outline_Transform(&outline, &slant);
        }
        const float growth = open.cut.growth * static_cast<float>(pixelSize), grown = look.outline + growth;
        FT_Outline_Translate(&outline, std::lround((look.shift + growth) * 64), std::lround(growth * 64));
        FT_Glyph drawn = nullptr;
        if (FT_Get_Glyph(open.face->glyph, &drawn) != 0) return {};
        if (grown > 0) {
            FT_Stroker_Set(stroker, static_cast<FT_Fixed>(grown * 64), FT_STROKER_LINECAP_ROUND,
                           FT_STROKER_LINEJOIN_ROUND, 0);
            FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
        }
        GlyphPixels pixels;
        if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, true) == 0)
            pixels = Keep(reinterpret_cast<FT_BitmapGlyph>(drawn), look.softness);
        FT_Done_Glyph(drawn);
        return pixels;
    }

    GlyphPixels Keep(FT_BitmapGlyph drawn, float softness) {
        auto& bitmap = drawn->bitmap;
        if (bitmap.width == 0 || bitmap.rows == 0) return {};
        int reach = static_cast<int>(std::lround(softness / 2)), margin = 2 * reach;
        int width = static_cast<int>(bitmap.width) + 2 * margin, height = static_cast<int>(bitmap.rows) + 2 * margin;
        if (width > Atlas::largestSide || height > Atlas::largestSide) return {};
        std::vector<std::uint8_t> alphas(static_cast<std::size_t>(width) * height);
        for (int y = 0; y < static_cast<int>(bitmap.rows); ++y)
            std::copy_n(bitmap.buffer + y * bitmap.pitch, bitmap.width, &alphas[(y + margin) * width + margin]);
        if (reach > 0) Blur(alphas, width, height, reach);
        std::vector<std::uint32_t> pixels(alphas.size());
        std::ranges::transform(alphas, pixels.begin(), [](std::uint32_t alpha) { return alpha * 0x01010101; });
        return {atlas.Add(pixels.data(), width, height),
                {static_cast<float>(drawn->left - margin), static_cast<float>(drawn->top + margin)}};
    }
};

std::vector<Fonts::Face> Fonts::DefaultFaces() {
    return {{"Dosis", "ExtraBold"},     {"RobotoCondensed", "Regular"}, {"NotoSans", "Bold"},
            {"NotoSansCJK", "Bold"},    {"NotoNaskhArabic", "Bold"},    {"NotoSansDevanagari", "Bold"},
            {"NotoSansThai", "Bold"},   {"NotoSansHebrew", "Bold"},     {"NotoSansSymbols2", "Regular"},
            {"NotoSansMath", "Regular"}};
}

Fonts::Fonts(Atlas& atlas, std::vector<Face> faces) : hidden_(new Hidden{atlas}) {
    FT_Init_FreeType(&hidden_->library);
    FT_Stroker_New(hidden_->library, &hidden_->stroker);
    auto paths = PathsOfFonts();
    for (auto& face : faces) {
        hidden_->faces.push_back({paths[face.family + "-" + face.style], face.family, CutOf(face.family)});
        if (hidden_->faces.back().path.empty())
            Log::Warning("Fonts", "There is no font {} {}", face.family, face.style);
    }
}

Fonts::~Fonts() {
    for (auto& face : hidden_->faces) face.Close();
    hb_buffer_destroy(hidden_->buffer);
    FT_Stroker_Done(hidden_->stroker);
    FT_Done_FreeType(hidden_->library);
}

void SetLeadingFont(std::string_view family) {
    leadingFamily = family;
    ++leadingChanges;
}

bool Fonts::Hold(std::string_view text) const {
    const auto leading = hidden_->Leading();
    return AllLetters(text, [&](char32_t character) { return hidden_->FontFor(character, leading).has_value(); });
}

std::vector<Fonts::File> Fonts::InstalledFiles() {
    namespace fs = std::filesystem;
    std::vector<File> files;
    for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts", "/system/fonts"}) {
        std::error_code error;
        auto options = fs::directory_options::skip_permission_denied;
        for (fs::recursive_directory_iterator at(folder, options, error), end; !error && at != end; at.increment(error))
            if (at->is_regular_file(error)) files.push_back({at->path().string()});
    }
    return files;
}

std::string Fonts::File::Name() const {
    return WithFace(path, [](FT_Face face) {
        return face && face->family_name ? fmt::format("{} {}", face->family_name, face->style_name) : "";
    });
}

bool Fonts::File::Holds(std::string_view text) const {
    return WithFace(path, [text](FT_Face face) {
        return face && AllLetters(text, [=](char32_t character) { return FT_Get_Char_Index(face, character) != 0; });
    });
}

bool Fonts::SetLastFallback(const File& file) {
    RemoveLastFallback();
    if (hidden_->faces.size() == mostFonts) return false;
    auto& added = hidden_->faces.emplace_back(Hidden::OpenFace{file.path});
    hidden_->hasLastFallback = true;
    ++hidden_->version;
    if (hidden_->Open(added)) return true;
    RemoveLastFallback();
    return false;
}

// Keeps the font's place in the list, since letters that were drawn refer to their font by its number.
void Fonts::RemoveLastFallback() {
    if (!std::exchange(hidden_->hasLastFallback, false)) return;
    hidden_->faces.back().Close();
    ++hidden_->version;
}

std::vector<std::string> Fonts::FallbackNames() const {
    std::vector<std::string> names;
    for (auto& face : std::span(hidden_->faces).subspan(1))
        if (!face.path.empty()) names.push_back(StemOf(face.path));
    return names;
}

void Fonts::SetSprites(std::function<Picture(std::string_view)> sprites) {
    hidden_->sprites = std::move(sprites);
    ++hidden_->version;
}

Picture Fonts::Sprite(std::string_view name) const { return hidden_->sprites ? hidden_->sprites(name) : Picture{}; }

void Fonts::SetColor(std::string_view name, Color color) {
    hidden_->colors.insert_or_assign(std::string(name), color);
    ++hidden_->version;
}

std::optional<Color> Fonts::FindColor(std::string_view name) const {
    auto found = hidden_->colors.find(name);
    if (found != hidden_->colors.end()) return found->second;
    return Color::FromText(name);
}

std::uint32_t Fonts::Version() const { return hidden_->version + leadingChanges; }

void Fonts::Shape(std::string_view text, std::vector<Letter>& letters) {
    std::size_t runBegin = 0;
    const auto leading = hidden_->Leading();
    std::uint16_t runFont = leading;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t begin = at;
        char32_t character = NextCharacter(text, at);
        // Spaces and marks stay with the letters before them.
        if (character == ' ' || NeedsNoLetter(character)) continue;
        std::uint16_t font = hidden_->FontFor(character, leading).value_or(leading);
        if (font == runFont) continue;
        hidden_->ShapeRun(text, runBegin, begin, runFont, letters);
        runBegin = begin;
        runFont = font;
    }
    hidden_->ShapeRun(text, runBegin, text.size(), runFont, letters);
}

Fonts::GlyphPixels Fonts::Pixels(std::uint16_t font, std::uint16_t glyph, int pixelSize, const GlyphLook& look) {
    auto steps = [](float value, int step, int most) {
        return static_cast<std::uint64_t>(
            std::clamp(static_cast<int>(std::lround(value * static_cast<float>(step))), 0, most));
    };
    std::uint64_t outline = steps(look.outline, 4, 255), softness = steps(look.softness, 1, 63),
                  shift = steps(look.shift, shiftSteps, shiftSteps - 1);
    std::uint64_t key = font | std::uint64_t{glyph} << 8 | static_cast<std::uint64_t>(pixelSize) << 24 | outline << 36 |
                        softness << 44 | shift << 50 | std::uint64_t{look.bold} << 53 |
                        std::uint64_t{look.slanted} << 54;
    auto [found, isNew] = hidden_->glyphs.try_emplace(key);
    if (isNew)
        found->second.pixels = hidden_->Draw(hidden_->faces[font], glyph, pixelSize,
                                             {static_cast<float>(outline) / 4, static_cast<float>(softness),
                                              static_cast<float>(shift) / shiftSteps, look.bold, look.slanted});
    found->second.lastFrame = hidden_->frame;
    return found->second.pixels;
}

void Fonts::BeginFrame() {
    if (++hidden_->frame % framesKept != 0) return;
    std::erase_if(hidden_->glyphs, [&](auto& each) {
        auto& glyph = each.second;
        if (glyph.lastFrame + framesKept > hidden_->frame) return false;
        hidden_->atlas.Remove(glyph.pixels.region);
        return true;
    });
}

}  // namespace mapwright
