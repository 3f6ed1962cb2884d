#include "shell/ui/UiExtensions.h"

#include "engine/device/Input.h"
#include "engine/flow/Loop.h"
#include "engine/widgets/ScrollView.h"

namespace mapwright {

Flow<> AwaitScreenTap(Input& input) { co_await input.FingerDown.Next(); }

Flow<> AwaitScreenDownAndUp(Input& input) {
    co_await input.FingerDown.Next();
    co_await input.FingerUp.Next();
}

Flow<> PlayAppearAnimation(std::vector<Button*> backButtons) {
    for (auto* button : backButtons) {
        button->node.place.scale = {};
        button->node.interactable = false;
    }
    co_await Seconds(1);
    for (auto* button : backButtons)
        Animate(button->node, button->node.place.scale, {1, 1}, 0.3f, {.ease = Ease::OutCubic});
    co_await Seconds(1);
    for (auto* button : backButtons) button->node.interactable = true;
}

Tween CreateBounceAnimation(Node& node, float maxBounceValue) {
    auto& scale = node.place.scale;
    return Animate(node, scale, {maxBounceValue, maxBounceValue}, 0.4f,
                   {.ease = Ease::OutCubic, .cycles = TweenSettings::endless, .repeat = Repeat::BackAndForth})
        .OnComplete([&node, &scale] { Animate(node, scale, {1, 1}, 0.4f, {.ease = Ease::Linear}); });
}

Flow<> ScrollToRow(ScrollView& list, Handle<Node> row, Node& mark, float averageSpeed) {
    if (row)
        co_await list.ScrollToSpeedBased(row, mark, averageSpeed);
    else
        co_await list.ScrollTo(1, 0.5f);
}

}  // namespace mapwright
