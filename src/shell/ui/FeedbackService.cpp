#include "shell/ui/FeedbackService.h"

#include "engine/data/Record.h"
#include "engine/widgets/Buttons.h"

namespace mapwright {

void FeedbackItem::Fields(RecordFields& field) {
    field("audio", audioFeedbackKey);
    field("haptic", hapticFeedbackKey);
}

FeedbackService::FeedbackService(IAudioService& audio, Haptics& haptics, Navigator& navigator, Stage& stage)
    : audio_(audio), haptics_(haptics) {
    windowOpen_ = navigator.WindowOpen.Connect([this] {
        audio_.Play(Constants::Sound::UI::SUBMENU_OPEN);
        haptics_.Play(HapticPreset::Selection);
    });
    pressed_ = stage.Pressed.Connect([this](Node& node) { OnPress(node); });
}

// The pressed node may be a part of the button, or its `Reach`, the area below it.
void FeedbackService::OnPress(Node& pressed) {
    const auto* button = pressed.FindAbove<Button>();
    const Node& node = button ? button->node : pressed;
    if (auto* own = node.TryGet<FeedbackItem>()) {
        audio_.Play(own->audioFeedbackKey);
        haptics_.Play(own->hapticFeedbackKey);
    } else if (button && node.interactable) {
        audio_.Play(Constants::Sound::UI::CLICK_ACTION);
        haptics_.Play(HapticPreset::LightImpact);
    }
}

BuildingSoundService::BuildingSoundService(AudioService& audio, Navigator& navigator) {
    auto update = [&audio, &navigator] {
        constexpr float fadeSeconds = 0.5f;
        audio.SetBuildingsLevel(navigator.IsControllerActiveInHistory<IDisableBuildingSound>() ? 0 : 1, fadeSeconds);
    };
    windowOpen_ = navigator.WindowOpen.Connect(update);
    windowClose_ = navigator.WindowClose.Connect(update);
}

}  // namespace mapwright
