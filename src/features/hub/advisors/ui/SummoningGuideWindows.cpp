#include "features/hub/advisors/ui/SummoningGuideWindows.h"

#include "engine/widgets/Buttons.h"

namespace mapwright {

Flow<> HubSummoningCrystalEarnGuideWindow::ShowAnimationAndCollectCrystal() {
    auto &crystal = node.Find("Crystal"), &effect = node.Find("Effect");
    effect.SetActive(false);
    co_await Sequence()
        .Then(Animate(crystal, crystal.place.scale, {0.3f, 0.3f}, {1, 1}, 0.5f))
        .At(0.25f, Sequence().Call([&effect] { effect.SetActive(true); }))
        .Pause(1);
    Close();
}

void HubSummoningCrystalGuideWindow::OnFocus() {
    focused.Add(node.Find<Button>("Continue").Clicked.Connect([this] { Close(); }));
    for (auto* name : closeButtons) {
        auto& button = node.Find(name);
        button.place.scale = {};
        Animate(button, button.place.scale, {1, 1}, 0.3f, {.ease = Ease::Linear, .delay = 1});
    }
}

}  // namespace mapwright
