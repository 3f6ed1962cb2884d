#include "debug/AutoPlayer.h"
#include "features/enemies/BuildingDestructionInfo.h"

namespace mapwright {

bool AutoPlayer::Repair() {
    auto& destruction = scene_.Get<BuildingDestructionInfo>();
    for (auto& building : buildings_.All()) {
        if (!building.isDamaged || destruction.TryRepairBuilding(building) != Refusal::None) continue;
        Note(fmt::format("repairs {}", Describe(building)));
        return true;
    }
    return false;
}

}  // namespace mapwright
