#include "economy/MapSounds.h"

#include "core/SoundIds.h"
#include "economy/GameplaySignals.h"

namespace mapwright {
namespace {

namespace Sound = Constants::Sound;

std::string_view SoundOfOpening(const Building* building) {
    if (!building) return Sound::UI::CELL_OPEN;
    return building->Type() == BuildingTypes::Port ? Sound::UI::CELL_OPEN_PORT : Sound::UI::CELL_OPEN_BUILDING;
}

}  // namespace

MapSounds::MapSounds(Map& map, const Buildings& buildings, Cities& cities, Signals& signals, IAudioService& audio) {
    connections_.push_back(
        map.opened.Connect([&](Hex hex) { audio.Play(SoundOfOpening(buildings.TryGetBuilding(hex))); }));
    connections_.push_back(cities.Sold.Connect([&] { audio.Play(Sound::Buildings::CITY_COINS_NEW); }));
    connections_.push_back(signals.Get<ClickWithoutActionSignal>().Connect([&] { audio.Play(Sound::UI::CLICK); }));
}

}  // namespace mapwright
