#include "features/enemies/VillageDefenderController.h"

#include <algorithm>

#include "world/economy/Buildings.h"

namespace mapwright {
namespace {

constexpr float growingSeconds = 0.1f, shrinkingSeconds = 0.5f;
constexpr float paradeGap = 0.2f, paradeScalingSeconds = 0.2f;

// Returns a spline that leads from a point to the next knot of `way`, and then along `way`.
Spline Join(Vec3 point, const Spline& way) {
    constexpr float samePlace = 1e-4f;
    auto isBehind = [&, here = way.Nearest(point)](Vec3 knot) { return way.Nearest(knot) < here - samePlace; };
    std::vector knots{point};
    knots.insert(knots.end(), std::ranges::find_if_not(way.Knots(), isBehind), way.Knots().end());
    return Spline(std::move(knots));
}

}  // namespace

void VillageDefenderController::SendDefendersForEnemies(const std::shared_ptr<MapEnemyGang>& enemies) {
    auto* gang = TryGetActiveDefenderGangFromOrigin(enemies->defenderPath.front());
    if (gang && (!gang->target->IsDefeated() || TryReuseActiveDefenderGang(*gang, enemies))) return;
    if (gang) gang->isOut = false;  // it can't get there, so it continues home
    CreateNewDefenderGang(enemies);
}

MapDefenderGang* VillageDefenderController::TryGetActiveDefenderGangFromOrigin(Hex city) {
    const auto found = std::ranges::find_if(gangs_, [&](auto& gang) { return gang.isOut && gang.cityHex == city; });
    return found == gangs_.end() ? nullptr : &*found;
}

void VillageDefenderController::CreateNewDefenderGang(const std::shared_ptr<MapEnemyGang>& enemies) {
    auto& path = enemies->defenderPath;
    auto& gang = gangs_.emplace_back(
        MapDefenderGang{.cityHex = path.front(), .target = enemies, .currentPath = path, .isOut = true});
    const int count = cities_.GetDefendersForCity(*buildings_.TryGetBuilding(gang.cityHex));
    for (int i = 0; i < count; ++i) {
        auto& defender = gang.members.emplace_back(settings_.defenderView);
        defender.scale.To(1, growingSeconds);
        defender.Walk(paths_.GenerateSplineForGangMember(path),
                      static_cast<float>(i) / settings_.defenderView.walkSpeed);
    }
}

bool VillageDefenderController::TryReuseActiveDefenderGang(MapDefenderGang& gang,
                                                           const std::shared_ptr<MapEnemyGang>& enemies) {
    auto passable = enemies->defenderPath;
    passable.insert(passable.end(), enemies->enemyPath.begin(), enemies->enemyPath.end());
    auto path = paths_.FindPathThrough(gang.currentPath.back(), enemies->defenderPath.back(), passable);
    if (path.empty()) return false;
    gang.currentPath = std::move(path);
    gang.target = enemies;
    gang.isGoingHome = false;
    for (auto& defender : gang.members)
        defender.Walk(Join(defender.Position(), paths_.GenerateSplineForGangMember(gang.currentPath)));
    return true;
}

float VillageDefenderController::SendBonusDefenderViews(std::span<const Hex> path, int count) {
    auto& parade = gangs_.emplace_back(MapDefenderGang{.cityHex = path.back(), .isGoingHome = true});
    for (int i = 0; i < count; ++i) {
        const float delay = static_cast<float>(i) * paradeGap;
        auto& defender = parade.members.emplace_back(settings_.defenderView);
        defender.scale.To(1, paradeScalingSeconds, delay);
        defender.Walk(PathSplineGenerator::GenerateSplineFromPath(path), delay);
    }
    return parade.members.empty() ? 0 : parade.members.back().Delay() + paradeScalingSeconds;
}

void VillageDefenderController::Tick() {
    for (auto& bullet : bullets_) {
        bullet.Advance();
        if (bullet.HasLanded()) --bullet.target->hp;
    }
    std::erase_if(bullets_, [](auto& bullet) { return bullet.HasLanded(); });
    for (auto& gang : gangs_) Advance(gang);
    std::erase_if(gangs_, [](auto& gang) { return gang.members.empty(); });
}

void VillageDefenderController::Advance(MapDefenderGang& gang) {
    for (auto& defender : gang.members) {
        const auto deed = defender.Advance();
        if (deed == Figure::Deed::Arrives) Arrive(gang, defender);
        if (deed == Figure::Deed::Releases && !gang.target->IsDefeated()) Shoot(gang, defender);
    }
    if (!gang.isGoingHome && gang.target->IsDefeated()) GoHome(gang);
    std::erase_if(gang.members, [](auto& defender) { return defender.scale.HasReached(0); });
}

void VillageDefenderController::Arrive(MapDefenderGang& gang, Figure& defender) const {
    if (gang.isGoingHome) {
        gang.isOut = false;
        defender.scale.To(0, gang.target ? shrinkingSeconds : paradeScalingSeconds);
    } else if (!gang.target->IsDefeated()) {
        defender.Attack(gang.target->FirstLiving().Position());
    }
}

// A shot at an enemy with no hp left fells it, and fires no bullet unless that was the last enemy.
void VillageDefenderController::Shoot(MapDefenderGang& gang, const Figure& defender) {
    auto& enemy = gang.target->FirstLiving();
    Shot.Raise(defender);
    if (enemy.hp < 1) {
        ++gang.target->fallen;
        enemy.Die();
        EnemyFell.Raise(enemy);
        if (TrySetNextEnemyTarget(gang)) return;
    }
    bullets_.push_back({{defender.Position(), enemy.Position(), settings_.bulletSpeed}, {gang.target, &enemy}});
}

bool VillageDefenderController::TrySetNextEnemyTarget(MapDefenderGang& gang) {
    if (gang.target->IsDefeated()) return false;
    for (auto& defender : gang.members) defender.Face(gang.target->FirstLiving().Position());
    return true;
}

void VillageDefenderController::GoHome(MapDefenderGang& gang) {
    gang.isGoingHome = true;
    for (auto& defender : gang.members) {
        auto knots = paths_.GenerateSplineForGangMember(gang.target->defenderPath).Knots();
        std::ranges::reverse(knots);
        knots.front() = defender.Position();
        defender.Walk(Spline(std::move(knots)));
    }
}

}  // namespace mapwright
