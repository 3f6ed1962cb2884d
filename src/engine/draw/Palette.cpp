#include "engine/draw/Palette.h"

#include "engine/data/AuthoredFile.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/TextLayout.h"

namespace mapwright {
namespace {

struct Palette {
    Color::Names colors;
    Color letters{0, 0, 0, 1};  // the colour of texts that name none
    Color::Names letterColors;  // overrides for <color=name>: thin letters need other shades

    void Fields(RecordFields& field) {
        field("colors", colors, MapForm::Object);
        field("letters", letters);
        field("letterColors", letterColors, MapForm::Object);
    }
};

}  // namespace

void LoadPalette(const Files& files, Fonts& fonts) {
    constexpr auto address = "Assets/Settings/Palette.json";
    const auto palette = files.TryRead(address) ? ReadAuthoredFile<Palette>(files, address, "Palette") : Palette{};
    Color::SetNames(palette.colors);
    TextStyle::usualColor = palette.letters;
    for (auto& [name, color] : palette.letterColors) fonts.SetColor(name, color);
}

}  // namespace mapwright
