#pragma once
#include "engine/widgets/Bars.h"
#include "engine/widgets/Visuals.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// Shows the cards for an item's next level: "3/5" in the text `Progress`, and another colour once there are enough.
class SliderProgressBar : public ProgressBar {
public:
    using ProgressBar::ProgressBar;
    void Fields(RecordFields& field);

    Color inProgressBar, readyProgressBar;

    // A target of 0 counts as reached.
    void SetProgress(Amount current, Amount target);
    Text& ProgressLabel() const;
};

}  // namespace mapwright
