#include "world/map/MapRules.h"

#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SaveIds.h"
#include "world/map/Map.h"

namespace mapwright {

bool MapRules::IsMine(const HexTile& tile) const {
    return tile.open && (owners == HexOwners::PlayerOnly || tile.owner == CtConstants::Global::PLAYER_ID);
}

const MapRules& MainMapRules() {
    static const MapRules rules{
        .levelPath = Constants::Path::MainLevelRelativePath,
        .playStateRecord = Constants::Database::PLAY_STATE_DATA,
        .buildingRecord = Constants::Database::LEVEL_BUILDING_DATA,
        .coin = Constants::UserResource::COIN,
        .star = Constants::UserResource::STAR,
        .upgradesInTensAbove = 1000,
    };
    return rules;
}

const MapRules& EventMapRules() {
    static const MapRules rules{
        .levelPath = Constants::Path::CaptureTerritoriesRelativePath,
        .playStateRecord = Constants::Database::CT_EVENT_MAP,
        .buildingRecord = Constants::Database::CT_LEVEL_BUILDING_DATA,
        .coin = CtConstants::Resource::COIN,
        .star = CtConstants::Resource::STAR,
        .owners = HexOwners::PlayerAndRivals,
        .sectors = SectorSale::None,
        .upgradesInTensAbove = 0,
    };
    return rules;
}

}  // namespace mapwright
