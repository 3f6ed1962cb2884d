#include "world/levels/MapComposer.h"

#include "engine/data/Files.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/map/MapBorders.h"

namespace mapwright {

MapComposer::MapComposer(MapServices services, const MapRules& rules, const LevelData& level,
                         const PriceIncrementDataLayer& increments, const GoalInfoProvider& goals, const Files& files,
                         SaveService& saves)
    : services_(services),
      rules_(rules),
      level_(level),
      increments_(increments),
      goals_(goals),
      files_(files),
      playState_(saves, rules.playStateRecord) {
    // What the player earns when a sector is complete becomes a part of the next one's price.
    sectorCompleted_ = services_.sectors.AllTilesInSectorOpened.Connect(
        [this](int sector) { services_.sectorPrices.OnAllTilesOpenedInSector(sector, services_.gpm.Gpm()); });
}

MapComposer::~MapComposer() {
    if (!isLoaded_) return;
    services_.connections.DeliverAll();
    CopyLiveState();
}

void MapComposer::LoadLevel() {
    auto& [map, sectorPrices, tilePrices, painter, sectors, buildings, cities, gpm, connections, rocket, quests,
           upgradePrices, wallet] = services_;
    auto level = MapData::Parse(files_.Read(rules_.levelPath(level_.name), "MapComposer").value_or(""), level_.name);

    wallet.Init(rules_.coin, rules_.star);
    if (playState_->currentLevelName != level_.name) StartAfresh();
    sectorPrices.Initialize(level_.name);

    map.Load(level.Tiles());
    buildings.Load(std::move(level));
    sectors.Initialize(LastUnlockedSector());
    RestoreHexes();
    painter.PaintAll();
    sectors.InitializeTilesAllowOpenState();

    rocket.Initialize(goals_.RocketTasks(), playState_->rocketCurrentTask);
    if (!buildings.Restore(*playState_))
        playState_.KeepAside("The level has no place for some saved buildings or goods");
    buildings.OpenAll();
    buildings.SetBuildingsVisibilityBySector(sectors.Current());
    cities.Initialize();
    RestoreConnections();
    UpdateBorders(map);

    playState_.BeforeSave([this] { CopyLiveState(); });
    sectors.InstantiateLocks();
    quests.Initialize(*playState_, sectors.Current());
    rocket.CompleteReadyTask();
    isLoaded_ = true;
}

void MapComposer::FinishLevel() {
    playState_->currentLevelName.clear();
    playState_->finishedLevelName = level_.name;
}

// Only the end of a level takes the player's coins; a record that is lost or belongs to another level doesn't.
void MapComposer::StartAfresh() {
    const bool isAfterFinish = playState_->currentLevelName.empty() && !playState_->finishedLevelName.empty();
    const bool wasPlayed = !playState_->openTiles.empty() || services_.sectorPrices.HasCompletedSector();
    if (!isAfterFinish && wasPlayed)
        playState_.KeepAside(fmt::format("The saved map is not that of \"{}\"", level_.name));
    hasStartedAfresh_ = true;
    *playState_ = {.currentLevelName = level_.name};
    auto& coins = services_.wallet.Coin();
    const auto startCoins = Truncate(increments_.GetStartLevelCoins() * static_cast<float>(level_.moneyOnStart));
    coins.Set(isAfterFinish ? startCoins : std::max(startCoins, coins.Count()));
    services_.sectorPrices.Clear();
    services_.upgradePrices.Clear();
}

// Where the saved number can't be true, the open hexes tell how far the player was.
int MapComposer::LastUnlockedSector() {
    auto& map = services_.map;
    const int saved = playState_->lastUnlockedSector;
    if (saved >= 1 && saved <= std::max(map.MaxSector(), 1)) return saved;
    playState_.KeepAside(fmt::format("The level has no sector {}", saved));
    int reached = 1;
    for (Hex hex : playState_->openTiles)
        if (auto* tile = map.Find(hex)) reached = std::max(reached, tile->sector);
    return reached;
}

void MapComposer::RestoreHexes() {
    auto& map = services_.map;
    if (!std::ranges::all_of(playState_->openTiles, [&](Hex hex) { return map.Find(hex) != nullptr; }))
        playState_.KeepAside("The level lacks some saved hexes");
    for (Hex hex : playState_->openTiles)
        if (map.Find(hex)) map.SetOpen(hex, true);
    for (auto& tile : map.Tiles()) {
        bool isLocked = tile.sector > services_.sectors.Current();
        map.Edit(tile.hex).locked = isLocked;
        if (isLocked) map.SetOpen(tile.hex, false);
    }
}

void MapComposer::RestoreConnections() {
    for (auto& line : playState_->connections) {
        auto* from = services_.buildings.TryGetBuilding(line.from);
        auto* to = services_.buildings.TryGetBuilding(line.to);
        if (from && to && services_.map.At(from->hex).open && services_.map.At(to->hex).open)
            services_.connections.Create(*from, *to);
    }
}

void MapComposer::CopyLiveState() {
    playState_->openTiles.clear();
    for (Hex hex : services_.map.GetAllOpenCells()) playState_->openTiles.Add(hex);
    playState_->connections.clear();
    for (auto& line : services_.connections.AllConnections())
        playState_->connections.Add({line->from->hex, line->to->hex});
    playState_->lastUnlockedSector = services_.sectors.Current();
    playState_->rocketCurrentTask = services_.rocket.CurrentTaskIndex();
    services_.buildings.Save(*playState_);
    for (auto& flying : services_.connections.FlyingResources())
        if (flying.progress < 1)  // one that lands in this very step is there already
            Buildings::SaveAsUnsent(*playState_, flying.sender->hex, flying.target->Resource(), flying.unit);
    services_.quests.Save(*playState_);
}

}  // namespace mapwright
