#include "shell/ui/GuideCanvas.h"

#include "engine/base/LambdaDisposable.h"
#include "engine/flow/Loop.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {
namespace {

constexpr float fadeSeconds = 0.3f, pointsPerMaskWidth = 20'000, plainRadius = 24;

}  // namespace

GuideCanvas::GuideCanvas(UiHierarchyProvider& interface) : cover_(interface.root.Find<DarkCover>("TutorialBlackout")) {}

Scope GuideCanvas::SetBlackoutActive(Node& target, BlackoutSettings settings) {
    present_ = Scope();
    Scope blackout;
    blackout.EndWith(present_);
    blackout.EndWith(cover_.node.LifeScope());
    blackout.Start(Follow(Handle(target), settings));
    return blackout;
}

Flow<> GuideCanvas::Follow(Handle<Node> target, BlackoutSettings settings) {
    co_await fade_.Ended();
    const LambdaDisposable lift([&] { CancelBlackout(settings); });

    auto& node = cover_.node;
    cover_.softness = settings.maskWidth * pointsPerMaskWidth;
    node.catchesTouches = settings.blocksTouches;
    node.alpha = settings.withAnimation ? 0 : 1;
    node.SetActive(true);
    if (settings.withAnimation) fade_ = Animate(node, node.alpha, 1, fadeSeconds);
    while (target) {
        const Rect bounds = target->StageBounds();
        const auto [x, y] = node.LocalPoint({bounds.x, bounds.y});
        const auto* shape = target->TryGet<Shape>();
        cover_.hole = {{x, y, bounds.width, bounds.height}, shape ? shape->style.radius : plainRadius};
        co_await StepWait(StepPhase::Free, 1);  // after the camera and the layout, so that the hole never lags
    }
}

void GuideCanvas::CancelBlackout(const BlackoutSettings& settings) {
    auto& node = cover_.node;
    fade_.Stop();
    node.catchesTouches = false;
    if (!settings.withAnimation) return node.SetActive(false);
    fade_ = Animate(node, node.alpha, 0, fadeSeconds).OnComplete([&node] { node.SetActive(false); });
}

}  // namespace mapwright
