#pragma once
#include "engine/math/Geometry.h"

namespace mapwright {

struct MapConnectionSettings {
    float height = 0.35f;         // of lines above the ground
    float mouseBreakRadius = 12;  // a finger hits the line if the detour via the finger adds less than this
    Color successColor = Color::FromHex(0xFFFFFF);
    Color failColor = Color::FromHex(0xF2644F);
    float arrowSpeed = 6;        // world units a second
    float arrowDistance = 1.4f;  // from the line's start to the resting arrow; halfway on a short line
};

inline constexpr MapConnectionSettings mapConnectionSettings;

}  // namespace mapwright
