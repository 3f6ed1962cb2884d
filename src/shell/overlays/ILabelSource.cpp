#include "shell/overlays/ILabelSource.h"

#include "engine/base/Random.h"

namespace mapwright {

// Pictures take a second frame until they are sharp, and what hasn't been asked for in a while loses its pixels.
bool LabelFrame::NeedsDrawing(LabelStamp& label, bool isNew) const {
    constexpr std::int64_t keptFor = 60;
    const float stretch = painter.ToPixels().x.x / label.stamp.Scale();
    const bool isSharp = isZooming ? stretch > 0.8f && stretch < 1.25f : stretch == 1;
    if (isNew || !isSharp || label.detail != detail || label.shownIn + 1 != number) label.newUntil = number + 1;
    label.detail = detail;
    label.shownIn = number;
    if (number > label.newUntil && number < label.newAgainIn) return false;
    label.newAgainIn = number + keptFor / 2 + Random::Range(0, keptFor / 2);  // not all in the same frame
    return true;
}

}  // namespace mapwright
