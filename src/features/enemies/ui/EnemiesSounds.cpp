#include "features/enemies/ui/EnemiesSounds.h"

#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {

EnemiesSounds::EnemiesSounds(Raids& raids, VillageDefenderController& defenders, BuildingDestructionInfo& destruction,
                             const Buildings& buildings, AudioService& audio)
    : buildings_(buildings), audio_(audio) {
    auto listen = [&](auto& event, auto handler) { listeners_.Add(event.Connect(handler)); };
    listen(raids.Started, [this] { audio_.Play("raid_horn"); });
    listen(raids.SpearLanded, [this](const Spear& spear) { audio_.PlayIfNear("raid_spear", spear.to); });
    listen(defenders.Shot, [this](const Figure& defender) { audio_.PlayIfNear("raid_shot", defender.Position()); });
    listen(defenders.EnemyFell, [this](const Figure& enemy) { audio_.PlayIfNear("raid_fall", enemy.Position()); });
    listen(destruction.Repaired, [this] { audio_.Play("building_repair"); });
}

void EnemiesSounds::Tick() {
    std::optional<Vec3> nearest;
    for (auto& building : buildings_.All()) {
        if (!building.isDamaged) continue;
        const Vec3 place = hexLayout.HexToPixel3(building.hex);
        if (audio_.DistanceTo(place) < (nearest ? audio_.DistanceTo(*nearest) : audio_.HearingRadius()))
            nearest = place;
    }
    fire_.Follow(audio_, "building_fire_loop", nearest);
}

}  // namespace mapwright
