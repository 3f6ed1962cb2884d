#include "features/enemies/ui/RaidView.h"

#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr Color danger = Color::FromHex(0xF2644F);
constexpr Vec3 ground{0, openRise, 0}, chest{0, openRise + 0.38f, 0}, overhead{0, 1.2f, 0};
constexpr Vec3 wall{0, openRise + 0.9f, -0.36f};  // where spears strike, from the middle of the building's hex
constexpr float musketLength = 0.48f;

}  // namespace

RaidView::RaidView(const Services& services)
    : services_(services),
      enemy_(services.settings.enemyTemplate, EnemyPoseOf, services.pictures),
      defender_(services.settings.defenderView, DefenderPoseOf, services.pictures),
      bullet_(services.pictures.Load(services.settings.bulletTemplate, "RaidView")),
      ring_(services.pictures.Load("Assets/Pictures/Effects/ring.svg", "RaidView")) {
    auto play = [this](std::string_view effect, Vec3 place) {
        services_.effects.Play(effect, place, services_.buildings.now);
    };
    auto& settings = services.settings;
    listeners_.Add(services.feature.VillageVanishes.Connect([play, &settings](const Building& village) {
        play(settings.openVfx, hexLayout.HexToPixel3(village.hex) + ground);
    }));
    listeners_.Add(services.defenders.Shot.Connect([play, &settings](const Figure& defender) {
        play(settings.fireVFX, defender.Position() + defender.Forward() * musketLength + chest);
    }));
    listeners_.Add(services.raids.SpearLanded.Connect(
        [play, &settings](const Spear& spear) { play(settings.spearHitVfx, spear.to + wall); }));
}

void RaidView::ChangeSprite(const Building& building, WorldSprite& sprite) {
    if (building.Type() != BuildingTypes::Village) return;
    const float scale = services_.feature.ScaleOf(building);
    sprite.size = sprite.size * scale;
    if (scale == 0) sprite.picture = {};
}

void RaidView::AddTo(const MapFrame& frame) {
    for (auto& gang : services_.raids.Gangs()) {
        if (!gang->IsDefeated()) AddTarget(frame, gang->targetBuilding);
        for (auto& enemy : gang->members) {
            AddFigure(frame, enemy_, enemy);
            AddHealth(frame, enemy);
        }
    }
    for (auto& gang : services_.defenders.Gangs())
        for (auto& defender : gang.members) AddFigure(frame, defender_, defender);
    for (auto& spear : services_.raids.Spears()) AddSpear(frame, spear);
    for (auto& bullet : services_.defenders.Bullets()) AddBullet(frame, bullet);
}

void RaidView::AddTarget(const MapFrame& frame, const Building& target) const {
    const auto beat = static_cast<float>(1 + 0.06 * std::sin(frame.now * 6));
    // Draw a red ring between two white rims, in the style of refused lines.
    for (auto [part, tint] : {std::pair(1.06f, Color{}), {0.94f, Color{}}, {1.f, danger}})
        frame.batch.Add(MapDepth::Marks, WorldSprite{.picture = ring_,
                                                     .place = hexLayout.HexToPixel3(target.hex) + ground,
                                                     .size = Vec2{2.f, 1.56f} * beat * part,
                                                     .pivot = {0.5f, 0.5f},
                                                     .tint = tint});
}

void RaidView::AddFigure(const MapFrame& frame, const FigureLook& look, const Figure& figure) {
    const Vec3 place = figure.Position() + ground;
    if (figure.scale.Value() > 0 && frame.Shows(place))
        frame.batch.AddDrawing(MapDepth::Things, place, frame.DrawingScale(),
                               [&look, &figure](Painter& painter) { look.Draw(painter, figure); });
}

void RaidView::AddHealth(const MapFrame& frame, const MapEnemy& enemy) const {
    const int fullHp = services_.info.Info().enemyHp;
    if (enemy.hp >= fullHp || enemy.GetState() == Figure::State::Dead) return;
    const float part = static_cast<float>(std::max(enemy.hp, 0)) / static_cast<float>(std::max(fullHp, 1));
    frame.batch.AddDrawing(MapDepth::Goods, enemy.Position() + overhead, frame.DrawingScale(),
                           [part](Painter& painter) {
                               painter.DrawShape({-21, -6, 42, 12}, {.radius = 6});
                               if (part > 0) painter.DrawShape({-18, -3, 36 * part, 6}, {.fill = danger, .radius = 3});
                           });
}

// The spear flies in a flat arc, tip first.
void RaidView::AddSpear(const MapFrame& frame, const Spear& spear) const {
    constexpr float arc = 2.4f, ahead = 0.01f;
    auto placeAt = [&](float part) {
        return Lerp(spear.from + overhead * 0.5f, spear.to + wall, part) + Vec3{0, arc * part * (1 - part), 0};
    };
    const Vec3 place = placeAt(spear.Progress());
    const Vec2 way =
        frame.camera.WorldToScreen(placeAt(spear.Progress() + ahead)).point - frame.camera.WorldToScreen(place).point;
    frame.batch.AddDrawing(MapDepth::Goods, place, frame.DrawingScale(), [this, way](Painter& painter) {
        enemy_.DrawWeapon(painter, {}, std::atan2(way.y, way.x) / degree);
    });
}

// The bullet is visible once it has left the musket.
void RaidView::AddBullet(const MapFrame& frame, const Bullet& bullet) const {
    const Vec3 place = Lerp(bullet.from, bullet.to, bullet.Progress());
    if ((place - bullet.from).Length() < musketLength) return;
    frame.batch.Add(
        MapDepth::Goods,
        WorldSprite{.picture = bullet_, .place = place + chest, .size = {0.14f, 0.14f}, .pivot = {0.5f, 0.5f}});
}

}  // namespace mapwright
