#include "shell/ui/RoundedProgressBar.h"

#include "engine/data/Record.h"
#include "engine/widgets/Visuals.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/core/texts/NumberText.h"

namespace mapwright {

void RoundedProgressBar::Fields(RecordFields& field) {
    ProgressBar::Fields(field);
    field("clampValue", clampValue);
    field("fillDirection", fillDirection);
}

void RoundedProgressBar::SetFillAmount(float amount, Fill how) {
    UpdateFill(std::min(std::max(amount, clampValue.x), clampValue.y), how);
}

void RoundedProgressBar::SetProgress(Amount current, Amount target, ProgressText text, Fill how) {
    UpdateFill(target == 0 ? 0 : static_cast<float>(current) / static_cast<float>(target), how);
    if (text == ProgressText::Numbers) SetText(fmt::format("{}/{}", ToKFormat(current), ToKFormat(target)));
    if (auto* label = node.FindBelow<Text>(); label && text == ProgressText::Max)
        label->SetKey(Constants::Localization::Global::MAX_KEY);
}

void RoundedProgressBar::SetText(std::string_view text) {
    auto* label = node.FindBelow<Text>();
    if (!label) return;
    label->SetKey({});
    label->Set(text);
}

void RoundedProgressBar::UpdateFill(float amount, Fill how) {
    amount = std::clamp(amount, 0.f, 1.f);
    if (how == Fill::Animated && fillAmount_ == amount) return;
    fillAmount_ = amount;
    fillSequence_.Stop();
    if (how == Fill::AtOnce)
        value = amount;
    else
        fillSequence_ = Animate(node, value, amount, 0.3f);
}

}  // namespace mapwright
