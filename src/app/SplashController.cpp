#include "app/SplashController.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/persistence/DatabaseService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/DeviceData.h"

namespace mapwright {
namespace {

constexpr float rocketWidth = 92, progressBarHeight = 52, rocketFlySpeed = 50;

Flow<> Hop(Node& logo) {
    auto& height = logo.place.position.y;
    co_await Sequence()
        .Then(Animate(logo, height, 60, 0.2f, {.ease = Ease::OutQuad}))
        .Then(Animate(logo, height, 0, 0.2f, {.ease = Ease::InQuad}));
}

}  // namespace

SplashController::SplashController(Node& parent, const DatabaseService& database, const Common& common,
                                   AnalyticsManager& analytics)
    : view_(parent.GetStage().layouts.Build("Splash", parent)) {
    auto& logo = view_.Find("Logo");
    StartOnClick(shown_, {&logo.Get<Button>()}, [&logo] { return Hop(logo); });
    shown_.Add(view_.Find<Button>("Support").Clicked.Connect([&] {
        common.OpenSupportPage();
        analytics.TrackEvent(Constants::Analytics::BD, database.GetState());
    }));
    FlyRocket(rocketFlySpeed, Ease::OutQuad);
}

Tween SplashController::ForceComplete() { return FlyRocket(10 * rocketFlySpeed, Ease::OutCirc); }

Tween SplashController::FlyRocket(float speed, Ease ease) {
    auto& loading = view_.Find("ProgressBarLoading");
    const Vec2 end{view_.Find("ProgressBar").Size().x - rocketWidth, progressBarHeight};
    flight_.Stop();
    const float seconds = (end - loading.StagePoint()).Length() / speed;
    return flight_ = Animate(loading, loading.place.size, end, seconds, {.ease = ease});
}

}  // namespace mapwright
