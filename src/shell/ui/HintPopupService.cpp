#include "shell/ui/HintPopupService.h"

#include "engine/device/Input.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "world/economy/Refusal.h"

namespace mapwright {

void HintPopupService::Show(std::string_view descriptionKey, const Node& at, HintTone tone, float secondsToRead) {
    const auto rect = at.LocalRect();
    Show(descriptionKey, at.StagePoint({rect.Center().x, rect.y + rect.height}), tone, secondsToRead);
}

void HintPopupService::Show(std::string_view descriptionKey, Vec2 at, HintTone tone, float secondsToRead) {
    if (descriptionKey.empty() || descriptionKey == Refusal::NotMeant) return;
    auto& stage = interface_.root.GetStage();
    if (!popup_) popup_ = &stage.layouts.Build("HintPopup", interface_.guideCanvas, Birth::Inactive);
    auto& popup = *popup_;
    popup.Find<Text>("Text").SetKey(descriptionKey);
    popup.Find("RefusalSound").SetActive(tone == HintTone::Refusal);
    popup.SetActive(true);
    popup.SetStagePoint(at);
    KeepOnScreen(popup.Find("Bubble"));

    animation_.Stop();
    animation_ = Sequence()
                     .Then(Animate(popup, popup.alpha, 0, 1, 0.2f))
                     .Pause(secondsToRead)
                     .Then(Animate(popup, popup.alpha, 0, 1))
                     .OnComplete([&popup] { popup.SetActive(false); });
    nextTouch_ = stage.input.FingerDown.Connect([this] { animation_.Complete(); });
}

// Near a side of the screen the bubble moves inwards, and its tip only as far as it must to stay below the bubble.
void HintPopupService::KeepOnScreen(Node& bubble) {
    constexpr float margin = 24;
    bubble.place.position.x = 0;
    popup_->LayOut();
    const auto screen = bubble.GetStage().SafeArea();
    const auto bounds = bubble.StageBounds();
    const float left = screen.x + margin - bounds.x;
    const float right = screen.x + screen.width - margin - (bounds.x + bounds.width);
    const float aside = std::max(0.f, left) + std::min(0.f, right);
    const float reach = bounds.width / 2 - 60;
    bubble.place.position.x = aside;
    popup_->Find("Tip").place.position.x = std::clamp(0.f, aside - reach, aside + reach);
}

}  // namespace mapwright
