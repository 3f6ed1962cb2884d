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
    auto findHole = [target = Handle(target)]() -> std::optional<DarkCover::Hole> {
        if (!target) return std::nullopt;
        auto* shape = target->TryGet<Shape>();
        return DarkCover::Hole{target->StageBounds(), shape ? shape->style.radius : plainRadius};
    };
    return Begin(findHole, settings);
}

Scope GuideCanvas::SetBlackoutActive(std::function<Vec2()> center, float radius, BlackoutSettings settings) {
    auto findHole = [center = std::move(center), radius] {
        const auto [x, y] = center();
        return DarkCover::Hole{{x - radius, y - radius, 2 * radius, 2 * radius}, radius};
    };
    return Begin(findHole, settings);
}

Scope GuideCanvas::Begin(FindHole findHole, BlackoutSettings settings) {
    present_ = Scope();
    Scope blackout;
    blackout.EndWith(present_);
    blackout.EndWith(cover_.node.LifeScope());
    blackout.Start(Follow(std::move(findHole), settings));
    return blackout;
}

Flow<> GuideCanvas::Follow(FindHole findHole, BlackoutSettings settings) {
    co_await fade_.Ended();
    const LambdaDisposable lift([&] { CancelBlackout(settings); });

    auto& node = cover_.node;
    cover_.softness = settings.maskWidth * pointsPerMaskWidth;
    node.catchesTouches = settings.blocksTouches;
    node.alpha = settings.withAnimation ? 0 : 1;
    node.SetActive(true);
    if (settings.withAnimation) fade_ = Animate(node, node.alpha, 1, fadeSeconds);
    while (auto hole = findHole()) {
        const auto [x, y] = node.LocalPoint({hole->rect.x, hole->rect.y});
        cover_.hole = {{x, y, hole->rect.width, hole->rect.height}, hole->radius};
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
