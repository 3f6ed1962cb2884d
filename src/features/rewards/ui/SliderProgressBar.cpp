#include "features/rewards/ui/SliderProgressBar.h"

#include "engine/data/Record.h"
#include "services/core/texts/NumberText.h"

namespace mapwright {

void SliderProgressBar::Fields(RecordFields& field) {
    ProgressBar::Fields(field);
    field("inProgressBar", inProgressBar);
    field("readyProgressBar", readyProgressBar);
}

void SliderProgressBar::SetProgress(Amount current, Amount target) {
    const bool isReady = current >= target;
    value = isReady ? 1 : static_cast<float>(current) / static_cast<float>(target);
    filling.fill = isReady ? readyProgressBar : inProgressBar;
    ProgressLabel().Set(fmt::format("{}/{}", ToKFormat(current), ToKFormat(target)));
}

Text& SliderProgressBar::ProgressLabel() const { return node.Find<Text>("Progress"); }

}  // namespace mapwright
