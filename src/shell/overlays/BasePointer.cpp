#include "shell/overlays/BasePointer.h"

#include "engine/flow/Tween.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {

BasePointer::BasePointer(const PointerKind& kind, Node& parent)
    : kind(kind),
      view(parent.GetStage().layouts.Build("BasePointer", parent, Birth::Inactive)),
      pointerBg_(view.Find("Direction")),
      icon_(view.Find<Image>("Icon")) {
    view.name = kind.name;
    view.Find<Shape>("Face").style.fill = kind.color;
}

void BasePointer::UpdatePosition(Vec2 place, Vec2 point) {
    constexpr float slide = 0.25f;  // of the way in each step
    constexpr float farthestSlide = 250;
    auto& position = view.place.position;
    if (view.SwitchedOn() && (place - position).Length() < farthestSlide) {
        position = Lerp(position, place, slide);
    } else {
        position = place;
        view.SetActive(true);
        Animate(view, view.place.scale, Vec2{0.5f, 0.5f} * kind.size, Vec2{1, 1} * kind.size, 0.25f,
                {.ease = Ease::OutBack});
    }
    const Vec2 way = point - position;
    pointerBg_.place.rotation = std::atan2(way.y, way.x) / degree - 90;
    icon_.Set(target->icon);
}

}  // namespace mapwright
