#include "features/windows/RocketLiftOff.h"

#include <algorithm>

#include "world/economy/Buildings.h"
#include "world/economy/GoalBuilding.h"

namespace mapwright {
namespace {

constexpr float ignitionSeconds = 0.4f;

Vec3 RiseAfter(float seconds) {
    const float flown = std::max(seconds - ignitionSeconds, 0.f);
    return {0, 1.1f * flown * flown * (1 + flown), 0};
}

}  // namespace

RocketLiftOff::RocketLiftOff(GoalBuilding& rocket, const Buildings& buildings, Pictures& pictures)
    : rocket_(rocket),
      pad_(pictures.Load("Assets/Pictures/Rocket/pad.svg", "RocketLiftOff")),
      body_(pictures.Load("Assets/Pictures/Rocket/body.svg", "RocketLiftOff")),
      flame_(pictures.Load("Assets/Pictures/Rocket/flame.svg", "RocketLiftOff")),
      puff_(pictures.Load("Assets/Pictures/Rocket/smoke.svg", "RocketLiftOff")),
      launching_(rocket.Launched.Connect([this, &buildings] { launched_ = buildings.now; })) {}

void RocketLiftOff::ChangeSprite(const Building& building, WorldSprite& sprite) {
    if (!launched_ || &building != rocket_.Rocket()) return;
    standing_ = sprite;
    sprite.picture = pad_;
}

void RocketLiftOff::AddTo(const MapFrame& frame) {
    if (!launched_ || !standing_.picture) return;
    const auto seconds = static_cast<float>(frame.now - *launched_);
    AddSmoke(frame.batch, seconds);

    // The flame hangs from the nozzle, a little above the picture's foot.
    const float growth = 1 + 0.5f * std::min(seconds / 1.5f, 1.f);
    const Vec3 place = standing_.place + RiseAfter(seconds) + Vec3{0.025f * std::sin(seconds * 70), 0, 0};
    const Vec2 size = standing_.size * growth;
    const float fire = std::min(0.15f + seconds * seconds * 0.6f, 1.f) * (1 + 0.12f * std::sin(seconds * 55));
    frame.batch.Add(MapDepth::Goods + 1, WorldSprite{.picture = flame_,
                                                     .place = place + Vec3{0, 0.2f * size.y, 0},
                                                     .size = {0.36f * size.x, fire * size.y},
                                                     .pivot = {0.5f, 1}});
    frame.batch.Add(MapDepth::Goods + 2,
                    WorldSprite{.picture = body_, .place = place, .size = size, .pivot = standing_.pivot});
}

// At first, every other puff rolls over the ground; the rest stay in the air where the rocket left them.
void RocketLiftOff::AddSmoke(WorldBatch& batch, float seconds) const {
    constexpr float puffsPerSecond = 44, life = 1.7f, goldenAngle = 137.5f;
    for (int puff = 0; static_cast<float>(puff) < seconds * puffsPerSecond; ++puff) {
        const float birth = static_cast<float>(puff) / puffsPerSecond, age = (seconds - birth) / life;
        const bool isRolling = puff % 2 == 0 && birth < 1.3f;
        if (age >= 1) continue;
        const float spread = 1 - (1 - age) * (1 - age);
        const Vec2 way = Towards(static_cast<float>(puff) * goldenAngle) * spread * (isRolling ? 2.1f : 0.45f);
        const float size = (0.3f + 1.1f * spread) * std::min((1 - age) * 3, 1.f);
        const Vec3 source = standing_.place + (isRolling ? Vec3{} : RiseAfter(birth) * 0.9f);
        batch.Add(MapDepth::Goods,
                  WorldSprite{.picture = puff_,
                              .place = source + At(way, 0.2f),
                              .size = {size, size},
                              .pivot = {0.5f, 0.5f},
                              .tint = Lerp(Color::FromHex(0xFFC93C), Color{}, std::min(age * 7, 1.f))});
    }
}

}  // namespace mapwright
