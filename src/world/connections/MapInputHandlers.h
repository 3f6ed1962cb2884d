#pragma once
#include "engine/device/Haptics.h"
#include "services/core/session/PlayerPrefsService.h"
#include "world/connections/MapCollectibles.h"
#include "world/connections/MapConnectionInput.h"
#include "world/connections/MapInputHandlersLogic.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {

// All that fingers do on the map. For one finger, in this order: open a hex, collect a coin, open a chest, tap a
// building or draw a line from it, break a line, drag the camera. On the event map coins come first.
class MapInputHandlers {
public:
    MapInputHandlers(Input& input, MapUserInput& userInput, DragCamera& camera, MapConnectionInput& connectionInput,
                     ConnectionsService& connections, const Map& map, const MapRules& rules, Buildings& buildings,
                     OpenHexCommand& openHex, Signals& signals, const PlayerPrefsService& player, Haptics& haptics,
                     IMapChestsService* chests, IMapCoinsFeature* coins);

private:
    MapInputHandlersLogic logic_;
};

}  // namespace mapwright
