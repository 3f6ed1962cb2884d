#pragma once
#include "engine/widgets/Visuals.h"
#include "services/core/catalogues/ColorSettings.h"

namespace mapwright {

// Colours the header of a window, either directly or by rarity.
inline void ColorHeader(Node& header, Color color) {
    constexpr float shade = 0.78f;
    auto& style = header.Get<Shape>().style;
    style.fill = color;
    style.edge = {style.fill.r * shade, style.fill.g * shade, style.fill.b * shade, 1};
}
inline void ColorHeader(Node& header, Rarity rarity) {
    ColorHeader(header, ColorSettings::GetRarityHeaderColor(rarity));
}

}  // namespace mapwright
