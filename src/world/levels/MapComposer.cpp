#include "world/levels/MapComposer.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "services/core/catalogues/LevelEditions.h"
#include "services/query/Query.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/map/MapBorders.h"

namespace mapwright {
namespace {

// Moves what matches from one list to the end of the other.
template <class T>
void Move(ThreadSafeList<T>& from, ThreadSafeList<T>& to, auto matches) {
    std::ranges::copy_if(from, std::back_inserter(to), matches);
    std::erase_if(from, matches);
}

// Adds the missing entries, except those whose place something else has taken since.
template <class T>
void AddMissing(ThreadSafeList<T>& list, const ThreadSafeList<T>& missing, auto placeOf) {
    for (auto& entry : missing)
        if (std::ranges::find(list, placeOf(entry), placeOf) == list.end()) list.Add(entry);
}

}  // namespace

MapComposer::MapComposer(const MapServices& services, const PriceIncrementDataLayer& increments,
                         const GoalInfoProvider* goals, const Files& files, SaveService& saves,
                         PlayedLevel& playedLevel)
    : services_(services),
      increments_(increments),
      goals_(goals),
      files_(files),
      playState_(playedLevel.Map()),
      underWay_(saves, playedLevel, "workUnderWay") {
    if (services_.rules.sectors == SectorSale::None) return;
    // The player's income when a sector is complete becomes part of the next sector's price.
    sectorCompleted_ = services_.sectors.AllTilesInSectorOpened.Connect(
        [this](int sector) { services_.sectorPrices.OnAllTilesOpenedInSector(sector, services_.gpm.Gpm()); });
}

MapComposer::~MapComposer() {
    playState_.BeforeSave({});
    underWay_.BeforeSave({});
    if (!isLoaded_) return;
    CopyLiveState();
    CopyWorkUnderWay();
}

void MapComposer::LoadLevel() {
    auto& [map, sectorPrices, tilePrices, painter, sectors, buildings, cities, gpm, connections, rocket, quests,
           upgradePrices, wallet, rules, level] = services_;
    auto content = MapData::Parse(files_.Read(rules.levelPath(level.name), "MapComposer").value_or(""), level.name);

    wallet.Init(rules.coin, rules.star);
    if (!IsSameLevel(PlayState().currentLevelName, level.name)) StartAfresh();
    PlayState().currentLevelName = level.name;
    if (rules.sectors == SectorSale::ForCoins) sectorPrices.Initialize(level.name);

    map.Load(content.Tiles());
    buildings.Load(std::move(content));
    sectors.Initialize(LastUnlockedSector());
    HideMissing();
    RestoreHexes();
    painter.PaintAll();
    sectors.InitializeTilesAllowOpenState();

    if (goals_) rocket.Initialize(goals_->RocketTasks(), goals_->ToListedRocketTask(PlayState().rocketCurrentTask));
    missingGoods_ = buildings.Restore(PlayState());
    buildings.OpenAll();
    buildings.SetBuildingsVisibilityBySector(sectors.Current());
    cities.Initialize();
    RestoreConnections();
    ResumeWork();
    UpdateBorders(map);

    playState_.BeforeSave([this] { CopyLiveState(); });
    underWay_.BeforeSave([this] { CopyWorkUnderWay(); });
    sectors.InstantiateLocks();
    quests.Initialize(PlayState(), sectors.Current());
    rocket.CompleteReadyTask();
    isLoaded_ = true;
}

void MapComposer::ClearPlayState() {
    isLoaded_ = false;
    playState_.BeforeSave({});
    underWay_.BeforeSave({});
    *underWay_ = {};
    PlayState() = {.currentLevelName = services_.level.name};
}

// Players lose their coins only at the end of a level, not because a record is lost or belongs to another level.
void MapComposer::StartAfresh() {
    const bool isAfterFinish = PlayState().currentLevelName.empty() && !PlayState().finishedLevelName.empty();
    const bool areSectorsSold = services_.rules.sectors == SectorSale::ForCoins;
    const bool wasPlayed =
        !PlayState().openTiles.empty() || (areSectorsSold && services_.sectorPrices.HasCompletedSector());
    if (!isAfterFinish && wasPlayed)
        playState_.BackUpSave(fmt::format("The saved map is not that of \"{}\"", services_.level.name));
    hasStartedAfresh_ = true;
    PlayState() = {.currentLevelName = services_.level.name};
    auto& coins = services_.wallet.Coin();
    const auto startCoins =
        Truncate(increments_.GetStartLevelCoins() * static_cast<float>(services_.level.moneyOnStart));
    coins.Set(isAfterFinish ? startCoins : std::max(startCoins, coins.Count()));
    if (areSectorsSold) services_.sectorPrices.Clear();
    services_.upgradePrices.Clear();
}

// If the saved number is missing or can't be true, the open hexes show how far the player had come.
int MapComposer::LastUnlockedSector() {
    if (services_.rules.sectors == SectorSale::None) return 1;
    auto& map = services_.map;
    const int saved = PlayState().lastUnlockedSector;
    if (saved >= 1 && saved <= std::max(map.MaxSector(), 1)) return saved;
    int reached = 1;
    for (Hex hex : PlayState().openTiles)
        if (auto* tile = map.Find(hex)) reached = std::max(reached, tile->sector);
    if (saved != 0 || reached > 1) playState_.BackUpSave(fmt::format("The level has no sector {}", saved));
    return reached;
}

// Sets aside what the level or a catalogue lacks now: a later version may have it again.
void MapComposer::HideMissing() {
    auto& map = services_.map;
    auto isEmpty = [&](Hex hex) { return !map.Find(hex) || map.At(hex).building < 0; };
    Move(PlayState().openTiles, missing_.openTiles, [&](auto& hex) { return !IsOnMap(hex); });
    Move(PlayState().connections, missing_.connections,
         [&](auto& line) { return isEmpty(line.from) || isEmpty(line.to); });
    // Only buildings with upgrades or goods are kept: the others have nothing to lose.
    Move(PlayState().buildings, missing_.buildings, [&](auto& building) {
        return isEmpty(building.position) && (building.level > 1 || !building.storages.empty());
    });
    Move(PlayState().quests, missing_.quests, [&](auto& quest) { return isEmpty(quest.hex); });
    if (const auto count = missing_.openTiles.size() + missing_.connections.size() + missing_.buildings.size())
        Log::Warning("MapComposer", "\"{}\" lacks {} saved hexes, lines or buildings. They stay in the record",
                     services_.level.name, count);
}

void MapComposer::RestoreHexes() {
    auto& map = services_.map;
    auto lost = missing_.openTiles.size();
    for (auto& saved : PlayState().openTiles) {
        lost += map.At(saved).sector > services_.sectors.Current();
        map.SetOpen(saved, true);
        if (!map.At(saved).isHome) map.SetOwner(saved, saved.owner);
    }
    for (auto& tile : map.Tiles()) {
        bool isLocked = tile.sector > services_.sectors.Current();
        map.Edit(tile.hex).locked = isLocked;
        if (isLocked) map.SetOpen(tile.hex, false);
    }
    if (lost > 0 && services_.rules.isIsland) ReplaceHexes(lost);
}

// The level may have a new layout. For each hex that is gone or locked now, the player gets another one, starting with
// the first regions. They still have to open hexes with buildings themselves.
void MapComposer::ReplaceHexes(std::size_t count) {
    playState_.BackUpSave(fmt::format("\"{}\" has other hexes in place of {}", services_.level.name, count));
    missing_.openTiles.clear();
    auto& map = services_.map;
    auto isNext = [&map](const HexTile& tile) {
        const auto isOpen = [&](int place) { return place >= 0 && map.Tiles()[static_cast<std::size_t>(place)].open; };
        return !tile.open && !tile.locked && tile.building < 0 && std::ranges::any_of(tile.neighbours, isOpen);
    };
    for (; count > 0; --count) {
        auto* next = From(map.Tiles()).Where(isNext).OrderBy(&HexTile::sector).FirstOrDefault();
        if (!next) return;
        map.SetOpen(next->hex, true);
    }
}

// On the event's map, every open hex has an owner, who has a home there.
bool MapComposer::IsOnMap(const CtHexData& saved) const {
    auto& map = services_.map;
    if (!map.Find(saved)) return false;
    return services_.rules.owners == HexOwners::PlayerOnly || (!saved.owner.empty() && map.OwnedCount(saved.owner) > 0);
}

// If the land at one end of a line is closed, or the building there is switched off, the line stays in the record until
// that changes or the player draws it again.
void MapComposer::RestoreConnections() {
    const auto isReady = [this](const Building* end) {
        return end && services_.map.At(end->hex).open && !end->storages.empty();
    };
    for (auto& line : PlayState().connections) {
        auto* from = services_.buildings.TryGetBuilding(line.from);
        auto* to = services_.buildings.TryGetBuilding(line.to);
        if (isReady(from) && isReady(to))
            services_.connections.Create(*from, *to);
        else
            missing_.connections.Add(line);
    }
    lineDrawn_ = services_.connections.ConnectionAdded.Connect(
        [this](auto& line) { missing_.connections.Remove({line.from->hex, line.to->hex}); });
}

void MapComposer::ResumeWork() {
    for (auto flight : underWay_->flights) {
        flight.unit.amount = std::min(flight.unit.amount, countable.most);  // a damaged record may hold anything
        auto *from = services_.buildings.TryGetBuilding(flight.from),
             *to = services_.buildings.TryGetBuilding(flight.to);
        auto* target = to && services_.map.At(to->hex).open ? to->FindByResource(flight.resourceType) : nullptr;
        if (from && target) services_.connections.Resume(*from, *to, *target, flight.unit, flight.progress);
    }
    for (auto& [hex, seconds] : underWay_->cycles) {
        auto* producer = services_.buildings.TryGetBuilding(hex);
        if (!producer || !producer->generator || !producer->generator->CanExchange()) continue;
        producer->generator->generationStarted = true;
        producer->generator->startGenerationTime = services_.buildings.now - seconds;
    }
}

void MapComposer::CopyWorkUnderWay() {
    underWay_->flights.clear();
    for (auto& flying : services_.connections.FlyingResources())
        if (flying.progress < 1)  // a unit that lands in this very step has already arrived
            underWay_->flights.push_back(
                {flying.sender->hex, flying.receiver->hex, flying.target->Resource(), flying.unit, flying.progress});
    underWay_->cycles.clear();
    for (auto& building : services_.buildings.All())
        if (building.generator && building.generator->generationStarted)
            underWay_->cycles.push_back(
                {building.hex, services_.buildings.now - building.generator->startGenerationTime});
}

void MapComposer::CopyLiveState() {
    PlayState().openTiles.clear();
    for (auto& tile : services_.map.Tiles())
        if (tile.open) PlayState().openTiles.Add({tile.hex, tile.owner});
    PlayState().connections.clear();
    for (auto& line : services_.connections.AllConnections())
        if (services_.rules.IsOwnedByPlayer(services_.map.At(line->from->hex)))
            PlayState().connections.Add({line->from->hex, line->to->hex});
    PlayState().lastUnlockedSector = services_.sectors.Current();
    if (goals_)
        PlayState().rocketCurrentTask =
            goals_->ToSavedRocketTask(services_.rocket.CurrentTaskIndex(), PlayState().rocketCurrentTask);
    services_.buildings.Save(PlayState());
    services_.quests.Save(PlayState());
    AddMissing(PlayState().openTiles, missing_.openTiles, [](auto& hex) { return static_cast<HexData>(hex); });
    AddMissing(PlayState().connections, missing_.connections, [](auto& line) { return line; });
    AddMissing(PlayState().buildings, missing_.buildings, [](auto& building) { return building.position; });
    AddMissing(PlayState().quests, missing_.quests, [](auto& quest) { return quest.hex; });
    for (auto& [position, storages, level] : missingGoods_)
        if (auto saved = std::ranges::find(PlayState().buildings, position, &BuildingData::position);
            saved != PlayState().buildings.end())
            AddMissing(saved->storages, storages, [](auto& storage) { return storage.resourceType; });
}

}  // namespace mapwright
