#include "world/map/MapRules.h"

#include "services/core/ids/AnalyticsNames.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SaveIds.h"
#include "services/persistence/PlayStateRecord.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

template <class Record, const std::string_view& id>
std::unique_ptr<IPlayStateRecord> OpenPlayState(SaveService& saves) {
    return std::make_unique<PlayStateRecord<Record>>(saves, id);
}

}  // namespace

bool MapRules::IsOwnedByPlayer(const HexTile& tile) const {
    return tile.open && (owners == HexOwners::PlayerOnly || tile.owner == CtConstants::Global::PLAYER_ID);
}

bool MapRules::IsForSale(const HexTile& tile) const { return tile.allowOpen && !IsOwnedByPlayer(tile); }

const MapRules& MainMapRules() {
    static const MapRules rules{
        .levelPath = Constants::Path::MainLevelRelativePath,
        .openPlayState = OpenPlayState<PlayStateData, Constants::Database::PLAY_STATE_DATA>,
        .buildingRecord = Constants::Database::LEVEL_BUILDING_DATA,
        .buildings = BuildingSettingProvider::ForMainMap,
        .resources = ResourceSettingsProvider::ForMainMap,
        .coin = Constants::UserResource::COIN,
        .star = Constants::UserResource::STAR,
        .hexPayment = Constants::Analytics::Withdraw::BUY_TILE,
        .upgradesInTensAbove = 1000,
        .arePopupsHeard = true,
        .isIsland = true,
        .hexesWithoutAds = 16,
    };
    return rules;
}

const MapRules& EventMapRules() {
    static const MapRules rules{
        .levelPath = Constants::Path::CaptureTerritoriesRelativePath,
        .openPlayState = OpenPlayState<CtPlayStateData, Constants::Database::CT_EVENT_MAP>,
        .buildingRecord = Constants::Database::CT_LEVEL_BUILDING_DATA,
        .buildings = BuildingSettingProvider::ForCaptureTerritories,
        .resources = ResourceSettingsProvider::ForCaptureTerritories,
        .coin = CtConstants::Resource::COIN,
        .star = CtConstants::Resource::STAR,
        .hexPayment = CtConstants::AnalyticsPlacements::HEX_OPENED,
        .owners = HexOwners::PlayerAndRivals,
        .colors = HexColors::OfOwner,
        .sectors = SectorSale::None,
        .upgradesInTensAbove = 0,
        .isUpgradeIncrementLast = true,
        .areCoinsTakenBeforeHexes = true,
        .isHexPricedAtTouch = true,
        .progress = ProgressFiguresOf::Event,
    };
    return rules;
}

}  // namespace mapwright
