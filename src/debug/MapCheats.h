#pragma once
#include "engine/flow/Event.h"

namespace mapwright {

class Commands;
class SceneManagerService;

// Shortcuts for testers, in the console and in scripts, whenever a map is on the screen.
class MapCheats {
public:
    MapCheats(SceneManagerService& scenes, Commands& commands);

private:
    Connection started_;
};

}  // namespace mapwright
