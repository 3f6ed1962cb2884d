#include "app/SplashController.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/persistence/DatabaseService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/DeviceData.h"
#include "shell/ui/WindowTable.h"

namespace mapwright {
namespace {

constexpr auto layout = "Splash";
constexpr float rocketWidth = 92, progressBarHeight = 52, rocketFlySpeed = 50;

Flow<> Hop(Node& logo) {
    auto& height = logo.place.position.y;
    co_await Sequence()
        .Then(Animate(logo, height, 60, 0.2f, {.ease = Ease::OutQuad}))
        .Then(Animate(logo, height, 0, 0.2f, {.ease = Ease::InQuad}));
}

}  // namespace

void InstallSplash(Container& scene) {
    BindWindow<SplashController>(scene, "SplashController",
                                 {.layout = layout, .lazy = true, .hidesHud = true, .bars = {}});
}

SplashController& SplashController::ManualShow(Container& services, Node& parent) {
    auto& view = parent.GetStage().layouts.Build(layout, parent);
    auto& splash = view.Add(services.Make<SplashController>(view));
    splash.OnShow();
    return splash;
}

void SplashController::OnShow() {
    auto& logo = node.Find("Logo");
    StartOnClick(shown, {&logo.Get<Button>()}, [&logo] { return Hop(logo); });
    shown.Add(node.Find<Button>("Support").Clicked.Connect([this] {
        common_.OpenSupportPage();
        analytics_.TrackEvent(Constants::Analytics::BD, database_.GetState());
    }));
    FlyRocket(rocketFlySpeed, Ease::OutQuad);
}

Tween SplashController::ForceComplete() { return FlyRocket(10 * rocketFlySpeed, Ease::OutCirc); }

Tween SplashController::FlyRocket(float speed, Ease ease) {
    auto& loading = node.Find("ProgressBarLoading");
    const Vec2 end{node.Find("ProgressBar").Size().x - rocketWidth, progressBarHeight};
    flight_.Stop();
    const float seconds = (end - loading.StagePoint()).Length() / speed;
    return flight_ = Animate(loading, loading.place.size, end, seconds, {.ease = ease});
}

}  // namespace mapwright
