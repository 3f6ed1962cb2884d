#include "features/enemies/Raids.h"

#include <algorithm>

#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr float growingSeconds = 0.2f;

bool IsGone(const MapEnemy& enemy) {
    return enemy.GetState() == Figure::State::Dead && enemy.SecondsInState() >= MapEnemyGang::secondsOfTheDead;
}

}  // namespace

Raids::Raids(Buildings& buildings, const MapEnemiesInfoProvider& info, BuildingDestructionInfo& destruction,
             VillageDefenderController& defenders, PathSplineGenerator& paths, const MapEnemySettings& settings)
    : buildings_(buildings),
      info_(info.Info()),
      destruction_(destruction),
      defenders_(defenders),
      paths_(paths),
      settings_(settings) {}

std::shared_ptr<const MapEnemyGang> Raids::SendEnemyGang(std::vector<Hex> enemyPath, std::vector<Hex> defenderPath,
                                                         int enemyCount) {
    auto& target = *buildings_.TryGetBuilding(enemyPath.back());
    auto gang = std::make_shared<MapEnemyGang>(MapEnemyGang{target, std::move(enemyPath), std::move(defenderPath)});
    for (int i = 0; i < enemyCount; ++i) {
        const float delay = static_cast<float>(i) / settings_.enemyTemplate.walkSpeed;
        auto& enemy = gang->members.emplace_back(MapEnemy{Figure(settings_.enemyTemplate), info_.enemyHp});
        enemy.scale.To(1, growingSeconds, delay);
        enemy.Walk(paths_.GenerateSplineForGangMember(gang->enemyPath), delay);
    }
    gangs_.push_back(gang);
    undefeated_.push_back(gang);
    Started.Raise(*gang);
    return gang;
}

void Raids::Tick() {
    for (auto& spear : spears_) {
        spear.Advance();
        if (spear.HasLanded()) Land(spear);
    }
    std::erase_if(spears_, [](auto& spear) { return spear.HasLanded(); });
    for (auto& gang : gangs_) Advance(gang);
    defenders_.Tick();

    for (auto& gang : undefeated_)
        if (gang->IsDefeated()) Ended.Raise(*gang);
    std::erase_if(undefeated_, [](auto& gang) { return gang->IsDefeated(); });
    std::erase_if(gangs_, [](auto& gang) { return std::ranges::all_of(gang->members, IsGone); });
}

void Raids::Advance(const std::shared_ptr<MapEnemyGang>& gang) {
    const Vec3 target = hexLayout.HexToPixel3(gang->targetBuilding.hex);
    for (auto& enemy : gang->members) {
        const auto deed = enemy.Advance();
        if (enemy.GetState() == Figure::State::Idle && mayAttack(*gang)) enemy.Attack(target);
        if (deed == Figure::Deed::Releases)
            spears_.push_back({{enemy.Position(), target, settings_.spearThrowDuration}, gang});
    }
}

void Raids::Land(const Spear& spear) {
    destruction_.TryDamageBuilding(spear.gang->targetBuilding, 1);
    if (!spear.gang->IsDefeated()) defenders_.SendDefendersForEnemies(spear.gang);
    SpearLanded.Raise(spear);
}

}  // namespace mapwright
