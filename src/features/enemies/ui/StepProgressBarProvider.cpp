#include "features/enemies/ui/StepProgressBarProvider.h"

#include "engine/data/Record.h"

namespace mapwright {

void StepProgressBarProvider::Fields(RecordFields& field) {
    RoundedProgressBar::Fields(field);
    field("markColor", markColor);
    field("markWidth", markWidth);
}

void StepProgressBarProvider::Draw(Painter& painter) {
    RoundedProgressBar::Draw(painter);
    const Rect bar = Inside();
    for (int step = 1; step < steps; ++step) {
        const float x = bar.x + bar.width * static_cast<float>(step) / static_cast<float>(steps);
        painter.DrawShape({x - markWidth / 2, bar.y, markWidth, bar.height}, {.fill = markColor});
    }
}

}  // namespace mapwright
