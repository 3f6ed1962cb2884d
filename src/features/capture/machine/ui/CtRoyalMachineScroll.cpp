#include "features/capture/machine/ui/CtRoyalMachineScroll.h"

#include <numbers>

#include "engine/draw/Painter.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "features/capture/machine/ui/CtRollMachineItem.h"

namespace mapwright {
namespace {

constexpr float degreesPerSymbol = 33, symbolSize = 156;
constexpr float fastest = 30;  // symbols per second

}  // namespace

void CtRoyalMachineScroll::OnActivated() {
    for (auto& [type, name] : NamesOf(RoyalMachineRollCombinationType{}))
        pictures_[type] = node.GetStage().pictures.Load(PictureOf(type), node.Path());
}

Flow<> CtRoyalMachineScroll::Roll(int count, RoyalMachineRollCombinationType type) {
    const auto way = static_cast<float>(count);
    auto run = [this](float distance) { RunTo(distance); };
    reel_.Start();
    distance_ = 0;
    co_await Animate(*this, run, 0, way, MAIN_ROLL_TIME, {.ease = Ease::InQuad});
    reel_.StopOn(type);
    co_await Animate(*this, run, way, way + RoyalMachineReel::wayToStop, FINISH_ROLL_TIME, {.ease = Ease::OutBack});
    speed_ = 0;
}

void CtRoyalMachineScroll::RunTo(float distance) {
    speed_ = std::abs(distance - std::exchange(distance_, distance)) / Loop::stepSeconds;
    reel_.RunTo(distance);
}

// Fast symbols are blurred in the direction of their movement.
void CtRoyalMachineScroll::Draw(Painter& painter) {
    constexpr float radians = degreesPerSymbol * std::numbers::pi_v<float> / 180, radius = ITEM_HEIGHT / radians;
    const float blur = std::min(speed_ / fastest, 1.f);
    painter.PushClip(node.LocalRect());
    for (int place = -1; place <= RoyalMachineReel::line + 2; ++place) {
        const float angle = (static_cast<float>(RoyalMachineReel::line - place) - reel_.Offset()) * radians;
        const auto& picture = pictures_[reel_.At(place)];
        const auto own = picture.Size();
        const float scale = symbolSize / std::max(own.x, own.y);
        const Vec2 middle = node.LocalRect().Center() + Vec2{0, radius * std::sin(angle)};
        const Vec2 size{own.x * scale, own.y * scale * std::cos(angle) * (1 + 0.5f * blur)};
        painter.DrawSprite(picture, {.place = middle, .size = size, .tint = Color{1, 1, 1, 1 - 0.45f * blur}});
    }
    painter.PopClip();
}

}  // namespace mapwright
