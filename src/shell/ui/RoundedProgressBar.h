#pragma once
#include "engine/flow/Tween.h"
#include "engine/widgets/Bars.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

enum class Fill { AtOnce, Animated };
enum class ProgressText { Keep, Numbers, Max };

// A bar that also shows its progress in the first text below it. The layout is `Styles/Progress`.
//
//     view.Find<RoundedProgressBar>("Cards").SetProgress(cards, needed);  // glides there and says "12.5K/50K"
class RoundedProgressBar : public ProgressBar {
public:
    using ProgressBar::ProgressBar;
    void Fields(RecordFields& field);

    Vec2 clampValue{0, 1};  // the range to which `SetFillAmount` is limited
    FillDirection fillDirection = FillDirection::Right;

    void SetFillAmount(float amount, Fill how);
    // With a target of 0, nothing is filled.
    void SetProgress(Amount current, Amount target, ProgressText text = ProgressText::Numbers,
                     Fill how = Fill::Animated);
    void SetText(std::string_view text);

    void OnActivated() override { SetFillAmount(fillAmount_.value_or(value), Fill::AtOnce); }
    void Draw(Painter& painter) override { DrawFilled(painter, fillDirection); }

private:
    void UpdateFill(float amount, Fill how);

    std::optional<float> fillAmount_;  // the value that the bar has or moves to
    Tween fillSequence_;
};

}  // namespace mapwright
