#pragma once
#include "connections/MapCollectibles.h"
#include "connections/MapConnectionInput.h"
#include "connections/MapInputHandlersLogic.h"
#include "engine/Haptics.h"
#include "engine/Preferences.h"
#include "map/OpenHexCommand.h"

namespace mapwright {

// Whether lines break by a long press, so that a slip of the finger breaks none.
inline constexpr std::string_view isLongTapBreakConnectionKey = "IsLongTapBreakConnectionKey";

// All that fingers do on the map. For one finger, in this order: open a hex, collect a coin, open a chest, tap a
// building or draw a line from it, break a line, drag the camera. On the event map coins come first.
class MapInputHandlers {
public:
    MapInputHandlers(Input& input, MapUserInput& userInput, DragCamera& camera, MapConnectionInput& connectionInput,
                     ConnectionsService& connections, const Map& map, const MapRules& rules, Buildings& buildings,
                     OpenHexCommand& openHex, Signals& signals, const Preferences& preferences, Haptics& haptics,
                     IMapChestsService* chests, IMapCoinsFeature* coins);

private:
    MapInputHandlersLogic logic_;
};

}  // namespace mapwright
