#include "shell/overlays/MapSounds.h"

#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

namespace MapSound = Constants::Sound::Buildings;
namespace UiSound = Constants::Sound::UI;

constexpr std::size_t mostHums = 3;

Vec3 PlaceOf(const Building& building) { return hexLayout.HexToPixel3(building.hex); }

}  // namespace

MapSounds::MapSounds(const Services& services)
    : audio_(services.audio), camera_(services.camera), buildings_(services.buildings) {
    for (auto& work : audio_.Config().workAudio)
        for (auto* heard = &works_.emplace_back(&work); auto kind : work.buildings) workOf_.emplace(kind, heard);
    auto [nearest, farthest] = camera_.CameraSizeSettings();
    audio_.SetCamera(camera_.MainCamera(), {nearest, farthest});
    audio_.InitializeLevelSounds();

    auto& signals = services.signals;
    auto listen = [&](auto& event, auto handler) { listeners_.Add(event.Connect(handler)); };
    listen(signals.Get<MapOpenTileSignal>(), [this](auto& signal) { PlayOpening(signal.hex); });
    listen(signals.Get<ClickWithoutActionSignal>(), [this] { audio_.Play(UiSound::CLICK); });
    // If prices are checked as soon as the finger lands, the player may only want to drag the map, so don't play a
    // refusal.
    if (!services.rules.isHexPricedAtTouch)
        listen(signals.Get<ClickHexWithoutPurchaseSignal>(), [this] { audio_.Play(UiSound::REFUSED); });
    listen(signals.Get<UpgradeBuildingSignal>(), [this](auto& signal) {
        if (signal.building.Type() == BuildingTypes::City) audio_.Play("building_upgrade_city");
    });
    listen(services.cities.Sold,
           [this](const City& city) { audio_.PlayIfNear(MapSound::CITY_COINS_NEW, PlaceOf(*city.building)); });
    listen(services.connections.ResourceSent, [this](const Building& building) {
        auto work = workOf_.find(building.data->guid);
        if (building.Type() == BuildingTypes::Factory && work != workOf_.end())
            audio_.PlayIfNear(work->second->audio->out, PlaceOf(building));
    });
}

void MapSounds::PlayOpening(Hex hex) {
    auto* building = buildings_.TryGetBuilding(hex);
    audio_.Play(!building                                 ? UiSound::CELL_OPEN
                : building->Type() == BuildingTypes::Port ? UiSound::CELL_OPEN_PORT
                                                          : UiSound::CELL_OPEN_BUILDING);
}

void MapSounds::Tick() {
    FindNearest();
    std::vector<Work*> heard;
    for (auto& work : works_)
        if (work.nearest) heard.push_back(&work);
    std::ranges::sort(heard, {}, &Work::distance);
    if (heard.size() > mostHums) heard.resize(mostHums);
    for (auto& work : works_) {
        const bool isHeard = std::ranges::count(heard, &work) > 0;
        work.hum.Follow(audio_, work.audio->hum, isHeard ? std::optional(PlaceOf(*work.nearest)) : std::nullopt);
    }
}

void MapSounds::FindNearest() {
    for (auto& work : works_) work.nearest = nullptr, work.distance = audio_.HearingRadius();
    for (auto& building : buildings_.All()) {
        if (!building.open || !building.visible || !building.IsWorking()) continue;
        const auto work = workOf_.find(building.data->guid);
        if (work == workOf_.end()) continue;
        const float distance = audio_.DistanceTo(PlaceOf(building));
        if (distance < work->second->distance) work->second->nearest = &building, work->second->distance = distance;
    }
}

}  // namespace mapwright
