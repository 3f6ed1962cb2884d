#pragma once
#include "shell/ui/RoundedProgressBar.h"

namespace mapwright {

// A bar with marks that divide its width into equal steps.
class StepProgressBarProvider : public RoundedProgressBar {
public:
    using RoundedProgressBar::RoundedProgressBar;
    void Fields(RecordFields& field);

    int steps = 1;
    Color markColor;
    float markWidth = 6;

    void Draw(Painter& painter) override;
};

}  // namespace mapwright
