#include "shell/overlays/MapSounds.h"

#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

namespace MapSound = Constants::Sound::Buildings;
namespace UiSound = Constants::Sound::UI;

// The hum of a working building, and what is heard when its goods leave.
struct Work {
    std::string_view hum, out;
};
constexpr Work works[] = {
    {"building_forest_loop", {}},
    {"building_sawmill_loop", "building_sawmill_out"},
    {"building_wood_factory_loop", "building_wood_factory_out"},
};

// -1 for what works in silence.
int WorkOf(const Building& building) {
    if (building.Type() == BuildingTypes::Mine) return 0;
    if (building.Type() != BuildingTypes::Factory) return -1;
    return building.data->buildingChainTypes <= BuildingChainTypes::Second ? 1 : 2;
}

Vec3 PlaceOf(const Building& building) { return hexLayout.HexToPixel3(building.hex); }

}  // namespace

MapSounds::MapSounds(AudioService& audio, const DragCamera& camera, const Buildings& buildings, Cities& cities,
                     ConnectionsService& connections, Signals& signals)
    : audio_(audio), camera_(camera), buildings_(buildings) {
    static_assert(std::size(works) == humCount);
    auto [nearest, farthest] = camera.CameraSizeSettings();
    audio.SetCamera(camera.MainCamera(), {nearest, farthest});
    audio.InitializeLevelSounds();

    auto listen = [&](auto& event, auto handler) { listeners_.Add(event.Connect(handler)); };
    listen(signals.Get<MapOpenTileSignal>(), [this](auto& signal) { PlayOpening(signal.hex); });
    listen(signals.Get<ClickWithoutActionSignal>(), [this] { audio_.Play(UiSound::CLICK); });
    listen(signals.Get<UpgradeBuildingSignal>(), [this](auto& signal) {
        if (signal.building.Type() == BuildingTypes::City) audio_.Play("building_upgrade_city");
    });
    listen(cities.Sold, [this](const City& city) { PlayIfNear(MapSound::CITY_COINS_NEW, *city.building); });
    listen(connections.ResourceSent, [this](const Building& building) {
        if (int work = WorkOf(building); work >= 0) PlayIfNear(works[work].out, building);
    });
}

void MapSounds::PlayOpening(Hex hex) {
    auto* building = buildings_.TryGetBuilding(hex);
    audio_.Play(!building                                 ? UiSound::CELL_OPEN
                : building->Type() == BuildingTypes::Port ? UiSound::CELL_OPEN_PORT
                                                          : UiSound::CELL_OPEN_BUILDING);
}

void MapSounds::PlayIfNear(std::string_view sample, const Building& building) {
    if (!sample.empty() && audio_.DistanceTo(PlaceOf(building)) < audio_.HearingRadius())
        audio_.PlaySpatial(sample, PlaceOf(building));
}

void MapSounds::Tick() {
    const Building* nearest[humCount] = {};
    float distances[humCount];
    std::ranges::fill(distances, audio_.HearingRadius());
    for (auto& building : buildings_.All()) {
        const int work = building.open && building.visible && building.IsWorking() ? WorkOf(building) : -1;
        if (work < 0) continue;
        const float distance = audio_.DistanceTo(PlaceOf(building));
        if (distance < distances[work]) {
            distances[work] = distance;
            nearest[work] = &building;
        }
    }
    for (int work = 0; work < humCount; ++work) {
        if (!nearest[work])
            hums_[work].Stop();
        else if (hums_[work].IsPlaying())
            hums_[work].Settings().position = PlaceOf(*nearest[work]);
        else
            hums_[work] = audio_.PlaySpatial(works[work].hum, PlaceOf(*nearest[work]));
    }
}

}  // namespace mapwright
