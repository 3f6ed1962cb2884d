#include "content/workshop/LevelDescription.h"

#include <algorithm>
#include <ranges>

#include "content/workshop/FirstView.h"
#include "content/workshop/SeaLanes.h"
#include "content/workshop/Villages.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/Building.h"

namespace mapwright {
namespace {

// Pays three times the price of what it asks for.
MapData::QuestData QuestAt(const Settlement::Site& quest, int sectors, const ResourceSettingsProvider& resources) {
    auto* resource = resources.TryGetResourceType(quest.goods);
    Amount amount = 10 * quest.sector;
    MapData::QuestData data;
    data.q = quest.hex.q, data.r = quest.hex.r;
    data.tasks.push_back({{quest.goods, amount}});
    data.awards.push_back({{Constants::UserResource::COIN, resource->citySellAmount * amount * 3}});
    // The game adds crystals to either award.
    if (quest.sector == sectors)
        data.awards.push_back({{Constants::UserResource::Hub::SUMMONING_CRYSTAL, 1}});
    else
        data.awards.push_back({{Constants::UserResource::Hub::HAMMER, 5}});
    if (quest.sector > 1) {
        data.lockBySector = quest.sector;
        data.openHexesCountAfterUnlockSector = 5;
        data.repeatOpenHexesCount = 12;
    }
    return data;
}

// The sign of a locked sector lies among free hexes of that sector, hides no building that is open while the sector is
// for sale, and covers as few others as possible.
Hex PlaceForSign(const MapData& map, int sector) {
    auto room = [&](const MapData::TileData& tile) {
        constexpr int ownHex = 3, openBuilding = 7;
        int free = 0;
        for (Hex near : tile.At().Neighbours()) {
            const auto* land = FindAt(map.tiles, near);
            const bool isBuiltOn = FindAt(map.buildings, near);
            if (!land) continue;
            if (land->sector == sector && !isBuiltOn) ++free;
            if (land->sector < sector && isBuiltOn) free -= openBuilding;
        }
        return free + (FindAt(map.buildings, tile.At()) ? 0 : ownHex);
    };
    auto own = map.tiles | std::views::filter([=](auto& tile) { return tile.sector == sector; });
    return std::ranges::max(own, {}, room).At();
}

// The hexes from the city to the first mine are open from the start.
std::vector<Hex> StartOf(const LaidOutLevel& level) { return FractionalHex::HexLinedraw(level.city, level.firstMine); }

void AddBuilding(MapData& map, const BuildingsSettings::BuildingData& kind, Hex hex) {
    auto& building = map.buildings.emplace_back();
    building.q = hex.q, building.r = hex.r;
    building.resourceType = kind.guid.Text();
}

void AddMountains(MapData& map, Hex hex) {
    auto& mountains = map.mountainsData.emplace_back();
    mountains.q = hex.q, mountains.r = hex.r;
    const int number = static_cast<int>(map.mountainsData.size());
    mountains.numberMountains = number % 3;
    mountains.size = number % 2 ? 1 : 1.125f;
    mountains.rotation = static_cast<float>(number * 140 % 360);
}

void AddTiles(MapData& map, const LaidOutLevel& level) {
    const auto start = StartOf(level);
    for (Hex hex : level.settlement.ground.All()) {
        auto& tile = map.tiles.emplace_back();
        tile.q = hex.q, tile.r = hex.r;
        tile.sector = level.settlement.ground.SectorOf(hex);
        tile.open = std::ranges::count(start, hex) > 0;
    }
}

LevelGoalInfo GoalsOf(const std::vector<PriceAward>& rocketTasks) {
    LevelGoalInfo goals;
    for (int id = 0; auto& [goods, amount] : rocketTasks)
        goals.goalInfos.push_back({.id = ++id,
                                   .type = "SendNResourcesToRocket",
                                   .targetValueN = amount * id,
                                   .resourceType = std::string(IdToGuidConverter::GetId(goods))});
    return goals;
}

LevelData SettingsOf(const LaidOutLevel& level) {
    LevelData settings{.name = level.plan.name, .moneyOnStart = 60, .mapCoinAwardK = 0.2f};
    settings.mapData.push_back({level.plan.nameKey});
    for (auto& wishes : level.plan.sectors) settings.sectors.sectors.push_back({.colorPresetName = wishes.palette});
    return settings;
}

// The city and the first mine should be in sight at the start.
void AimCamera(LevelData& settings, const LaidOutLevel& level, const MapData& map) {
    const auto start = StartOf(level);
    Map land;
    land.Load(map.Tiles());
    const FirstView view(land, settings.sectors, {level.city, level.firstMine});
    const Hex look = view.Improve(start.at((start.size() - 1) / 2));
    settings.cameraQ = look.q, settings.cameraR = look.r;
}

}  // namespace

void PlaceSigns(SectorsSettings& sectors, const MapData& map) {
    for (int number = 1; auto& sector : sectors.sectors) {
        const Hex sign = PlaceForSign(map, number++);
        sector.centerHexes = {{static_cast<float>(sign.q), static_cast<float>(sign.r)}};
    }
}

LevelDraft Describe(const LaidOutLevel& level, const BuildingSettingProvider& kinds,
                    const ResourceSettingsProvider& resources) {
    LevelDraft draft{.goals = GoalsOf(level.rocketTasks), .settings = SettingsOf(level)};
    AddTiles(draft.map, level);
    const int sectors = static_cast<int>(level.plan.sectors.size());
    for (auto& site : level.settlement.Sites()) {
        const auto type = site.kind->buildingTypes;
        AddBuilding(draft.map, *site.kind, site.hex);
        if (type == BuildingTypes::Quest) draft.map.questsData.push_back(QuestAt(site, sectors, resources));
        if (type == BuildingTypes::Mountains) AddMountains(draft.map, site.hex);
    }
    for (auto& crossing : level.settlement.Crossings()) {
        for (Hex hex : crossing.track)
            if (level.settlement.IsTrack(hex)) AddBuilding(draft.map, *kinds.GetByType(BuildingTypes::Railroad), hex);
        crossing.Describe(draft.map);
    }
    LeadBoats(draft.map);
    PlaceVillages(draft.map, level.plan, kinds);
    PlaceSigns(draft.settings.sectors, draft.map);
    AimCamera(draft.settings, level, draft.map);
    return draft;
}

}  // namespace mapwright
