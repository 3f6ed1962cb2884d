#pragma once
#include "engine/math/Geometry.h"

// The colours of the sea and its shores, wherever land is seen from above. Layouts find the first two as "sea" and
// "deep sea".
namespace mapwright::ShoreColors {

inline constexpr Color sea = Color::FromHex(0x4BAEDD), deepSea = Color::FromHex(0x2F98D6),
                       shallows = Color::FromHex(0x8FE0EE), surf = Color::FromHex(0x82D2EE),
                       foam = Color::FromHex(0xBFE8F7), sand = Color::FromHex(0xF2DDA4),
                       sandSide = Color::FromHex(0xD9BE80);

}  // namespace mapwright::ShoreColors
