#include "app/FirstEnterScene.h"

#include "engine/Buttons.h"
#include "engine/Layouts.h"
#include "engine/Loop.h"
#include "engine/Stage.h"

namespace mapwright {
namespace {

Flow<> Hop(Node& logo) {
    for (int step = 0; step <= 24; ++step) {
        const float part = static_cast<float>(step) / 24;
        logo.place.position.y = 60 * std::sin(part * 3.1416f);
        co_await NextFrame();
    }
}

Flow<> FillBar(Node& bar, Node& loading) {
    const float end = bar.Size().x;
    for (; loading.Size().x < end; co_await NextFrame()) loading.SetWidth(std::min(end, loading.Size().x + 4));
}

}  // namespace

SceneScript FirstEnterScene() {
    return {
        .prepare = [](Scene& scene) -> Flow<> {
            scene.root.GetStage().layouts.Build("Splash", scene.root);
            co_return;
        },
        .begin =
            [](Scene& scene) {
                auto& logo = scene.root.Find("Logo");
                StartOnClick(scene.GetScope(), {&logo.Get<Button>()}, [&logo] { return Hop(logo); });
                scene.GetScope().Start(FillBar(scene.root.Find("ProgressBar"), scene.root.Find("ProgressBarLoading")));
            }};
}

}  // namespace mapwright
