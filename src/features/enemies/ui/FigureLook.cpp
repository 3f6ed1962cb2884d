#include "features/enemies/ui/FigureLook.h"

#include <algorithm>

#include "features/enemies/MapEnemyGang.h"
#include "shell/view/MapAnimations.h"

namespace mapwright {
namespace {

using enum Figure::State;

constexpr Vec2 bodySize{48, 60}, footSize{16, 10}, weaponSize{64, 16}, grip{0.375f, 0.5f};
constexpr float hips = 5;
constexpr float stature = 0.86f;  // scales the whole figure, to suit the buildings
constexpr Color skin = Color::FromHex(0xFFD2A6);

// The steps match the distance walked.
FigurePose PoseOnFoot(const Figure& figure) {
    constexpr float radiansPerUnit = 10;
    if (figure.GetState() != Walking) return {};
    const float phase = figure.SecondsInState() * figure.Settings().walkSpeed * radiansPerUnit;
    return {.hop = 3.5f * std::abs(std::cos(phase)),
            .lean = -6 + 3 * std::sin(phase),
            .stride = 8 * std::sin(phase),
            .lift = 5 * std::cos(phase)};
}

// Returns the angle of the figure's line of sight on the screen, in degrees.
float AimOf(const Figure& figure) {
    constexpr float foreshortening = 0.78f;
    return std::atan2(figure.Forward().z * foreshortening, std::abs(figure.Forward().x)) / degree;
}

Vec2 MuzzleOf(const FigurePose& pose) { return pose.hand + Towards(pose.weaponTurn) * weaponSize.x * (1 - grip.x); }

// The enemy leans back slowly and throws fast. Then the spear is gone, and a new one grows when the throw is over.
FigurePose ThrowingPose(const Figure& enemy) {
    constexpr float swingSeconds = 0.12f, followSeconds = 0.4f, regrowSeconds = 0.3f;
    const float time = enemy.SecondsInAttack(), release = enemy.Settings().releaseSeconds;
    const float back = Eased(Ease::InOutSine, time, release - swingSeconds);
    const float swing = Eased(Ease::InQuad, time - release + swingSeconds, swingSeconds);
    const float settled = Eased(Ease::InOutSine, time - release, followSeconds);
    auto blend = [&](auto rest, auto drawn, auto thrown) {
        return Lerp(Lerp(Lerp(rest, drawn, back), thrown, swing), rest, settled);
    };
    return {.hop = blend(0.f, 0.f, 4.f),
            .lean = blend(0.f, 16.f, -20.f),
            .stride = blend(3.f, 7.f, -6.f),
            .hand = blend(Vec2{14, 18}, Vec2{-14, 34}, Vec2{20, 28}),
            .weaponTurn = blend(70.f, 5 + AimOf(enemy) / 2, 40 + AimOf(enemy) / 2),
            .weaponScale = time < release ? 1 : Eased(Ease::OutQuad, time - release - followSeconds, regrowSeconds)};
}

}  // namespace

FigurePose EnemyPoseOf(const Figure& enemy) {
    constexpr float fallSeconds = 0.6f, sinksAfter = 3, sinkingSeconds = 1.5f;
    static_assert(sinksAfter + sinkingSeconds <= MapEnemyGang::secondsOfTheDead);
    if (enemy.GetState() == Attacking) return ThrowingPose(enemy);
    auto pose = PoseOnFoot(enemy);
    pose.hand = {14 - pose.stride / 3, 18};
    pose.weaponTurn = 70 + pose.stride;
    if (enemy.GetState() == Dead) {
        pose.topple = 88 * Eased(Ease::OutBounce, enemy.SecondsInState(), fallSeconds);
        pose.sunk = Eased(Ease::Linear, enemy.SecondsInState() - sinksAfter, sinkingSeconds);
    }
    return pose;
}

FigurePose DefenderPoseOf(const Figure& defender) {
    constexpr float aimSeconds = 0.2f, recoilSeconds = 0.3f, flashSeconds = 0.1f;
    auto pose = PoseOnFoot(defender);
    pose.hand = {13 - pose.stride / 3, 18};
    pose.weaponTurn = 72 + pose.stride / 2;
    if (defender.GetState() != Attacking) return pose;
    const float aimed = Eased(Ease::OutQuad, defender.SecondsInState(), aimSeconds);
    const float sinceShot = defender.SecondsInAttack() - defender.Settings().releaseSeconds;
    const float recoil = sinceShot < 0 ? 0 : 1 - Eased(Ease::OutQuad, sinceShot, recoilSeconds);
    pose.stride = 5 * aimed;
    pose.lean = 10 * recoil;
    pose.hand = Lerp(pose.hand, Vec2{9 - 6 * recoil, 19}, aimed);
    pose.weaponTurn = Lerp(pose.weaponTurn, AimOf(defender), aimed);
    pose.flash = sinceShot < 0 ? 0 : 1 - Eased(Ease::InQuad, sinceShot, flashSeconds);
    return pose;
}

FigureLook::FigureLook(const FigureSettings& settings, PoseOf poseOf, Pictures& pictures)
    : poseOf_(poseOf),
      body_(pictures.Load(settings.body, "FigureLook")),
      foot_(pictures.Load(settings.foot, "FigureLook")),
      weapon_(pictures.Load(settings.weapon, "FigureLook")),
      disc_(pictures.Load("Assets/Pictures/Effects/disc.svg", "FigureLook")),
      flash_(pictures.Load("Assets/Pictures/Effects/star.svg", "FigureLook")) {}

void FigureLook::Draw(Painter& painter, const Figure& figure) const {
    const auto pose = poseOf_(figure);
    if (pose.sunk >= 1) return;
    const float scale = figure.scale.Value() * stature, left = 1 - pose.sunk;
    const bool isDead = figure.GetState() == Dead;
    const Color tint{1, 1, 1, std::min(2 * left, 1.f)};
    auto drawFoot = [&](float side) {
        const Vec2 place{side * (pose.stride - 5) + 2, std::max(side * pose.lift, 0.f) + 3};
        painter.DrawSprite(foot_, {.place = place, .size = footSize, .tint = tint});
    };
    auto drawAboveTheHips = [&] {
        painter.DrawSprite(body_, {.size = bodySize, .pivot = {0.5f, 0}, .tint = tint, .grey = isDead});
        if (isDead) return;
        DrawWeapon(painter, pose.hand, pose.weaponTurn, pose.weaponScale);
        painter.DrawSprite(disc_, {.place = pose.hand, .size = {10, 10}, .tint = skin});
        if (pose.flash > 0)
            painter.DrawSprite(
                flash_, {.place = MuzzleOf(pose), .size = Vec2{30, 30} * pose.flash, .tint = Color::FromHex(0xFFE07A)});
    };
    painter.DrawSprite(disc_, {.size = Vec2{38, 14} * scale * left, .tint = {0, 0, 0, 0.18f}});
    painter.Within(Transform::Scale({figure.Side() * scale, scale * left}) * Transform::Turn(pose.topple), [&] {
        drawFoot(-1);
        drawFoot(1);
        painter.Within(Transform::Move({0, hips + pose.hop}) * Transform::Turn(pose.lean), drawAboveTheHips);
    });
}

void FigureLook::DrawWeapon(Painter& painter, Vec2 place, float turn, float scale) const {
    if (scale > 0)
        painter.DrawSprite(weapon_, {.place = place, .size = weaponSize * scale, .pivot = grip, .turn = turn});
}

}  // namespace mapwright
