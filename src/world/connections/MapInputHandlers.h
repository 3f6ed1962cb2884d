#pragma once
#include <memory>

#include "engine/device/Haptics.h"
#include "world/connections/MapInputHandlersLogic.h"
#include "world/map/MapRules.h"

namespace mapwright {

class Container;
class MapConnectionInput;
class PlayerPrefsService;

// Responds to fingers on the map with all handlers and pickups that are bound, in the order of their places.
class MapInputHandlers {
public:
    struct Services {
        Input& input;
        MapUserInput& userInput;
        DragCamera& camera;
        const MapRules& rules;
        const MapConnectionInput& lines;
        const PlayerPrefsService& player;
        Haptics& haptics;
        std::vector<IMapInputHandler*> handlers;
        std::vector<IMapPickups*> pickups;
    };
    explicit MapInputHandlers(const Services& services);

private:
    std::vector<std::unique_ptr<IMapInputHandler>> own_;
    std::optional<MapInputHandlersLogic> logic_;
};

// Binds MapInputHandlers and the handlers that every map has: open a hex, tap a building or draw a line from it, break
// a line, drag the camera.
void BindMapInputHandlers(Container& scene);

}  // namespace mapwright
