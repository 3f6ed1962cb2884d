#include "shell/view/MapView.h"

#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "shell/view/HexChance.h"
#include "shell/view/HexShapes.h"
#include "shell/view/MapAnimations.h"
#include "shell/view/Mountains.h"
#include "shell/view/ScreenDrawing.h"
#include "shell/view/ShoreColors.h"
#include "world/economy/AdsService.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

namespace {

using namespace MapDepth;

using namespace ShoreColors;

constexpr Color white, coinGold = Color::FromHex(0xFFC93C);
constexpr Color soil = Color::FromHex(0x8A6A45), lockedBorder = Color::FromHex(0xD5DFEC);

constexpr float hexHeight = 0.34f, lockedDrop = 0.06f;
constexpr float buildingWidth = 1.45f;

// Whether a building stays visible for a while after it has left the map. For a village, the layer of its feature
// decides how long.
bool LeavesSlowly(const Building& building) {
    return building.Type() == BuildingTypes::Quest || building.Type() == BuildingTypes::Village;
}

bool HasPrice(const HexTile& tile) { return tile.allowOpen && !tile.open; }

// Rises and falls once within the duration, and is 0 before and after.
float Swell(float seconds, float duration) {
    return seconds < 0 || seconds >= duration ? 0 : std::sin(seconds / duration * std::numbers::pi_v<float>);
}

}  // namespace

MapView::MapView(const Services& services) : node_(services.scene.root.AddChild("Map")), services_(services) {
    node_.catchesTouches = false;
    node_.Add<ScreenDrawing>([this](Painter& painter) { Draw(painter); });
    listeners_.Add(
        services.map.Opening.Connect([this](Hex hex) { moments_[hex].closedColor = services_.map.At(hex).color; }));
    listeners_.Add(services.map.Opened.Connect([this](Hex hex) {
        if (!isSeen_) return;
        moments_[hex].opened = services_.buildings.now;
        PlayEffect("Dust", hex, OpenAnimation::duration);  // when it lands
        if (auto* building = services_.buildings.TryGetBuilding(hex)) Welcome(*building);
    }));
    listeners_.Add(services.locks.SectorUnlocked.Connect([this](int sector) { Celebrate(sector); }));
    listeners_.Add(services.buildings.Advanced.Connect([this](double) { NoticeTiles(); }));
    listeners_.Add(services.buildings.Generated.Connect(
        [this](Building& building) { moments_[building.hex].worked = services_.buildings.now; }));
    listeners_.Add(services.cities.Sold.Connect(
        [this](const City& city) { moments_[city.building->hex].sold = services_.buildings.now; }));
    listeners_.Add(services.signals.Get<StartUpgradeEffectSignal>().Connect(
        [this](const StartUpgradeEffectSignal& signal) { PlayEffectInFrontOf(signal.building, "Upgrade"); }));
    listeners_.Add(services.signals.Get<SpawnBuildingSignal>().Connect([this](const SpawnBuildingSignal& signal) {
        moments_[signal.building.hex].spawned = services_.buildings.now;
        moments_[signal.building.hex].collected = never;
        Welcome(signal.building);
    }));
    listeners_.Add(services.signals.Get<DespawnBuildingSignal>().Connect([this](const DespawnBuildingSignal& signal) {
        if (!LeavesSlowly(signal.building)) PlayEffect("Dust", signal.building.hex);
    }));
    listeners_.Add(services.quests.OnMapQuestDeactivate.Connect(
        [this](const Quest& quest) { listeners_.Start(SeeOff(*quest.building)); }));
    listeners_.Add(services.rocket.Launched.Connect([this] {
        for (auto* effect : {"Fire", "Dust"}) PlayEffect(effect, services_.rocket.Rocket()->hex);
    }));
}

// Coins, chests and prices come and go without an event, so this compares each step with the last one.
void MapView::NoticeTiles() {
    const auto tiles = services_.map.Tiles();
    for (auto* before : {&hadObject_, &hadPrice_}) before->resize(tiles.size());
    auto notice = [&](std::vector<bool>& before, std::size_t i, bool now, double Moments::* moment) {
        if (now == before[i]) return;
        before[i] = now;
        if (isSeen_) moments_[tiles[i].hex].*moment = services_.buildings.now;
    };
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        notice(hadObject_, i, tiles[i].occupant == Occupant::MapObject, &Moments::objectChanged);
        notice(hadPrice_, i, HasPrice(tiles[i]), &Moments::priceChanged);
    }
}

void MapView::PlayEffect(std::string_view effect, Hex hex, float delay) {
    services_.effects.Play(effect, At(hexLayout.HexToPixel(hex), openRise), services_.buildings.now + delay);
}

// Plays the effect in front of the building, which would hide it in the middle of the hex.
void MapView::PlayEffectInFrontOf(const Building& building, std::string_view effect) {
    constexpr float lift = 0.55f;  // up to where the building appears on the screen
    services_.effects.Play(effect, At(hexLayout.HexToPixel(building.hex) - buildingFoot * 1.3f, openRise + lift),
                           services_.buildings.now);
}

// Shows a sparkle when the merchant of a camp arrives.
void MapView::Welcome(const Building& building) {
    if (building.Type() == BuildingTypes::Quest && services_.map.At(building.hex).open)
        PlayEffectInFrontOf(building, "Arrival");
}

Flow<> MapView::SeeOff(const Building& camp) {
    moments_[camp.hex].collected = services_.buildings.now;
    co_await Seconds(QuestAnimations::shrinksAfter);
    if (!camp.spawned) PlayEffect("Dust", camp.hex);
}

MapView::Moments MapView::MomentsOf(Hex hex) const {
    auto found = moments_.find(hex);
    return found == moments_.end() ? Moments() : found->second;
}

// Sends a wave through the new land, from its middle outwards.
void MapView::Celebrate(int unlockedSector) {
    constexpr float secondsPerUnit = 0.07f;
    const auto hexes = services_.map.GetHexesForSector(unlockedSector);
    Vec2 middle;
    for (Hex hex : hexes) middle += hexLayout.HexToPixel(hex) / static_cast<float>(hexes.size());
    for (Hex hex : hexes)
        moments_[hex].unlocked =
            services_.buildings.now + (hexLayout.HexToPixel(hex) - middle).Length() * secondsPerUnit;
    services_.effects.Play("Confetti", At(middle, openRise), services_.buildings.now);
}

float MapView::HopOf(const Moments& moments) const { return 0.35f * Swell(Since(moments.unlocked), 0.4f); }

const Picture& MapView::FindPicture(std::string_view address) {
    auto found = pictures_.find(address);
    if (found == pictures_.end())
        found = pictures_.emplace(address, node_.GetStage().pictures.Load(address, "MapView")).first;
    return found->second;
}

void MapView::Draw(Painter& painter) {
    if (!services_.camera.MainCamera().isOn) return;
    isSeen_ = true;
    batch_.Clear();
    AddSea();
    for (auto& tile : services_.map.Tiles()) AddHex(tile);
    for (auto& building : services_.buildings.All())
        if (building.visible) AddBuilding(building);
    AddBuildingEffects();
    for (auto* layer : layers_) layer->AddTo({batch_, services_.camera.MainCamera(), services_.buildings.now});

    painter.DrawShape({{}, {}, node_.Size().x, node_.Size().y}, {.fill = deepSea, .fillBottom = sea});
    batch_.Draw(painter, services_.camera.MainCamera());
}

void MapView::AddSea() {
    auto& camera = services_.camera.MainCamera();
    auto low = camera.ScreenToGround({}), high = camera.ScreenToGround(camera.screen);
    constexpr float step = 3;
    auto& wave = FindPicture("Assets/Pictures/Props/wave.svg");
    for (int row = static_cast<int>(low.z / step) - 1; static_cast<float>(row) * step < high.z + step; ++row)
        for (int column = static_cast<int>(low.x / step) - 1; static_cast<float>(column) * step < high.x + step;
             ++column) {
            Hex cell(column, row);
            Vec2 place{(static_cast<float>(column) + Chance(cell, ChanceOf::WaveRight)) * step,
                       (static_cast<float>(row) + Chance(cell, ChanceOf::WaveUp)) * step};
            if (services_.map.Find(hexLayout.PixelToHex(place).HexRound())) continue;
            auto drift =
                static_cast<float>(std::sin(services_.buildings.now * 0.7 + Chance(cell, ChanceOf::WaveSway) * 6)) *
                0.15f;
            batch_.Add(Waves, WorldSprite{.picture = wave,
                                          .place = At(place + Vec2{drift, 0}, -0.4f),
                                          .size = Vec2{0.8f, 0.2f} * (0.7f + 0.6f * Chance(cell, ChanceOf::WaveSize)),
                                          .tint = {1, 1, 1, 0.5f}});
        }
}

void MapView::AddHex(const HexTile& tile) {
    auto ground = hexLayout.HexToPixel(tile.hex);
    const auto moments = MomentsOf(tile.hex);
    const bool isTurning = Since(moments.opened) < OpenAnimation::duration;
    if (tile.water) AddShore(tile, !isTurning);
    const float height = tile.locked ? -lockedDrop : (tile.open ? openRise : 0) + HopOf(moments);
    WorldHex hex{
        .place = At(ground, height), .height = hexHeight, .face = tile.color, .side = Darker(tile.color, 0.68f)};
    if (isTurning) {
        batch_.Add(Ground,
                   WorldHex{.place = At(ground, 0), .height = hexHeight, .face = soil, .side = soil, .sheen = 0});
        const auto opening = OpenAnimationAt(Since(moments.opened));
        hex.place.y = Lerp(0.f, openRise, opening.turn / 180) + opening.hexRise;
        hex.face = moments.closedColor;
        return AddTurningHex(batch_, services_.camera.MainCamera(), hex, tile.color, opening.turn);
    }
    batch_.Add(Ground, hex);
    AddBorders(batch_, tile.borders, hex.place, tile.locked ? lockedBorder : white);
    AddScenery(tile, hex.place);
}

void MapView::AddShore(const HexTile& tile, bool hasFoam) {
    constexpr float underLand = 0.8f;
    auto add = [&, place = At(hexLayout.HexToPixel(tile.hex), 0), edges = ShoreOf(tile)](
                   WorldBatch::Layer layer, float radius, float height, Color face, Color side) {
        batch_.Add(layer, WorldHex{place, radius, height, face, side, 0, underLand, edges});
    };
    const auto breath =
        static_cast<float>(std::sin(services_.buildings.now * 1.3 + hexLayout.HexToPixel(tile.hex).x)) * 0.03f;
    add(Surf, 1.42f - 1.5f * breath, 0.4f, surf, surf);
    if (hasFoam) add(Foam, 1.18f + breath, 0.4f, foam, foam);
    add(Sand, 1.08f, 0.36f, sand, sandSide);
}

void MapView::AddScenery(const HexTile& tile, Vec3 place) {
    // Plants leave room for the price.
    const float left = HasPrice(tile) ? 1 - Eased(Ease::InSine, Since(MomentsOf(tile.hex).priceChanged), 0.3f) : 1;
    if (left <= 0 || !MapFrame{batch_, services_.camera.MainCamera(), 0}.Shows(place)) return;
    auto& land = services_.scenery.On(tile);
    if (tile.occupant != Occupant::Building && tile.occupant != Occupant::Track)
        for (auto mark : land.cover) {
            mark.place += place;
            batch_.Add(Cover, mark);
        }
    // In a locked sector, plants also grow on hexes with buildings, so as not to reveal the buildings.
    if (tile.building >= 0 && !tile.locked) return;
    const float grown = left * Eased(Ease::OutBack, Since(MomentsOf(tile.hex).opened) - OpenAnimation::duration, 0.4f);
    const float aside = StepAside(tile);
    for (auto& plant : land.plants) {
        const float since = Since(plant.changed);
        const float there = plant.isThere ? Eased(Ease::OutBack, since, 0.4f) : 1 - Eased(Ease::InSine, since, 0.2f);
        const float size = there * (plant.aside ? grown : grown * (1 - aside));
        if (size <= 0) continue;
        auto sprite = plant.sprite;
        sprite.place += place + Vec3{plant.aside.value_or(0) * aside, 0, 0};
        sprite.size = sprite.size * size;
        batch_.Add(Plants, sprite);
    }
}

// How far the plants have moved aside for a coin or a chest, from 0 to 1.
float MapView::StepAside(const HexTile& tile) const {
    const float moved = Eased(Ease::InOutSine, Since(MomentsOf(tile.hex).objectChanged), 0.3f);
    return tile.occupant == Occupant::MapObject ? moved : 1 - moved;
}

void MapView::AddBuilding(const Building& building) {
    auto& tile = services_.map.At(building.hex);
    auto moments = MomentsOf(building.hex);
    const bool isCamp = building.Type() == BuildingTypes::Quest;
    if (!building.spawned && (!LeavesSlowly(building) || (isCamp && Since(moments.collected) < 0))) return;
    auto* level = building.GetCurrentData();
    auto& look = level && !level->cityStagePrefab.empty() ? level->cityStagePrefab : building.data->prefabReference;
    auto& picture = FindPicture(look);

    float appear = isCamp ? 1 : Eased(Ease::OutBack, Since(moments.Appeared()), 0.4f);
    float swell = Swell(Since(moments.worked), 0.25f) * 0.05f + Swell(Since(moments.sold), 0.2f) * 0.04f;
    auto size = picture.Size();
    float height = size.x > 0 ? buildingWidth * size.y / size.x : buildingWidth;
    float rise = (tile.open ? openRise : 0) + HopOf(moments) + OpenAnimationAt(Since(moments.opened)).buildingRise;
    WorldSprite sprite{.picture = picture,
                       .place = At(hexLayout.HexToPixel(building.hex) - buildingFoot, rise),
                       .size = {buildingWidth * appear * (1 - swell / 2), height * appear * (1 + swell)},
                       .pivot = {0.5f, 0.1f},
                       .tint = tile.open ? white : closedTint,
                       .grey = !tile.open};
    if (building.Type() == BuildingTypes::Mountains)
        sprite.tint = tile.open ? tile.mountainsColor : services_.colors.buildingClosed;
    for (auto* layer : layers_) layer->ChangeSprite(building, sprite);
    if (!sprite.picture) return;
    if (building.Type() == BuildingTypes::Mountains) return AddMountains(tile, sprite);
    if (isCamp) return AddCamp(building, sprite);
    batch_.Add(Things, sprite);
    if (tile.open && building.IsWorking()) services_.effects.ShowBusy(building.hex, sprite, services_.buildings.now);
}

void MapView::AddMountains(const HexTile& tile, const WorldSprite& range) {
    const float scale = range.size.x / buildingWidth;
    for (auto& peak : PeaksOf(FindAt(services_.buildings.Level().mountainsData, tile.hex))) {
        WorldSprite sprite{.picture = FindPicture(peak.rock),
                           .place = range.place + At(buildingFoot / 2 + peak.offset * scale, 0),
                           .size = Vec2{peak.width, peak.width} * scale,
                           .pivot = {0.5f, 0.17f},
                           .tint = range.tint};
        batch_.Add(Things, sprite);
        if (peak.snow.empty()) continue;
        sprite.picture = FindPicture(peak.snow);
        sprite.tint = tile.open ? white : Lerp(range.tint, white, 0.6f);
        batch_.Add(Things, sprite);
    }
}

void MapView::AddCamp(const Building& camp, WorldSprite sprite) {
    constexpr Vec3 merchantPlace{-0.45f, 0, -0.08f};
    constexpr float merchantSize = 0.55f;
    const auto moments = MomentsOf(camp.hex);
    const auto animations = QuestAnimationsAt({.sinceSpawned = Since(moments.Appeared()),
                                               .sinceOpened = camp.open ? Since(moments.opened) : -1,
                                               .sinceCollected = Since(moments.collected),
                                               .idleDelay = 1 + 2 * Chance(camp.hex, ChanceOf::MerchantsPause)});
    if (animations.camp <= 0) return;
    sprite.size = sprite.size * animations.camp;
    batch_.Add(Things, sprite);
    if (animations.merchant <= 0) return;
    sprite.picture = FindPicture("Assets/Pictures/Props/merchant.svg");
    sprite.place += (merchantPlace + Vec3{0, animations.merchantHop, 0}) * animations.camp;
    sprite.size = sprite.size * merchantSize * animations.merchant;
    batch_.Add(Things, sprite);
}

// Highlights the buildings that a line could reach, and cities that can grow.
void MapView::AddBuildingEffects() {
    const float beat = 1 + 0.08f * static_cast<float>(std::sin(services_.buildings.now * 7));
    auto shine = [&](const Building& building, Color tint) {
        batch_.Add(Marks, WorldSprite{.picture = FindPicture("Assets/Pictures/Effects/ring.svg"),
                                      .place = At(hexLayout.HexToPixel(building.hex), openRise),
                                      .size = Vec2{2.f, 1.56f} * beat,
                                      .pivot = {0.5f, 0.5f},
                                      .tint = tint});
    };
    std::span<const Building* const> reachable;
    if (services_.connectionInput.GetPreview()) reachable = services_.connectionInput.ConnectableBuildings();
    for (auto* building : reachable) shine(*building, white);
    for (auto& city : services_.cities.All())
        if (city.isUpdateAvailable && std::ranges::count(reachable, city.building) == 0)
            shine(*city.building, coinGold);
}

}  // namespace mapwright
