// Checks the levels: check_levels. Fails when a hex can't be opened, when goods can't be made or delivered, when a goal
// asks for something that its island lacks or for no more sales than an earlier one, when names, colours or prices are
// missing, when a boat would sail over land, when a region costs less than one of its hexes, when an upgrade has lost
// its number, when icons cover the city or the first mine at the start, when two neighbours in the chain make the same
// goods, and when goods or buildings are never used. Prints on how many levels each is used, and on which first.
#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "Arguments.h"
#include "app/LevelWithoutWindow.h"
#include "content/workshop/FirstView.h"
#include "content/workshop/GoalWorkshop.h"
#include "content/workshop/Roads.h"
#include "content/workshop/SeaLanes.h"
#include "content/workshop/UpgradeNumbers.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/resources/KnownResources.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/LevelSectorInfo.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/levels/GoalInfo.h"
#include "world/levels/LevelChain.h"
#include "world/map/Map.h"
#include "world/map/MapColorPainter.h"
#include "world/map/MapData.h"

using namespace mapwright;

namespace {

const TemporaryFolder data;
const Files files(data.Path(), "assets");
const auto settings = GameSettings::Load(files);
const auto config = KwoWrapperGameConfig::Load(files);
const auto kinds = BuildingSettingProvider::ForMainMap(settings);
const auto colors = MapColorSettings::Load(files);

int mistakes = 0;

template <class... Values>
void Complain(fmt::format_string<Values...> format, Values&&... values) {
    fmt::print("{}\n", fmt::format(format, std::forward<Values>(values)...));
    ++mistakes;
}

// What a level has, by names that people can read.
struct Stock {
    std::set<std::string> buildings, goods;
};

std::string Title(ResourceId goods) {
    auto* known = settings.mapResources.Find(goods);
    return known ? known->title : std::string(goods.Text());
}

Stock StockOf(const MapData& map, const std::string& level) {
    Stock stock;
    std::vector<const BuildingsSettings::BuildingData*> built;
    for (auto& building : map.buildings)
        if (auto* kind = kinds.GetByGuid(building.resourceType))
            built.push_back(kind);
        else
            Complain("{}: nobody knows a building {}", level, building.resourceType.Text());
    for (auto* kind : built) {
        stock.buildings.insert(kind->title);
        if (IsProducer(kind->buildingTypes)) stock.goods.insert(Title(kind->producedResource));
    }
    for (auto* kind : built)
        for (auto& input : kind->consumedResources)
            if (!stock.goods.contains(Title(input.resource)))
                Complain("{}: nobody makes {} for the {}", level, Title(input.resource), kind->title);
    return stock;
}

// Opens everything as a player would: sectors in order, each once the previous one is completely open. Boats open the
// hex that they land on.
void OpenAll(const MapData& data, const std::string& level) {
    Map map;
    map.Load(data.Tiles());
    const auto isAtHand = [&](const HexTile& tile) {
        return std::ranges::any_of(tile.neighbours, [&](int place) { return place >= 0 && map.Tiles()[place].open; });
    };
    for (int sector = 1; sector <= map.MaxSector(); ++sector) {
        for (auto& port : data.portData)
            if (port.sectorToOpen < 1 && map.At(port.At()).sector == sector) map.Open(port.At());
        for (int openBefore = -1; openBefore != map.OpenCount(sector);) {
            openBefore = map.OpenCount(sector);
            for (Hex hex : map.GetHexesForSector(sector))
                if (!map.At(hex).open && isAtHand(map.At(hex))) map.Open(hex);
        }
        if (!map.AreAllTilesOpenInSector(sector))
            Complain("{}: {} hexes of sector {} can't be opened", level, map.TileCount(sector) - map.OpenCount(sector),
                     sector);
    }
}

void CheckTrade(const std::string& level, const LevelGoalInfo& goals) {
    const Roads roads(level);
    auto& buildings = roads.GetBuildings();
    auto checkSupply = [&](ResourceId goods, const Building& to) {
        if (!roads.CanSupply(goods, to))
            Complain("{}: {} doesn't get to the {} on hex ({}, {})", level, Title(goods), to.data->title, to.hex.q,
                     to.hex.r);
    };
    for (auto& building : buildings.All()) {
        if (building.generator && !roads.IsUseful(building))
            Complain("{}: nobody takes the {} from hex ({}, {})", level, Title(building.data->producedResource),
                     building.hex.q, building.hex.r);
        for (auto& input : building.data->consumedResources) checkSupply(input.resource, building);
        if (auto* quest = FindAt(buildings.Level().questsData, building.hex))
            for (auto& task : quest->tasks) checkSupply(task.currency, building);
        if (building.Type() == BuildingTypes::Goal)
            for (auto& goal : goals.goalInfos)
                if (goal.type == GoalStrategy::SEND_N_RESOURCES_TO_ROCKET)
                    checkSupply(goal.ResourceTypeGuid(), building);
    }
}

// If trains are switched off, the game leaves out the goals in "goalsByTrain". Checks that these are the ones that need
// trains.
void CheckGoalsWithoutTrains(const std::string& level, const LevelGoalInfo& goals) {
    const Roads roads(level, Roads::Trains::StandStill);
    for (auto& goal : goals.goalInfos) {
        const bool isMarked = std::ranges::count(goals.goalsByTrain, goal.id) > 0;
        if (isMarked == roads.CanReach(goal))
            Complain("{}: goal {} {} trains, and \"goalsByTrain\" says otherwise", level, goal.id,
                     isMarked ? "needs no" : "needs");
    }
}

// The rocket's goals come last, three to five of them. A level that isn't priced yet has no others.
void CheckGoalList(const LevelGoalInfo& goals, const std::string& level) {
    const auto isRockets = [](const GoalInfo& goal) { return goal.type == GoalStrategy::SEND_N_RESOURCES_TO_ROCKET; };
    const auto first = std::ranges::find_if(goals.goalInfos, isRockets);
    const auto count = goals.goalInfos.end() - first, all = std::ssize(goals.goalInfos);
    if (count < 3 || count > 5 || !std::all_of(first, goals.goalInfos.end(), isRockets))
        Complain("{} ends with {} goals for the rocket", level, count);
    const auto chests = std::ranges::count_if(goals.goalInfos, [](auto& goal) { return goal.reward.isChest; });
    if (all > count && (all < 32 || all > 150 || chests < 2 || chests > 12))
        Complain("{} has {} goals, {} of them with a chest", level, all, chests);
}

void CheckSales(const LevelGoalInfo& goals, const std::string& level) {
    auto grown = goals.goalInfos;
    LetSalesGrow(grown);
    for (std::size_t i = 0; i < grown.size(); ++i)
        if (const auto asked = goals.goalInfos[i].targetValueN, least = grown[i].targetValueN; asked < least)
            Complain("{}: goal {} asks for sales of {}, and after those before it {} are the least", level, grown[i].id,
                     asked, least);
}

void CheckBoats(const MapData& map, const std::string& level) {
    for (auto& port : map.portData)
        if (const auto land = FindLandOnCourse(map, port))
            Complain("{}: the boat of the port on hex ({}, {}) sails over land, hex ({}, {})", level, port.q, port.r,
                     land->q, land->r);
}

// The levels whose plan sets the prices of land, which play_chain --fit leaves as they are.
std::set<std::string> LevelsWithGivenPrices() {
    struct Plan {
        std::string name;
        std::vector<std::vector<float>> prices;
        void Fields(RecordFields& field) {
            field("name", name);
            field("prices", prices);
        }
    };
    std::set<std::string> names;
    for (auto& plan : ReadJson<std::vector<Plan>>(ReadFile("tools/content/levels.json").value_or("[]")))
        if (!plan.prices.empty()) names.insert(plan.name);
    return names;
}

// Leaves out the share of the player's income that comes on top, since that only makes a region dearer.
void CheckRegionPrices(const std::string& level, const std::vector<SectorInfo>& rows, const LevelProgress& progress) {
    const PriceIncrementDataLayer increments(config, files, progress);
    for (int sector = 2; sector <= std::ssize(rows); ++sector) {
        auto& row = rows[static_cast<std::size_t>(sector) - 1];
        const float region = static_cast<float>(row.sectorOpenPrice) * increments.GetSectorStepPriceIncrement();
        const float hex = static_cast<float>(row.tileBasePrice) * increments.GetTilePriceIncrement() *
                          increments.GetSectorIndexPriceMultiplier(sector);
        if (region < hex) Complain("{}: region {} costs less than one of its hexes", level, sector);
    }
}

void CheckPrices(const std::string& level, int sectors, int place) {
    const auto text = files.TryRead(Constants::Path::MainSectorInfoRelativePath(level));
    const auto rows = ReadJson<std::vector<SectorInfo>>(text.value_or("[]"));
    if (std::ssize(rows) != sectors) Complain("{} has {} sectors, and prices for {}", level, sectors, rows.size());
    for (auto& row : rows)
        if (row.tileBasePrice < 1 || row.tilePriceIncrease < 0 || row.sectorOpenPrice < (&row == &rows.front() ? 0 : 1))
            Complain("{}: the prices of sector {} are none", level, &row - rows.data() + 1);
    static const auto given = LevelsWithGivenPrices();
    if (!given.contains(level)) CheckRegionPrices(level, rows, {place - 1, place - 1});
}

void CheckUpgrades(const std::string& level) {
    const UpgradeNumbers numbers(level);
    const auto text = files.TryRead(Constants::Path::MainSoftUpgradeRelativePath(level));
    const auto upgrades = Json::Parse(text.value_or("[]")).value_or(Json());
    for (auto& upgrade : upgrades.GetItems())
        if (const int number = numbers.Find(upgrade); upgrade["id"].AsInteger() != number)
            Complain("{}: saves know an upgrade by number {}, not {}", level, number, upgrade["id"].Write());
}

void CheckName(const LevelData& level) {
    for (auto* language : {"en", "uk"}) {
        const auto addresses = files.List(fmt::format("Assets/Texts/{}", language));
        for (auto& [key] : level.mapData)
            if (std::ranges::none_of(addresses, [&](auto& address) {
                    return files.TryRead(address).value().find(fmt::format("\"{}\"", key)) != std::string::npos;
                }))
                Complain("{}: there is no text {} in {}", level.name, key, language);
    }
}

void CheckGoals(const LevelGoalInfo& goals, const Stock& stock, const std::string& level) {
    for (auto& goal : goals.goalInfos) {
        for (auto& id :
             {goal.buildingNType, goal.buildingMType, goal.resourceType, goal.inventoryItemType, goal.reward.currency})
            if (!id.empty() && !FindKnownResource(IdToGuidConverter::GetGuid(id)))
                Complain("{}: goal {} speaks of \"{}\", which there isn't", level, goal.id, id);
        for (auto type : {goal.BuildingNGuid(), goal.BuildingMGuid()})
            if (auto* kind = kinds.GetByGuid(type); kind && !stock.buildings.contains(kind->title))
                Complain("{}: goal {} asks for a {}", level, goal.id, kind->title);
        if (auto* goods = settings.mapResources.Find(goal.ResourceTypeGuid());
            goods && !stock.goods.contains(goods->title))
            Complain("{}: goal {} asks for {}", level, goal.id, goods->title);
    }
}

void CheckSettings(const LevelData& level, int sectors) {
    if (level.mapData.empty()) Complain("{} has no name", level.name);
    if (std::ssize(level.sectors.sectors) != sectors)
        Complain("{} has {} sectors, and colours for {}", level.name, sectors, level.sectors.sectors.size());
    for (auto& sector : level.sectors.sectors)
        if (std::ranges::find(colors.hexColors, sector.colorPresetName, &CoreColorData::colorName) ==
            colors.hexColors.end())
            Complain("{}: there are no colours {}", level.name, sector.colorPresetName);
}

void CheckFirstView(const LevelData& level, const MapData& map) {
    Map land;
    land.Load(map.Tiles());
    std::vector<Hex> places;
    for (auto& building : map.buildings) {
        auto* kind = kinds.GetByGuid(building.resourceType);
        const bool earns = kind && (IsProducer(kind->buildingTypes) || kind->buildingTypes == BuildingTypes::City);
        if (earns && land.At({building.q, building.r}).open) places.emplace_back(building.q, building.r);
    }
    const FirstView view(land, level.sectors, places);
    const Hex look(level.cameraQ, level.cameraR);
    if (const float room = view.RoomAt(look); room < 0) {
        const Hex better = view.Improve(look);
        Complain("{}: icons cover {:.0f} points of what earns first; from hex ({}, {}) there is {:.0f} to spare",
                 level.name, -room, better.q, better.r, view.RoomAt(better));
    }
}

// On how many levels each thing is used, and on which first.
class Uses {
public:
    void Add(const std::set<std::string>& names, int place, const std::string& level) {
        for (auto& name : names) {
            auto& [count, first] = uses_[name];
            if (++count == 1) first = fmt::format("{}. {}", place, level);
        }
    }

    void Tell(const std::string& name) const {
        const auto found = uses_.find(name);
        if (found == uses_.end()) return Complain("{} comes to use nowhere", name);
        fmt::print("{:<22} {:>3} levels, first {}\n", name, found->second.first, found->second.second);
    }

private:
    std::map<std::string, std::pair<int, std::string>> uses_;
};

}  // namespace

int main(int count, char** words) {
    Arguments(count, words).End();
    const auto chain = ReadJson<LevelChain>(config.levelChain);
    if (chain.data.empty()) Complain("There are no levels: start this in the project's folder");
    Uses buildings, goods;
    std::set<std::string> before;
    for (int place = 0; auto& [name] : chain.data) {
        ++place;
        auto* level = LevelsSettings::Find(settings.levels.mainLevels, name);
        const auto text = files.TryRead(Constants::Path::MainLevelRelativePath(name));
        if (!level || !text) {
            Complain("{} is missing", name);
            continue;
        }
        const auto map = MapData::Parse(*text, name);
        const auto stock = StockOf(map, name);
        OpenAll(map, name);
        const int sectors = std::ranges::max(map.tiles, {}, &MapData::TileData::sector).sector;
        CheckBoats(map, name);
        CheckSettings(*level, sectors);
        CheckFirstView(*level, map);
        CheckPrices(name, sectors, place);
        CheckUpgrades(name);
        CheckName(*level);
        const auto goals =
            ReadJson<LevelGoalInfo>(files.Read(Constants::Path::MainGoalsRelativePath(name), "").value_or(""));
        CheckGoals(goals, stock, name);
        CheckGoalList(goals, name);
        CheckSales(goals, name);
        if (mistakes == 0) CheckTrade(name, goals);
        if (mistakes == 0 && !map.railroadData.empty()) CheckGoalsWithoutTrains(name, goals);
        if (before == stock.goods) Complain("{} makes the same goods as the level before", name);
        before = stock.goods;
        buildings.Add(stock.buildings, place, name);
        goods.Add(stock.goods, place, name);
    }
    for (auto& kind : settings.buildings.All()) buildings.Tell(kind.title);
    for (auto& resource : settings.mapResources.All())
        if (resource.productionType != ProductionType(ResourceProductionTypes::NONE)) goods.Tell(resource.title);
    fmt::print("{} levels, {} mistakes\n", chain.data.size(), mistakes);
    return mistakes ? 1 : 0;
}
