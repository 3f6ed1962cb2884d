#include "debug/AutoPlayer.h"
#include "features/enemies/BuildingDestructionInfo.h"

namespace mapwright {

bool AutoPlayer::Repair() {
    auto& destruction = scene_.Get<BuildingDestructionInfo>();
    for (auto& building : buildings_.All()) {
        if (!building.isDamaged || destruction.TryRepairBuilding(building) != Refusal::None) continue;
        Note(fmt::format("repairs {} ({}, {})", building.data->title, building.hex.q, building.hex.r));
        return true;
    }
    return false;
}

}  // namespace mapwright
