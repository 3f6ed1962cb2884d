// Looks after the levels: check_levels. Fails when a hex can't be opened, when goods can't be made, when a goal asks
// for what its island lacks, when two neighbours in the chain live from the same goods, and when some goods or
// buildings come to use nowhere. Prints where each of them does.
#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/ids/ContentNames.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/LevelSectorInfo.h"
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
const auto kinds = BuildingSettingProvider::ForMainMap(settings);
const auto colors = MapColorSettings::Load(files);

int mistakes = 0;

template <class... Values>
void Complain(fmt::format_string<Values...> format, Values&&... values) {
    fmt::print("{}\n", fmt::format(format, std::forward<Values>(values)...));
    ++mistakes;
}

// By names that people read.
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

// Sectors are bought in turn, each when the one before is open to its last hex. Boats open the hex that they land on.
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

void CheckGoals(const LevelGoalInfo& goals, const Stock& stock, const std::string& level) {
    for (auto& goal : goals.goalInfos) {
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

// In how many levels each comes to use, and where first.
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

int main() {
    const auto chain = ReadJson<LevelChain>(KwoWrapperGameConfig::Load(files).levelChain);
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
        CheckSettings(*level, std::ranges::max(map.tiles, {}, &MapData::TileData::sector).sector);
        CheckGoals(ReadJson<LevelGoalInfo>(files.Read(Constants::Path::MainGoalsRelativePath(name), "").value_or("")),
                   stock, name);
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
