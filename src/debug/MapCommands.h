#pragma once
#include "engine/Event.h"

namespace mapwright {

class Commands;
class SceneManagerService;

// What testers can ask of the map and do on it, in the console and in scripts, whenever a map is on the screen.
class MapCommands {
public:
    MapCommands(SceneManagerService& scenes, Commands& commands);

private:
    Connection started_;
};

}  // namespace mapwright
