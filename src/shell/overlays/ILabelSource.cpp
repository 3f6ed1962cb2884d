#include "shell/overlays/ILabelSource.h"

#include "engine/base/Random.h"

namespace mapwright {
namespace {

// The painter leaves out what lies off the screen, so a label that was drawn partly off it may be incomplete in the
// next frames.
bool IsWhollyOnScreen(const Painter& painter) {
    constexpr float reach = 200;  // of a label, in points
    const auto& toPixels = painter.ToPixels();
    const auto& screen = painter.List().Clip();
    const auto middle = toPixels.origin;
    const float room = reach * toPixels.x.x;
    return middle.x - room >= static_cast<float>(screen.left) && middle.x + room <= static_cast<float>(screen.right) &&
           middle.y - room >= static_cast<float>(screen.top) && middle.y + room <= static_cast<float>(screen.bottom);
}

}  // namespace

// Redraws a label for two frames, since pictures are sharp only in the second, and again from time to time, since
// pictures lose their pixels if nothing asks for them for a while.
bool LabelFrame::NeedsDrawing(LabelStamp& label, bool isNew) const {
    constexpr std::int64_t keptFor = 60;
    const float stretch = painter.ToPixels().x.x / label.stamp.Scale();
    const bool isSharp = isZooming ? stretch > 0.8f && stretch < 1.25f : stretch == 1;
    if (isNew || !isSharp || label.detail != detail || label.shownIn + 1 != number || !IsWhollyOnScreen(painter))
        label.newUntil = number + 1;
    label.detail = detail;
    label.shownIn = number;
    if (number > label.newUntil && number < label.newAgainIn) return false;
    label.newAgainIn = number + keptFor / 2 + Random::Range(0, keptFor / 2);  // not all in the same frame
    return true;
}

}  // namespace mapwright
