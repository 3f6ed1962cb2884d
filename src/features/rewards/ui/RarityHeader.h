#pragma once
#include "engine/widgets/Visuals.h"
#include "services/core/catalogues/ColorSettings.h"

namespace mapwright {

// Gives the head of a window the colour of a rarity.
inline void ColorHeader(Node& header, Rarity rarity) {
    constexpr float shade = 0.78f;
    auto& style = header.Get<Shape>().style;
    style.fill = ColorSettings::GetRarityHeaderColor(rarity);
    style.edge = {style.fill.r * shade, style.fill.g * shade, style.fill.b * shade, 1};
}

}  // namespace mapwright
