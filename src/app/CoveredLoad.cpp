#include "app/CoveredLoad.h"

#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"

namespace mapwright {
namespace {

class LoadingBar {
public:
    explicit LoadingBar(Node& bar) : bar_(bar), loading_(bar.Find("ProgressBarLoading")) {}

    Tween FillTo(float part, float seconds) {
        auto show = [this](float filled) {
            filled_ = filled;
            const float height = bar_.Size().y;
            loading_.SetWidth(height + filled * (bar_.Size().x - height));
        };
        return Animate(bar_, show, filled_, part, seconds);
    }

private:
    Node& bar_;
    Node& loading_;
    float filled_ = 0;
};

Flow<> Hop(Node& logo) {
    auto& height = logo.place.position.y;
    co_await Sequence()
        .Then(Animate(logo, height, 60, 0.2f, {.ease = Ease::OutQuad}))
        .Then(Animate(logo, height, 0, 0.2f, {.ease = Ease::InQuad}));
}

}  // namespace

Flow<> CoverLoad(Scene& cover, std::shared_ptr<SceneLoad> load) {
    auto& screen = cover.root.GetStage().layouts.Build("Splash", cover.root);
    auto& logo = screen.Find("Logo");
    StartOnClick(cover.GetScope(), {&logo.Get<Button>()}, [&logo] { return Hop(logo); });

    LoadingBar bar(screen.Find("ProgressBar"));
    auto filling = bar.FillTo(0.9f, 5);
    while (!load->IsReady()) co_await NextFrame();
    filling.Stop();
    co_await bar.FillTo(1, 0.4f);

    co_await cover.container.Get<SceneManagerService>().Begin(load);
    co_await Animate(screen, screen.alpha, 0, 0.25f);
    co_await cover.container.Get<Scenes>().Unload(cover.name);
}

}  // namespace mapwright
